#pragma once

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Screen.h"
#include "framework/extensions/ScreenSpace.h"
#include "game/core/data/GameSettings.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/input/GameplayTouchesBlocker.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/items/shelves/ContainerShelf.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/shelves/ShelfParts.h"
#include "game/level/items/shelves/StuffLine.h"
#include "game/level/items/stuff/StackableStuff.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/packing/PackBox.h"
#include "game/level/stages/room/Door.h"
#include "play/Fingers.h"

#include <algorithm>
#include <optional>
#include <vector>

namespace game {

/// Touches things in the running level, and carries items to where they belong. It asks the game for the right places,
/// but changes nothing except with a finger.
class ItemCarrier {
public:
    using Fingers = engine::Fingers;
    using Vector2 = engine::Vector2;
    using Vector3 = engine::Vector3;

    /// For recordings: the finger glides to a shelf instead of jumping there, and zooms out only when it must.
    static inline bool IsWatched = false;

    static Vector2 PixelOf(const Vector3& point) { return engine::Camera::Main()->WorldToScreen(point).XY(); }

    /// Pinches out to the whole room, unless the point is well inside the screen.
    static void BringIntoView(const Vector3& point) {
        const Vector2 screen = ScreenSize(), at = PixelOf(point) / screen;
        const bool isInside = at.x > 0.16f && at.x < 0.84f && at.y > 0.26f && at.y < 0.76f;
        if (IsWatched && IsOnScreen(PixelOf(point))) return;
        const RoomCamera& camera = *Level::Current()->RoomCamera();
        const float farEnough = camera.DefaultZoomFitsRoom ? camera.WholeRoomSize() : RoomCamera::DefaultMaxOrtoSize;
        if (isInside || camera.RealCamera->OrthographicSize >= farEnough - 0.01f || camera.StaticCamera) return;
        Fingers::Pinch(screen * Vector2{0.5f, 0.8f}, screen.x * 0.5f, screen.x * 0.1f, 0.15f);
        Fingers::Wait(0.4f);
    }

    /// A pixel at which a finger comes down on the object and on nothing in front of it.
    static std::optional<Vector2> FindTouchPoint(const engine::SceneObject& object) {
        const bool isItem = object.Get<Stuff>();
        const auto mask = isItem ? PhysicsHelper::Input_LookForStuffMask : PhysicsHelper::Input_LookForTappableMask;
        for (const engine::Collider* collider : object.AllBelow<engine::Collider>()) {
            if (!collider->IsWorking() || !IsPartOf(*collider, object)) continue;
            const engine::Bounds bounds = collider->Bounds();
            BringIntoView(bounds.Center);
            constexpr float steps[] = {0, 0.8f, -0.8f};
            for (int i = 0; i < 27; ++i) {
                const Vector3 side{steps[i % 3], steps[i / 9], steps[i / 3 % 3]};
                const Vector2 pixel = PixelOf(bounds.Center + bounds.Extents() * side);
                const auto hit = engine::Physics::Raycast(engine::Camera::Main()->ScreenRay(pixel),
                                                          engine::Physics::Unlimited, mask, engine::Triggers::Ignored);
                if (hit && IsPartOf(*hit.Collider, object) && IsOnScreen(pixel)) return pixel;
            }
        }
        return {};
    }

    /// False when no finger can reach it.
    static bool Tap(const engine::SceneObject& object) {
        const auto pixel = FindTouchPoint(object);
        if (pixel) Fingers::Tap(*pixel);
        return pixel.has_value();
    }

    /// Carries the item onto that place, right or wrong.
    static bool CarryTo(Stuff& stuff, IShelf& place) {
        ItemCarrier carrier(stuff);
        return carrier.TryPlace(place, false);
    }

    /// Carries the item to a valid place in the shown room, opening doors on the way. If there is none, the item is put
    /// down wherever it fits.
    static bool CarryToValidPlace(Stuff& stuff) {
        ItemCarrier carrier(stuff);
        for (IShelf* place : carrier.RightPlaces())
            if (carrier.TryPlace(*place, true)) return true;
        if (!stuff.IsSnapped() || stuff.IsDragged() || stuff.Owner().InParents<StuffLine>()) carrier.Park();
        return false;
    }

private:
    explicit ItemCarrier(Stuff& stuff) : _stuff(stuff) {}
    ~ItemCarrier() {
        Release();
        CloseDoors();
    }

