/*
 * Runs the stage in which the player gives each customizable object a look. Start-up collects the
 * objects into `_customizables` and hands them to the base stage. `_newCustomizedObject` carries
 * one fact from the start of a choice to its end, so that only an object's first choice is tracked
 * as a step. Skipping and the debug command apply variants directly and raise the save event
 * themselves.
 */
#include "game/level/stages/customization/FloorWallsStage.h"

#include "engine/data/Types.h"
#include "framework/extensions/SceneSearch.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/hud/GameHudManager.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/customization/CustomizableObject.h"
#include "game/level/stages/customization/CustomizePanel.h"

namespace game {

void FloorWallsStage::OnInitStageBeforeLoadFromSave() {
    for (const auto& object : FindStageContent<CustomizableObject>()) {
        // Such an object stays out of both lists, so the stage doesn't wait for a choice that
        // nobody can make.
        if (object->Variants().empty()) {
            framework::LogError("The customizable object has no variant", object->Owner());
            continue;
        }
        _customizables.push_back(object);
        AddObject(*object);
        if (object->HideUntilStageRun()) object->Owner().SetActive(false);
    }
}

void FloorWallsStage::OnWasLoadedFromSave(LevelData&, bool) {
    // Undoes the hiding done at init, whether or not this is the current stage.
    for (const auto& object : _customizables) object->Owner().SetActive(true);
}

void FloorWallsStage::OnObjectStartCustomize(AbstractCustomizableObject& object) {
    // Must be read before the choice: once a variant is applied, a first choice looks like a later
    // one.
    _newCustomizedObject = !object.WasCustomized();
    AbstractCustomizeStage::OnObjectStartCustomize(object);
}

void FloorWallsStage::OnObjectEndCustomize(AbstractCustomizableObject& object) {
    AbstractCustomizeStage::OnObjectEndCustomize(object);
    if (_newCustomizedObject && object.WasCustomized())
        TrackFirstLevelStep("choose_" + std::to_string(++_objectsCounter));
}

void FloorWallsStage::Complete() {
    TrackSelectedVariants();
    TrackSecondLevelStep("2lvl_second_chunk");
    Finish();
}

void FloorWallsStage::TrackSelectedVariants() const {
    // Cells are reported from 1, so `IconIdx` 0 is sent as 1. The flag beside it is true just for
    // the third cell, `IconIdx` 2.
    for (const auto& object : _customizables)
        if (const CustomizeVariant* variant = object->CurrentVariant())
            AnalyticsHelper::TrackSelectedVariant(variant->IconIdx + 1, variant->IconIdx == 2,
                                                  GetLevel().LevelSceneName(), object->Name(), variant->Name());
}

void FloorWallsStage::SkipStage() {
    for (const auto& object : _customizables) {
        object->HidePin();
        if (object->WasCustomized()) continue;
        // The 0 is an icon index: it means the first cell, which needn't show the first variant if
        // the settings reorder them.
        object->ApplyVariant(0, false);
        object->RaiseShouldSaveEvent();
    }
}

void FloorWallsStage::ForDebugConsole_TryToAutoComplete(int variantIdx, bool) {
    if (!IsRunning()) return;
    StageServices::Hud().CustomizePanel().ClosePanel();
    for (const auto& object : _customizables) {
        object->ApplyVariant(variantIdx, false);
        object->RaiseShouldSaveEvent();
        OnObjectEndCustomize(*object);
    }
}

REGISTER_TYPE(FloorWallsStage)

}  // namespace game
