#pragma once

#include "game/level/stages/AbstractStage.h"

#include <vector>

namespace game {

class AbstractCustomizableObject;

/// Base of the stages in which every object has a pin that restyles it. Their content stays in the room before and
/// after the stage.
class AbstractCustomizeStage : public AbstractStage {
public:
    void HideStageContent() override {}
    void ShowStageContent() override {}

    const std::vector<engine::Ref<AbstractCustomizableObject>>& Objects() const { return _objects; }

protected:
    void OnRunStage() override;
    void OnCleanUpAfterComplete() override;

    virtual bool CanComplete() const = 0;
    /// The complete button was pressed.
    virtual void Complete() { Finish(); }
    virtual void OnObjectStartCustomize(AbstractCustomizableObject& object);
    virtual void OnObjectEndCustomize(AbstractCustomizableObject& object);

    /// Hides the object's pin until the stage runs. One without a pin is logged and left out.
    void AddObject(AbstractCustomizableObject& object);
    void HideAllPins() const;
    int CustomizedCount() const;

private:
    /// Pins, `interval` seconds apart, the complete button and the progress.
    void ShowState(float interval);

    std::vector<engine::Ref<AbstractCustomizableObject>> _objects;
};

}  // namespace game