    static Vector2 ScreenSize() {
        return {static_cast<float>(engine::Screen::Width()), static_cast<float>(engine::Screen::Height())};
    }
    static bool IsOnScreen(Vector2 pixel) {
        const Vector2 size = ScreenSize();
        return engine::Rect{0, 0, size.x, size.y}.Contains(pixel) && !GameplayTouchesBlocker::AnyBlocks(pixel);
    }
    static bool IsPartOf(const engine::Collider& collider, const engine::SceneObject& object) {
        const Stuff* stuff = object.Get<Stuff>();
        return stuff ? Stuff::TryGetStuffFromTransform(collider.GetTransform()) == stuff : &collider.Owner() == &object;
    }

    // Where to.

    bool IsRightKindOfPlace(const AbstractTargetPlace& place) const {
        const StuffTargetPlaces& rules = _stuff.TargetPlaces();
        if (!rules.Shelves().empty()) return rules.IsAllowedPlace(place) && !rules.IsForbiddenPlace(place);
        if (rules.IsForbiddenPlace(place)) return false;
        if (place.IsFloorShelf()) return _stuff.Quality_AllowFloor || _stuff.Quality_OnlyFloor;
        return !_stuff.Quality_OnlyFloor && (!_stuff.ForWall || place.IsWallShelf() || place.IsContainerShelf());
    }

    /// The most promising first: shelves that hold the item's kind or partner, the first place that the item lists,
    /// slots, then the emptiest.
    std::vector<IShelf*> RightPlaces() const {
        std::vector<IShelf*> places;
        for (IShelf* shelf : Level::Current()->Owner().AllBelow<IShelf>()) {
            const engine::SceneObject& object = shelf->ShelfTransform().Owner();
            if (object.Get<PackBox>() || object.InParents<StuffLine>() || object.InParents<Stuff>() == &_stuff)
                continue;
            if (!shelf->CanReceiveStuff(_stuff)) continue;
            const bool isBin = !object.InParents<AbstractShelf>() || !object.Get<AbstractTargetPlace>();
            const auto* place = object.InParents<AbstractTargetPlace>();
            const auto isRight = [this](const ShelfArea* area) { return _stuff.TargetPlaces().IsAllowedPlace(*area); };
            // Waste baskets and other items take only what names them; a stack is as good as the shelf below it.
            if (isBin && !object.Get<StackableStuff>() ? place && _stuff.TargetPlaces().IsAllowedPlace(*place)
                                                       : place && IsRightKindOfPlace(*place))
                places.push_back(shelf);
            else if (std::ranges::any_of(object.InChildren<ShelfArea>(), isRight))
                places.push_back(shelf);
        }
        std::ranges::stable_sort(places, {}, [this](const IShelf* shelf) { return Rank(*shelf); });
        return places;
    }

    int Rank(const IShelf& shelf) const {
        const engine::SceneObject& object = shelf.ShelfTransform().Owner();
        const std::vector<Stuff*> others = object.InChildren<Stuff>();
        const auto* grid = object.Get<GridShelf>();
        const auto isKin = [&](const Stuff* other) {
            if (other == &_stuff || !grid) return false;
            return std::ranges::count(Partners(), other) > 0 ||
                   (grid->Quality_SameMesh && other->MeshNameHash() == _stuff.MeshNameHash()) ||
                   (grid->Quality_SamePrefix && other->NamePrefixHash() == _stuff.NamePrefixHash());
        };
        if (std::ranges::any_of(others, isKin)) return -1000;
        if (object.Get<StackableStuff>()) return 1000;
        // Places without a grid are made for their items, however full they are.
        const int crowd = grid ? static_cast<int>(others.size()) : -1;
        if (IsFirstChoice(object)) return crowd - 100;
        return crowd + (grid && grid->IsFloorShelf() ? 100 : 0);
    }

    bool IsFirstChoice(const engine::SceneObject& shelf) const {
        const auto& listed = _stuff.TargetPlaces().Shelves();
        if (listed.empty() || !listed.front()) return false;
        const auto* place = shelf.Get<AbstractTargetPlace>();
        return place && (listed.front() == place || listed.front()->Contains(*place));
    }

    /// False when the slot's group already holds items of another kind.
    bool SuitsGroup(const ContainerShelf& shelf, const ContainerShelf::Content& slot) const {
        const ContainerShelf::QualityGroup* group = shelf.FindQualityGroup(slot);
        return !group || std::ranges::all_of(Neighbours(shelf, slot), [&](const Stuff* other) {
            return group->type == ContainerShelf::QualityType::SameMaterial
                       ? other->MaterialsHash() == _stuff.MaterialsHash()
                   : group->type == ContainerShelf::QualityType::SameNamePrefix
                       ? other->NamePrefixHash() == _stuff.NamePrefixHash()
                       : other->MeshNameHash() == _stuff.MeshNameHash();
        });
    }

