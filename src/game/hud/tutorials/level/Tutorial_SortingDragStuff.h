#pragma once

#include "engine/data/FieldMacros.h"
#include "game/hud/tutorials/level/AbstractTutorial.h"

namespace game {

/// Guides the player to put one item of a sorting level on a place.
class Tutorial_SortingDragStuff final : public AbstractTutorial {
public:
    bool ShowEmojiOnComplete = true;

    void ShouldBeShown() override;

protected:
    void Update() override;

private:
    engine::Ref<Stuff> _stuff;
    engine::Ref<engine::Transform> _target;          ///< the place
    engine::Ref<engine::Transform> _targetPosition;  ///< optional: a spot on the place
    engine::Vector3 handOffset, handOffsetDestination;
    engine::Ref<AbstractTutorial> _nextTutorial;

    engine::Ref<StuffHint> _hint;
    bool _shown = false;

    FIELDS(Tutorial_SortingDragStuff, _stuff, _target, _targetPosition, handOffset, handOffsetDestination,
           _nextTutorial, ShowEmojiOnComplete)
};

}  // namespace game
