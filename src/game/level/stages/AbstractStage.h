#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

class AbstractTutorial;
class Level;
struct LevelData;
class Room;

/// One step of a level's play. `Level` drives it through the hooks below; the HUD asks it about hints and skips. A
/// stage's *content* is its own object and its `contentNodes`, which are shown only while it runs.
class AbstractStage : public engine::Component {
public:
    /// The player did something notable: whether it was good, whether it is very important, and where.
    engine::Event<AbstractStage&, bool, bool, engine::Vector3> PlayerAction;
    engine::Event<AbstractStage&> BeforeRun;
    engine::Event<AbstractStage&> StageCompleted;

    std::vector<engine::Ref<engine::SceneObject>> contentNodes;
    bool SkippedStage = false;  ///< the level skips it

    /// Names the stage in saves, settings and analytics, and fixes its place in the run order.
    virtual std::string_view StageName() const = 0;

    // Called by the level, in this order.

    void AwakeStage(Level& level);
    void InitStageBeforeLoadFromSave() { OnInitStageBeforeLoadFromSave(); }
    /// For every stage up to the saved one, also on a first start.
    void WasLoadedFromSave(LevelData& record, bool isCurrentStage) { OnWasLoadedFromSave(record, isCurrentStage); }
    virtual void HideStageContent() { SetContentActive(false); }
    virtual void ShowStageContent() { SetContentActive(true); }
    void RunStage();
    void CleanUpAfterComplete();
    /// Called instead of `RunStage` when the stage is skipped.
    virtual void SkipStage() {}

    virtual int QualityPercent() const { return 100; }
    /// Moves the camera for the room photo when the level ends in this stage.
    virtual engine::Vector3 ScreenShotCameraOffset() const { return {}; }

    // Called by the HUD.

    virtual bool CanShowHint() const { return false; }
    virtual bool CanSkipStage() const { return false; }
    virtual void ShowHint() {}

    /// For testers: does the player's work, or with `almostComplete` leaves the last step. Where there is a choice, it
    /// takes the variant in cell `variantIdx`.
    virtual void ForDebugConsole_TryToAutoComplete(int /*variantIdx*/, bool /*almostComplete*/) {}

protected:
    virtual void OnAwakeStage() {}
    virtual void OnInitStageBeforeLoadFromSave() {}
    virtual void OnWasLoadedFromSave(LevelData& /*record*/, bool /*isCurrentStage*/) {}
    virtual void OnRunStage() = 0;
    virtual void OnCleanUpAfterComplete() {}

    Level& GetLevel() const;
    /// From `RunStage` until the stage is completed or skipped.
    bool IsRunning() const { return _isRunning && !SkippedStage; }
    /// Hands over to the level; does nothing unless the stage is running.
    void Finish();
    void InvokePlayerAction(bool isGood, bool isVeryImportant, const engine::Vector3& position);
    /// Lets every tutorial of the content decide whether it starts, or only the first `count`.
    void TutorialsShouldBeShown(std::size_t count = SIZE_MAX);
    /// Reports a tutorial step, if this is the player's first level, or the second.
    void TrackFirstLevelStep(const std::string& step) const;
    void TrackSecondLevelStep(const std::string& step) const;
    /// Whether the object is in that room. One outside all rooms counts as in the shown room.
    bool IsInRoom(const engine::Component& object, const Room* room) const;
    /// Zooms the room camera out to the whole room, over a second.
    void ShowWholeRoom() const;

    /// Every T of the content, each once, in the order of the content nodes.
    template <class T>
    std::vector<engine::Ref<T>> FindStageContent(bool includeInactive = false) const {
        std::vector<engine::Ref<T>> found;
        for (const auto& node : contentNodes) {
            if (!node) continue;
            const auto known = std::ssize(found);
            for (T* one : node->AllBelow<T>(includeInactive))
                if (std::count(found.begin(), found.begin() + known, one) == 0) found.emplace_back(one);
        }
        return found;
    }

private:
    void SetContentActive(bool active);

    std::vector<engine::Ref<AbstractTutorial>> _tutorials;
    engine::Ref<Level> _level;
    bool _isRunning = false;

    FIELDS(AbstractStage, contentNodes)
};

}  // namespace game