    /// The other items in the slot's group.
    std::vector<const Stuff*> Neighbours(const ContainerShelf& shelf, const ContainerShelf::Content& slot) const {
        std::vector<const Stuff*> found;
        for (const auto& other : shelf.Contents())
            if (!other.IsFree() && other.currentStuff != &_stuff &&
                shelf.FindQualityGroup(other) == shelf.FindQualityGroup(slot))
                found.push_back(other.currentStuff.Get());
        return found;
    }

    /// The other items of its pair or group that have been placed.
    std::vector<const Stuff*> Partners() const {
        std::vector<const Stuff*> partners{_stuff.TargetPlaces().Pair()};
        for (const auto& other : _stuff.TargetPlaces().Group()) partners.push_back(other.Get());
        std::erase_if(partners, [this](const Stuff* other) {
            return !other || other == &_stuff || !other->IsSnapped() || other->Owner().InParents<StuffLine>();
        });
        return partners;
    }

    /// Whether the item would stand apart from the shelf's other items there, so that they spread over a long shelf as
    /// a player's would. Items of one kind, such as books, may stand close.
    bool IsRoomy(const Vector3& point, const engine::SceneObject& shelf) const {
        constexpr float spacing = 1.15f;
        return std::ranges::all_of(shelf.InChildren<Stuff>(), [&](const Stuff* other) {
            return other->MeshNameHash() == _stuff.MeshNameHash() ||
                   Distance(point, other->GetTransform().Position()) > spacing;
        });
    }

    /// Points of the place to aim at.
    std::vector<Vector3> Aims(IShelf& shelf) const {
        const engine::SceneObject& object = shelf.ShelfTransform().Owner();
        std::vector<Vector3> aims;
        for (const ShelfArea* area : object.InChildren<ShelfArea>())
            if (_stuff.TargetPlaces().IsAllowedPlace(*area)) aims.push_back(area->Bounds().Center);
        if (const auto* grid = object.Get<GridShelf>(); grid && grid->Grid()) {
            const SnappingGrid& cells = *grid->Grid();
            const auto [width, depth] = cells.GridSize();
            const int step = std::max(width, depth) > 20 ? 3 : 1;
            std::vector<Vector3> free;
            for (int column = 0; column < width; column += step)
                for (int row = 0; row < depth; row += step)
                    if (cells.CellIsFree({column, row})) free.push_back(cells.GetCellWorldCenter({column, row}));
            // From the far side to the near one, so that nothing hides what comes later.
            const auto partners = Partners();
            std::ranges::stable_sort(free, {}, [&](const Vector3& point) {
                return partners.empty() ? -Dot(point, Level::Current()->CameraDirection())
                                        : Distance(point, partners.front()->GetTransform().Position());
            });
            // Deep surfaces are packed tightly, since the large items fit nowhere else.
            if (partners.empty() && std::min(width, depth) <= 4)
                std::ranges::stable_partition(free, [&](const Vector3& point) { return IsRoomy(point, object); });
            aims.insert(aims.end(), free.begin(), free.end());
            return aims;
        }
        if (const auto* slots = object.Get<ContainerShelf>(); slots && slots->AllowUserChoice) {
            // A group that has been begun comes before an empty one.
            for (const bool isBegun : {true, false})
                for (const auto& slot : slots->Contents())
                    if (slot.IsFree() && SuitsGroup(*slots, slot) && Neighbours(*slots, slot).empty() != isBegun)
                        aims.push_back(slot.transfrom->Position());
        }
        if (auto* place = object.Get<AbstractTargetPlace>())
            if (const auto snap = place->FindHintSnapping(_stuff, false, true)) aims.push_back(snap->positionForHint);
        if (const auto* slots = object.Get<ContainerShelf>())
            for (const auto& slot : slots->Contents())
                if (slot.IsFree() && slot.transfrom) aims.push_back(slot.transfrom->Position());
        for (const engine::Collider* collider : object.GetAll<engine::Collider>()) {
            const engine::Bounds bounds = collider->Bounds();
            for (const Vector3& side : {Vector3::Up, Vector3::Zero, Vector3::Left, Vector3::Right, Vector3::Back})
                aims.push_back(bounds.Center + side * bounds.Extents() * 0.7f);
        }
        return aims;
    }

    // The finger.

    bool Grab() {
        if (_isHolding) return true;
        const auto pixel = FindTouchPoint(_stuff.Owner());
        if (!pixel) return false;
        _finger = *pixel;
        _grip = _finger - PixelOf(_stuff.GetVisibleBounds().Center);
        _halfHeight = _stuff.GetVisibleBounds().Extents().y;
        engine::DeviceInput::BeginTouch(0, _finger);
        _isHolding = true;
        Fingers::Wait(0.03f);
        if (!_stuff.IsDragged()) Release();
        return _isHolding;
    }

