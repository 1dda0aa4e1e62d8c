#pragma once

#include "game/level/stages/customization/AbstractCustomizeStage.h"

namespace game {

class CustomizableObject;

/// The player chooses a variant for the floor, the walls and every other `CustomizableObject` of the content.
class FloorWallsStage final : public AbstractCustomizeStage {
public:
    static constexpr std::string_view Name = "floor_walls";

    std::string_view StageName() const override { return Name; }
    /// Objects without a choice get the variant of the first cell.
    void SkipStage() override;
    void ForDebugConsole_TryToAutoComplete(int variantIdx, bool almostComplete) override;

protected:
    void OnInitStageBeforeLoadFromSave() override;
    void OnWasLoadedFromSave(LevelData& record, bool isCurrentStage) override;

    bool CanComplete() const override { return CustomizedCount() == std::ssize(Objects()); }
    void Complete() override;
    void OnObjectStartCustomize(AbstractCustomizableObject& object) override;
    void OnObjectEndCustomize(AbstractCustomizableObject& object) override;

private:
    void TrackSelectedVariants() const;

    std::vector<engine::Ref<CustomizableObject>> _customizables;
    bool _newCustomizedObject = true;  ///< the open panel's object had no variant before
    int _objectsCounter = 0;

    FIELDS(FloorWallsStage)
};

}  // namespace game
