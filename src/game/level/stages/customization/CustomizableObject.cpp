/*
 * Lets the player swap the look of one object among its variants. Awake sorts the children into
 * variants and old content, a pin tap opens the panel, and the panel calls back ApplyVariant with
 * a cell's index. Both that path and loading end in Choose, which alone sets the current index,
 * and that index is what gets saved.
 */
#include "game/level/stages/customization/CustomizableObject.h"

#include "engine/data/Types.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Transform.h"
#include "game/core/effects/FXManager.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/pins/Pin.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/data/LevelData.h"

#include <algorithm>

namespace game {

using engine::Vector3;

void CustomizableObject::Awake() {
    AbstractCustomizableObject::Awake();
    for (CustomizeVariant* variant : Owner().AllBelow<CustomizeVariant>(true)) {
        // LoadFromSaveData switches the variants off again if no valid choice was saved.
        variant->Owner().SetActive(true);
        _variants.All.emplace_back(variant);
    }
    _variants.Init(LevelName() + "/pin/" + Name());
    FindContent();
    if (_afterCustomizeDecor) _afterCustomizeDecor->SetActive(false);
}

void CustomizableObject::FindContent() {
    for (engine::Transform* child : GetTransform().Children()) {
        // An icon made by CustomizeVariant::CreateUIIcon is a sibling of its variant and may
        // therefore be a child here. It must not count as old content, or a choice would hide or
        // repaint it.
        const bool isIcon = std::ranges::any_of(_variants.All, [&](const auto& one) { return one->Icon == child; });
        if (isIcon || _afterCustomizeDecor == &child->Owner() || child->Get<CustomizeVariant>() ||
            child->Get<game::Pin>())
            continue;
        _content.emplace_back(&child->Owner());
    }
}

// Choosing.

void CustomizableObject::PinOnClicked() {
    OnStartCustomize(*this);
    // The callback runs when the panel closes. Closing without any choice made so far asks for no
    // save, yet OnEndCustomize is still raised, because the stage waits for it to show its pins
    // again.
    StageServices::Hud().ShowCustomizePanel(*this, [this] {
        ShowPin(0);
        if (WasCustomized()) RaiseShouldSaveEvent();
        OnEndCustomize(*this);
    });
}

void CustomizableObject::FillVariantsUI(const Cells& cells) {
    if (!std::exchange(_uiIconWasRotated, true)) _variants.TurnIcons(_orientation);
    _variants.ShowIcons(cells);
}

void CustomizableObject::ApplyVariant(int iconIndex, bool playEffect) {
    // A cell's index is not the variant's own, so it is translated first. The effect plays only if
    // the choice was valid.
    if (Choose(_variants.GetRealVariantIndex(iconIndex)) && playEffect) PlayAppliedEffect();
}

// A rejected index changes nothing. Otherwise the other variants are withdrawn before the chosen
// one is applied to each content node.
bool CustomizableObject::Choose(int variantIndex) {
    CustomizeVariant* chosen = _variants.At(variantIndex);
    if (!chosen) return false;
    _variants.CurrentIndex = variantIndex;
    for (const auto& variant : _variants.All)
        if (variant != chosen) variant->NotApply();
    if (_afterCustomizeDecor) _afterCustomizeDecor->SetActive(true);
    for (const auto& node : _content) chosen->ApplyTo(node.Get());
    // Without content a ReplaceObject variant must still be switched on, which ApplyTo does for
    // null as well.
    if (_content.empty()) chosen->ApplyTo(nullptr);
    return true;
}

engine::Bounds CustomizableObject::GetContentBounds() {
    // A zero size means not measured yet; the first other result is kept.
    if (_cachedContentBounds.Size != Vector3::Zero) return _cachedContentBounds;
    std::vector<engine::Ref<engine::SceneObject>> nodes = _content;
    // By the time the effect plays, a ReplaceObject variant has already hidden the content, so the
    // variants' own renderers are measured too.
    for (const auto& variant : _variants.All)
        if (variant->Type == CustomizeType::ReplaceObject) nodes.emplace_back(&variant->Owner());
    for (const auto& node : nodes)
        for (const auto* renderer : node->AllBelow<engine::MeshRenderer>())
            if (renderer->IsWorking()) _cachedContentBounds.Join(renderer->Bounds());
    return _cachedContentBounds;
}

void CustomizableObject::PlayAppliedEffect() {
    // The effect is a sheet of stars in its x-y plane; it is laid along the content's thinnest side.
    const auto [center, size] = GetContentBounds();
    Vector3 position = center, angles;
    // A wall of size (0.1, 3, 4) is thinnest in x and turns the sheet about y. A floor of (4, 0.1,
    // 4) lays it flat and lifts it by 0.05 to the top face. A wall of (4, 3, 0.1) already lies in
    // the x-y plane and needs no turn.
    if (size.x < size.y && size.x < size.z) {
        angles.y = 90;
    } else if (size.z >= size.y || size.z >= size.x) {
        angles.x = 90;
        position.y += size.y / 2;
    }
    GameManager::Instance()->FXManager().PlayEffect(position, engine::Quaternion::Euler(angles), FXType::Stars_Surface);
    FeedbacksLibrary::Instance().ApplySurface.Play();
}

// Saving and loading.

void CustomizableObject::SaveToSaveData(LevelData& record) { record.Customizables[ID()] = {_variants.CurrentIndex}; }

void CustomizableObject::LoadFromSaveData(LevelData& record, const LevelObjects&) {
    const auto entry = record.Customizables.find(ID());
    // Calls Choose directly, so loading plays no effect. With no entry, or an index that Choose
    // rejects, the variants are hidden and the old look stays.
    if (entry != record.Customizables.end() && Choose(entry->second.variantIndex)) return;
    for (const auto& variant : _variants.All) variant->Owner().SetActive(false);
}

REGISTER_TYPE(CustomizableObject)

}  // namespace game
