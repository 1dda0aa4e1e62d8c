/*
 * Keeps one look of a skinned object: its id, its ownership record in the home data and the
 * switching of its parts. The owning object calls Initialize first, which supplies the data, the
 * id and the resting scale that the other methods rely on. Showing, hiding and measuring all go
 * through Parts, so a skin made of listed parts and one made of its own object are treated alike.
 * ShowIcon alters the part list for good and is meant for a copy.
 */
#include "meta/home/map/objects/MapObjectSkin.h"

#include "engine/data/Types.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Transform.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "game/core/data/GameSaveData.h"
#include "meta/home/data/HomeData.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/objects/MapObjectSkinIcon.h"
#include "meta/home/map/objects/ModelRenderers.h"
#include "meta/home/map/objects/SkinnedMapObject.h"

namespace home {

namespace Tweens = engine::Tweens;

// The scale is read before a pop can change it. An icon that belongs to the look stays visible,
// since hiding it would take pieces out of the model.
void MapObjectSkin::Initialize(HomeMap& map, SkinnedMapObject& owner) {
    _mapObject = &owner;
    _data = map.Data();
    _defaultScale = GetTransform().LocalScale();
    if (_id.empty()) _id = owner.Id() + "/" + Name();
    if (MapObjectSkinIcon* icon = Icon(); icon && icon->IsModelIndependent()) icon->Hide();
}

SkinnedMapObject* MapObjectSkin::MapObject() const { return _mapObject.Get(); }
MapObjectSkinIcon* MapObjectSkin::Icon() const { return Get<MapObjectSkinIcon>(); }

// An event skin needs a record whose flag is set to true; a missing record or an unset flag counts
// as not won.
bool MapObjectSkin::IsAvailable() const {
    const MapObjectSkinData* record = _data ? _data->GetObjectSkinData(_id) : nullptr;
    return !_isSpecialEventSkin || (record && record->IsAvailable.value_or(false));
}

bool MapObjectSkin::IsPurchased() const {
    const MapObjectSkinData* record = _data ? _data->GetObjectSkinData(_id) : nullptr;
    return record && record->IsPurchased;
}

// Needs Initialize first: unlike the two queries above, it uses the data without a null check.
void MapObjectSkin::SetSkinPurchased() {
    _data->GetObjectSkinData(_id, true)->IsPurchased = true;
    // The gems are spent: a full disk must not keep the skin from being handed over.
    game::GameSaveData::SaveInBackground("saving a purchased skin");
}

// Stopping the old pop comes first even when hiding, so that the skin never keeps a half-grown
// scale. The pop takes 0.3 seconds: a default scale of 2 goes to 2.2 and back to 2.
void MapObjectSkin::SwitchState(bool state, bool animated) {
    KillTweens();
    for (engine::SceneObject* part : Parts()) part->SetActive(state);
    if (!animated || _isAnimatedSwitchDisabled) return;
    engine::Sequence::New()
        .Append(Tweens::Scale(GetTransform(), _defaultScale * 1.1f, 0.15f).SetEase(engine::Ease::OutSine))
        .Append(Tweens::Scale(GetTransform(), _defaultScale, 0.15f).SetEase(engine::Ease::InSine))
        .SetId(this)
        .LinkTo(this);
}

void MapObjectSkin::KillTweens() {
    Tweens::Kill(this);
    // Before Initialize the stored scale is only the initial one, and would overwrite the real
    // scale.
    if (_mapObject) GetTransform().SetLocalScale(_defaultScale);
}

void MapObjectSkin::ShowIcon() {
    // A copy's references to parts outside of it still name the originals on the map.
    const bool hasParts = !IsSelfContained();
    // Whether the skin had parts is noted before this, because the list may end up empty, and an
    // empty list reads as self-contained.
    std::erase_if(_objects,
                  [this](const auto& part) { return !part || !part->GetTransform().IsBelow(GetTransform()); });
    // The copied object may be inactive, which would keep everything below it hidden.
    Owner().SetActive(true);
    MapObjectSkinIcon* icon = Icon();
    if (!icon) return Show(false);
    // The look is hidden first and the icon shown last, because the icon's objects may be among
    // those just switched off.
    if (hasParts)
        for (const auto& part : _objects) part->SetActive(false);
    else
        for (engine::Transform* child : GetTransform().Children()) child->Owner().SetActive(false);
    icon->Show();
}

// If the list has entries but all of them are null, the result is empty; it doesn't fall back to
// the skin's own object.
std::vector<engine::SceneObject*> MapObjectSkin::Parts() const {
    if (IsSelfContained()) return {&Owner()};
    std::vector<engine::SceneObject*> parts;
    for (const auto& part : _objects)
        if (part) parts.push_back(part.Get());
    return parts;
}

std::vector<engine::Renderer*> MapObjectSkin::GetRenderers(bool includeInactive) const {
    return GetModelRenderers(Parts(), includeInactive);
}

std::vector<engine::MeshFilter*> MapObjectSkin::GetMeshFilters(bool includeInactive) const {
    std::vector<engine::MeshFilter*> filters;
    for (const engine::SceneObject* part : Parts())
        std::ranges::copy(part->AllBelow<engine::MeshFilter>(includeInactive), std::back_inserter(filters));
    return filters;
}

// Only active renderers count, so a hidden skin yields an empty box.
engine::Bounds MapObjectSkin::CalculateWorldBounds() const { return GetModelBounds(Parts()); }

REGISTER_TYPE(MapObjectSkin)

}  // namespace home
