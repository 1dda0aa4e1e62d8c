#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace game {

/// Base of what the player does in a level, one stage after the other.
class AbstractStage : public engine::Component {
public:
    virtual bool CanShowHint() const { return true; }
    virtual bool CanSkipStage() const { return false; }
    virtual void ShowHint() {}
    /// For testers: does what the player has to do here, or leaves the last step to them. Where there is a choice,
    /// they may say which variant to take.
    virtual void ForDebugConsole_TryToAutoComplete(int /*variant*/, bool /*almostComplete*/) {}

private:
    FIELDS(AbstractStage)
};

}  // namespace game
