/*
 * Runs a stage over the objects given to AddObject. A tapped object hides the pins and the
 * complete button; when its panel closes, ShowState brings them back with fresh progress.
 * Subclasses decide through CanComplete when the button may appear.
 */
#include "game/level/stages/customization/AbstractCustomizeStage.h"

#include "engine/scene/Transform.h"
#include "framework/extensions/SceneSearch.h"
#include "game/hud/GameHudManager.h"
#include "game/level/stages/StageRules.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/customization/AbstractCustomizableObject.h"
#include "game/level/stages/room/RoomProgressPanel.h"

#include <algorithm>

namespace game {

void AbstractCustomizeStage::AddObject(AbstractCustomizableObject& object) {
    if (!object.Pin()) return framework::LogError("The customizable object has no pin", object.Owner());
    object.HidePin();
    _objects.emplace_back(&object);
}

void AbstractCustomizeStage::OnRunStage() {
    constexpr float pinInterval = 0.1f;
    for (const auto& object : _objects) {
        object->Owner().SetActive(true);
        // Each handler added here is removed in OnCleanUpAfterComplete. The objects stay in the
        // room, so a handler left behind would still call a finished stage.
        object->OnStartCustomize.Add(this, &AbstractCustomizeStage::OnObjectStartCustomize);
        object->OnEndCustomize.Add(this, &AbstractCustomizeStage::OnObjectEndCustomize);
    }
    StageServices::Progress().StartNewProgressWithIcon(RoomProgressPanel::Icon::Brush);
    StageServices::Progress().ShowPopup(RoomProgressPanel::Popup::Customize);
    ShowState(pinInterval);
    ShowWholeRoom();
}

void AbstractCustomizeStage::OnCleanUpAfterComplete() {
    for (const auto& object : _objects) {
        object->OnStartCustomize.Remove(this, &AbstractCustomizeStage::OnObjectStartCustomize);
        object->OnEndCustomize.Remove(this, &AbstractCustomizeStage::OnObjectEndCustomize);
        object->HidePin();
    }
}

int AbstractCustomizeStage::CustomizedCount() const {
    return static_cast<int>(std::ranges::count_if(_objects, [](const auto& one) { return one->WasCustomized(); }));
}

void AbstractCustomizeStage::ShowState(float interval) {
    const auto count = static_cast<int>(_objects.size());
    // With an interval of 0.1 the pins start at 0, 0.1 and 0.2 seconds and so on; with 0, as after
    // a choice, they start together.
    for (int i = 0; i < count; ++i) _objects[i]->ShowPin(static_cast<float>(i) * interval);
    // Asked anew each time, since a choice may change the answer and OnObjectStartCustomize has
    // hidden the button.
    if (CanComplete())
        StageServices::Hud().ShowCompleteButton(this, [this] { Complete(); });
    else
        StageServices::HideCompleteButtons();
    StageServices::Progress().SetProgress(CalculateProgress(CustomizedCount(), count));
}

void AbstractCustomizeStage::HideAllPins() const {
    for (const auto& object : _objects) object->HidePinWithAnimation();
}

void AbstractCustomizeStage::OnObjectStartCustomize(AbstractCustomizableObject&) {
    HideAllPins();
    StageServices::HideCompleteButtons();
}

void AbstractCustomizeStage::OnObjectEndCustomize(AbstractCustomizableObject& object) {
    // The state is refreshed before the player action is reported.
    ShowState(0);
    InvokePlayerAction(true, true, object.GetTransform().Position());
}

}  // namespace game
