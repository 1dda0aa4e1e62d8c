/*
 * Clones one element per level and repaints them from the location's snapshot whenever UpdateMap
 * runs. Initialize sets the states at once, while later changes play as one sequence, held in
 * _update, that goes through the elements in index order. A LevelUnlocked event starts such an
 * update by itself or, while one is running, sets a flag that OnUpdateCompleted picks up. The
 * states come from StateData, so a caller must refresh that snapshot before asking for newer
 * progress.
 */
#include "meta/events/location/EventScreenLevelsMap.h"

#include "engine/data/Types.h"
#include "engine/time/Clock.h"
#include "engine/tween/Tween.h"
#include "game/core/data/GameSaveData.h"

#include <algorithm>
#include <cstddef>
#include <string>
#include <utility>

namespace events {

using engine::Ease;
using engine::Sequence;
namespace Tweens = engine::Tweens;

EventScreenElementStateType EventScreenLevelsMap::GetElementStateType(int index,
                                                                      const SpecialEventLocation::Data& stateData) {
    using enum EventScreenElementStateType;
    // With active index 2, levels 0 and 1 are Completed and level 3 onwards is Locked; only level
    // 2 depends on the clock.
    if (index != stateData.activeLevelIdx) return index < stateData.activeLevelIdx ? Completed : Locked;
    return stateData.nextLevelUnlockDateTime < engine::Clock::UtcNow() ? Unlocked : LockedByTime;
}

void EventScreenLevelsMap::Initialize(std::shared_ptr<SpecialEventLocation> location,
                                      SpecialEventViewContent* viewContent) {
    _specialEventLocation = std::move(location);
    _specialEventViewContent = viewContent;
    const int count = _specialEventLocation->Settings().GetLevelsCount();
    for (int i = 0; i < count; ++i) {
        EventScreenLevelElement& element = engine::Clone(*_elementTemplate, _elementsRoot.Get());
        element.ElementSelected.Add(this, [this, i](auto&) { LevelElementSelected(*this, i); });
        // Configure hands over the data before its result reaches SetState, so the element has its
        // config when it takes its first state.
        element.SetState(Configure(element, i, {}));
        _elements.emplace_back(&element);
    }
    // Once all levels are completed the active index equals count, so the last level is shown
    // instead.
    ScrollToElement(std::min(_specialEventLocation->StateData().activeLevelIdx, count - 1));
    _specialEventLocation->LevelUnlocked.Add(this, [this](auto&) { OnLevelUnlocked(); });
    _scrollDotsController->Initialize(*_scroll, count);
}

EventScreenElementStateType EventScreenLevelsMap::Configure(EventScreenLevelElement& element, int index,
                                                            const RewardCallback& rewardCallback) const {
    const SpecialEventLocation& location = *_specialEventLocation;
    const std::string levelId = location.GetLevelId(index);
    element.ApplyConfig(
        {.level = index + 1,
         .levelId = levelId,
         .starsCount = game::GameSaveData::Instance()->GetLevelStars(levelId),
         .nextLevelUnlockDateTime = location.StateData().nextLevelUnlockDateTime,
         .levelPreview = _specialEventViewContent ? _specialEventViewContent->GetLevelPreview(levelId) : nullptr,
         .reward = location.GetReward(index),
         .rewardCallback = rewardCallback});
    return GetElementStateType(index, location.StateData());
}

// The content moves left to reveal later levels: index 3 with cells 200 wide gives x = -600. The
// present y is kept.
engine::Vector2 EventScreenLevelsMap::GetOffsetForElement(int index) const {
    return {-static_cast<float>(index) * _scroll->CellSizeWithSpacing().x, _scroll->ContentPosition().y};
}

Sequence EventScreenLevelsMap::UpdateMap(const RewardCallback& rewardCallback) {
    // Cleared before Finish, because a flag still set when OnUpdateCompleted runs would start
    // another update inside this one.
    _isUnlockPending = false;
    _update.Finish();
    // Comes after Finish, since OnUpdateCompleted switches dragging back on. Dragging would
    // compete with the scroll tweens.
    _scrollRect->SetHorizontal(false);
    _update = Sequence::New().Wait(0.5f);
    bool isFirstChange = true;
    for (int i = 0; i < std::ssize(_elements); ++i) {
        EventScreenLevelElement& element = *_elements[static_cast<std::size_t>(i)];
        const Sequence transition = element.TrySetStateAnimated(Configure(element, i, rewardCallback));
        // An empty sequence means that the element has nothing to animate, so the strip does not
        // scroll to it either.
        if (!transition) continue;
        // The strip shows the first changed element already.
        if (!std::exchange(isFirstChange, false))
            _update.Append(Tweens::To(
                               this, [this] { return _scroll->ContentPosition(); },
                               [this](engine::Vector2 position) { _scroll->SetContentPosition(position); },
                               GetOffsetForElement(i), 0.5f)
                               .SetEase(Ease::InOutSine));
        _update.Append(transition);
    }
    return _update.OnComplete(this, &EventScreenLevelsMap::OnUpdateCompleted).SetUnscaled().SetId(this).LinkTo(this);
}

void EventScreenLevelsMap::OnLevelUnlocked() {
    // Two transitions of one element at a time would leave two of its states switched on.
    if (_update.HasEnded())
        UpdateMap({});
    else
        _isUnlockPending = true;
}

void EventScreenLevelsMap::OnUpdateCompleted() {
    _scrollRect->SetHorizontal(true);
    // Reset before the pending update starts; afterwards it would discard the new sequence.
    _update = {};
    if (_isUnlockPending) UpdateMap({});
}

REGISTER_TYPE(EventScreenLevelsMap)

}  // namespace events
