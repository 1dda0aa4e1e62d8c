/*
 * Treats a piece of furniture as one target place made of the places below it, and reserves the
 * grid cells that it covers. OccupyShelfs measures the piece, asks GridShelf for cells under and
 * beside it and collects them in _occupyAreas, from where FreeShelfs gives them back. A part of a
 * larger piece steps aside through ShouldNotOccupy, which governs hints, membership and cells
 * alike.
 */
#include "game/level/stages/room/Furniture.h"

#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/Chance.h"
#include "game/level/stages/room/Door.h"

namespace game {

using engine::Vector3;

static void FindRenderers(const engine::Transform& at, std::vector<engine::Renderer*>& found) {
    // Stopping here leaves out the shelf and all that is below it, so items don't swell the
    // measured bounds.
    if (at.Get<IShelf>()) return;
    auto* renderer = at.Get<engine::MeshRenderer>();
    if (renderer && renderer->IsEnabled() && at.Owner().IsActiveInHierarchy()) found.push_back(renderer);
    for (const engine::Transform* child : at.Children()) FindRenderers(*child, found);
}
std::vector<engine::Renderer*> Furniture::Renderers() const {
    std::vector<engine::Renderer*> found;
    FindRenderers(GetTransform(), found);
    return found;
}

bool Furniture::ShouldNotOccupy() const {
    // The search starts at the parent, or the piece could find itself. A larger piece that
    // measures by its own collider doesn't stand in for its parts, so they occupy for themselves.
    const engine::SceneObject* parent = Owner().Parent();
    const auto* larger = parent ? parent->InParents<Furniture>() : nullptr;
    return larger && !larger->_occupyUsingSelfCollider;
}

bool Furniture::Contains(const AbstractTargetPlace& place) const {
    return !ShouldNotOccupy() && (&place.Owner() == &Owner() || place.GetTransform().IsBelow(GetTransform()));
}

std::optional<SnapResult> Furniture::FindHintSnapping(Stuff& stuff, bool checkVisibility, bool checkFreeSpace) {
    if (ShouldNotOccupy()) return {};
    std::vector<AbstractTargetPlace*> places = Owner().AllBelow<AbstractTargetPlace>();
    framework::Shuffle(places);
    for (AbstractTargetPlace* place : places) {
        // Should the list hold this piece itself, asking it again would recurse without end.
        if (&place->Owner() == &Owner()) continue;
        if (auto snap = place->FindHintSnapping(stuff, checkVisibility, checkFreeSpace)) return snap;
    }
    return {};
}

engine::Bounds Furniture::CalculateCurrentBounds() const {
    if (_occupyUsingSelfCollider) {
        const auto* collider = Get<engine::Collider>();
        return collider ? collider->Bounds() : engine::Bounds{};
    }
    const std::vector<engine::Renderer*> renderers = Renderers();
    engine::Bounds bounds = renderers.empty() ? engine::Bounds{} : renderers.front()->Bounds();
    for (const engine::Renderer* renderer : renderers) bounds.Encapsulate(renderer->Bounds());
    return bounds;
}

void Furniture::OccupyShelfs() {
    const bool occupies = _occupyShelf || _occupyWallShelf || _occupyOverlapBounds;
    if (!occupies || Renderers().empty() || ShouldNotOccupy()) return;
    // Open doors would enlarge the bounds.
    std::vector<Door*> doors = Owner().AllBelow<Door>();
    // All open doors are listed before the first is closed, because closing one leaf also closes
    // its partner, which would then be missed and stay shut.
    std::erase_if(doors, [](const Door* door) { return !door->IsOpen(); });
    for (Door* door : doors) door->Close();

    const engine::Bounds bounds = CalculateCurrentBounds();
    const auto take = [this](const std::vector<GridShelf::OccupationArea>& areas) {
        _occupyAreas.insert(_occupyAreas.end(), areas.begin(), areas.end());
    };
    const auto takeBeside = [&](const Vector3& side) {
        // The probe is the middle of a face: with centre (0, 1, 0) and extents (1, 1, 0.5), Down
        // gives (0, 0, 0) and Left gives (-1, 1, 0).
        take(GridShelf::OccupyClosestShelfInRadius(bounds.Center + side * bounds.Extents(), _searchRadius, bounds,
                                                   GetTransform()));
    };
    if (_occupyOverlapBounds) take(GridShelf::OccupyShelfsInBounds(bounds, GetTransform()));
    if (_occupyShelf) takeBeside(Vector3::Down);
    if (_occupyWallShelf) {
        takeBeside(Vector3::Left);
        takeBeside(Vector3::Right);
        takeBeside(Vector3::Forward);
    }
    for (Door* door : doors) door->Open();
}

void Furniture::FreeShelfs() {
    // The list is emptied by the exchange, so a second call frees nothing twice.
    for (const auto& [shelf, area] : std::exchange(_occupyAreas, {}))
        if (shelf && shelf->Grid()) shelf->Grid()->FreeCells(area);
}

REGISTER_TYPE(Furniture)

}  // namespace game