    void Release() {
        if (!std::exchange(_isHolding, false)) return;
        engine::DeviceInput::EndTouch(0, _finger);
        Fingers::Wait(0.25f);
    }

    void MoveFinger(Vector2 to, bool glides) {
        const float pixelsPerFrame = ScreenSize().x / 80;
        const Vector2 from = std::exchange(_finger, to);
        const int frames = 1 + (glides ? static_cast<int>(Distance(from, to) / pixelsPerFrame) : 0);
        for (int frame = 1; frame <= frames; ++frame) {
            engine::DeviceInput::MoveTouch(0,
                                           frame == frames ? to : Lerp(from, to, static_cast<float>(frame) / frames));
            Fingers::Wait(0.01f);
        }
    }

    /// Moves the item over the point; true when it is shown on that place.
    bool Hover(const Vector3& point, const IShelf& shelf) {
        const Vector2 screen = ScreenSize();
        const float lift = GameSettings::Instance().FingerStuffOffset * std::min(screen.x / 1080, screen.y / 1920) *
                           framework::ScreenToWorldScale();
        // A standing item aims with its foot, a hanging or leaning one with its middle.
        const bool isVertical = _stuff.IsSnapped() && _stuff.CurrentSnap()->rotation->IsVertical();
        const Vector3 middle = point + Vector3::Up * (isVertical ? 0 : _halfHeight);
        const bool isNewShelf = std::exchange(_hoveredShelf, &shelf) != &shelf;
        MoveFinger(_stuff.UseFingerOffset ? PixelOf(middle - Vector3::Up * lift) : PixelOf(middle) + _grip,
                   IsWatched && isNewShelf);
        return _stuff.IsSnapped() && _stuff.CurrentSnap()->shelf == &shelf &&
               _stuff.CurrentView().CurrentViewState() == StuffView::ViewState::Normal;
    }

    bool TryPlace(IShelf& shelf, bool mustBeValid) {
        constexpr int mostDrops = 4;
        if (!OpenDoors(shelf)) return false;
        if (!_isHolding) BringIntoView(shelf.ShelfTransform().Position());
        const bool waitsForPartner = _stuff.TargetPlaces().HasGroupOrPair() && Partners().empty();
        const bool hasAreas = !shelf.ShelfTransform().Owner().InChildren<ShelfArea>().empty();
        int drops = 0;
        for (const Vector3& aim : Aims(shelf)) {
            if (!Grab()) return false;
            if (!Hover(aim, shelf)) continue;
            if (mustBeValid && (hasAreas || !Partners().empty())) {
                Fingers::Wait(0.07f);  // the item glides to its spot
                if (!_stuff.IsValidPlaceForAnalytics()) continue;
            }
            Release();
            // Slots may be right only once their whole group is filled.
            const bool isSlot = shelf.ShelfTransform().Get<ContainerShelf>();
            if (!mustBeValid || waitsForPartner || isSlot || _stuff.IsValidPlaceForAnalytics()) return true;
            if (++drops == mostDrops) break;
        }
        return false;
    }

    /// Puts the item down in the open.
    void Park() {
        std::vector<GridShelf*> shelves = Level::Current()->Owner().AllBelow<GridShelf>();
        std::ranges::stable_partition(shelves, &GridShelf::IsFloorShelf);
        for (GridShelf* shelf : shelves) {
            if (shelf->LockedByDoors() || shelf->Owner().InParents<StuffLine>()) continue;
            std::vector<Vector3> aims = Aims(*shelf);
            std::ranges::reverse(aims);
            for (const Vector3& aim : aims)
                if (Grab() && Hover(aim, *shelf)) return Release();
        }
    }

    // Doors.

    bool OpenDoors(const IShelf& shelf) {
        const auto* place = shelf.ShelfTransform().Owner().InParents<AbstractShelf>();
        if (!place || place->LockDoors().empty()) return true;
        if (_isHolding) Park();
        CloseDoors();
        for (const auto& door : place->LockDoors()) {
            if (door->IsOpen() || !Tap(door->Owner())) continue;
            Fingers::Wait(0.1f);
            (void)Fingers::WaitUntil([&] { return !door->IsMovingRightNow(); });
            _openedDoors.push_back(door.Get());
        }
        return !place->LockedByDoors();
    }

    void CloseDoors() {
        for (const Door* door : std::exchange(_openedDoors, {}))
            if (door->IsOpen() && Tap(door->Owner())) Fingers::Wait(0.25f);
    }

    Stuff& _stuff;
    bool _isHolding = false;
    Vector2 _finger, _grip;
    const IShelf* _hoveredShelf = nullptr;
    float _halfHeight = 0;
    std::vector<const Door*> _openedDoors;
};

}  // namespace game
