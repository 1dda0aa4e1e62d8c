#pragma once

#include "game/level/stages/customization/AbstractCustomizeStage.h"

namespace game {

/// Shows the pins of its `RedecorCustomizableObject`s. They offer no choice, so the complete button is there from the
/// start, and stays when a pin is tapped.
class RedecorFloorWallsStage : public AbstractCustomizeStage {  ///< unused
public:
    static constexpr std::string_view Name = "redecor_floor_walls";

    std::string_view StageName() const override { return Name; }

protected:
    void OnInitStageBeforeLoadFromSave() override;
    bool CanComplete() const override { return true; }
    void OnObjectStartCustomize(AbstractCustomizableObject&) override { HideAllPins(); }

    FIELDS(RedecorFloorWallsStage)
};

/// A redecoration stage that runs after the furniture stage.
class RedecorFurnitureStage final : public RedecorFloorWallsStage {  ///< unused
public:
    std::string_view StageName() const override { return "redecor_furniture_stage"; }

    FIELDS(RedecorFurnitureStage)
};

}  // namespace game
