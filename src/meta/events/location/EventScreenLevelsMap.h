#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Sequence.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/controls/ScrollView.h"
#include "meta/events/data/SpecialEventViewContent.h"
#include "meta/events/elements/EventScreenLevelElement.h"
#include "meta/events/elements/EventScreenLevelElementConfig.h"
#include "meta/events/location/EventScreenLevelDotsController.h"
#include "meta/events/location/SpecialEventLocation.h"
#include "ui/controls/scrolling/ScrollRectGridSnapping.h"

#include <memory>
#include <vector>

namespace events {

/// The horizontal strip of an event's levels. It is built from the location's snapshot, animates to a newer snapshot
/// when the screen asks, and follows timed unlocks by itself.
class EventScreenLevelsMap final : public engine::Component {
public:
    /// Raised with the level's index.
    engine::Event<EventScreenLevelsMap&, int> LevelElementSelected;

    static EventScreenElementStateType GetElementStateType(int index, const SpecialEventLocation::Data& stateData);

    /// Call once. Without view content the levels have no previews.
    void Initialize(std::shared_ptr<SpecialEventLocation> location, SpecialEventViewContent* viewContent);
    /// Plays the transition of each changed element, scrolling from one to the next. An update that is still running is
    /// completed first.
    engine::Sequence UpdateMap(const RewardCallback& rewardCallback);

    void ScrollToElement(int index) { _scroll->SetContentPosition(GetOffsetForElement(index)); }
    engine::Vector2 GetOffsetForElement(int index) const;
    bool IsInteractable() const { return _canvasGroup->IsInteractable(); }
    void SetInteractable(bool interactable) { _canvasGroup->SetInteractable(interactable); }

private:
    /// Hands the element its data, and gives the state that it should show.
    EventScreenElementStateType Configure(EventScreenLevelElement& element, int index,
                                          const RewardCallback& rewardCallback) const;
    void OnLevelUnlocked();
    void OnUpdateCompleted();

    engine::Ref<engine::CanvasGroup> _canvasGroup;
    engine::Asset<EventScreenLevelElement> _elementTemplate;
    engine::Ref<engine::SceneObject> _elementsRoot;
    engine::Ref<engine::ScrollView> _scrollRect;
    engine::Ref<ui::ScrollRectGridSnapping> _scroll;
    engine::Ref<EventScreenLevelDotsController> _scrollDotsController;

    std::shared_ptr<SpecialEventLocation> _specialEventLocation;
    engine::Asset<SpecialEventViewContent> _specialEventViewContent;
    std::vector<engine::Ref<EventScreenLevelElement>> _elements;
    engine::Sequence _update;
    bool _isUnlockPending = false;  ///< a timed unlock waits for the running update

    FIELDS(EventScreenLevelsMap, _canvasGroup, _elementTemplate, _elementsRoot, _scrollRect, _scroll,
           _scrollDotsController)
};

}  // namespace events
