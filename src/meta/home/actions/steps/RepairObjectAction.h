#pragma once

#include "meta/home/actions/ProgressionStepAction.h"

namespace home {

class RepairableMapObject;

/// The step of a repairable object. Run by the progression, it only checks whether the object is repaired; started by a
/// tap, it opens the repair panel and celebrates a paid repair.
class RepairObjectAction : public ProgressionStepAction {
public:
    static constexpr const char* BeforeRepairConversationId = "before-repair";
    static constexpr const char* AfterRepairConversationId = "after-repair";

    std::string DataKey() const override;
    bool MadePurchase() const { return _madePurchase; }
    engine::Routine Run() override;

protected:
    virtual engine::Routine Prepare() { return {}; }
    virtual engine::Routine FirstRunning();  ///< before the panel opens for the first time
    virtual engine::Routine Repeating();     ///< before it opens again
    virtual engine::Routine Main();
    virtual engine::Routine Completing();  ///< after the player has paid

    engine::Routine MoveCharactersToObject();
    void MoveCharactersToObjectImmediate();  ///< unused

private:
    RepairableMapObject* Repairable() const;

    bool _madePurchase = false;
};

}  // namespace home
