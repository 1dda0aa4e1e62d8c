#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"
#include "meta/events/elements/DynamicElement.h"
#include "meta/events/elements/EventScreenLevelElementConfig.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace events {

/// Base of the four states of a level element. All parts are below the state's object, so they are activated with it.
class LevelElementState : public DynamicElementStateBase<EventScreenElementStateType, EventScreenLevelElementConfig> {
public:
    void Initialize(const EventScreenLevelElementConfig& config) override;
    void SetActive(bool active) override;

protected:
    EventScreenLevelElementConfig _config;

    engine::Ref<ui::ZephraButton> _button;
    engine::Ref<engine::Transform> _levelIcon;
    engine::Ref<engine::SceneObject> _rewardContainer;
    engine::Ref<engine::Image> _preview;  ///< the completed state has the player's photo instead
    engine::Ref<engine::SceneObject> _emptyPreview;

    FIELDS(LevelElementState, _button, _levelIcon, _rewardContainer, _preview, _emptyPreview)
};

}  // namespace events
