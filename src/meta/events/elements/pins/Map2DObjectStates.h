#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Transform.h"
#include "engine/tween/Sequence.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "meta/events/elements/DynamicElement.h"
#include "meta/events/elements/ElementTweens.h"
#include "meta/events/elements/pins/Map2DObject.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace events {

/// Base of a pin's states. They share the pin's button, and the one switched on last decides whether it reacts.
class Map2DObjectStateBase : public DynamicElementStateBase<Map2DObjectStateType, Map2DObjectConfig> {
public:
    void Initialize(const Map2DObject::Config& config) override { _config = config; }
    void SetActive(bool active) override;
    engine::Sequence TryHide() override { return SimpleHideTween(); }

protected:
    Map2DObject::Config _config;

private:
    engine::Ref<ui::ZephraButton> _button;

    FIELDS(Map2DObjectStateBase, _button)
};

/// A check mark and the earned stars.
class Map2DObjectCompletedState final : public Map2DObjectStateBase {
public:
    void SetActive(bool active) override;
    engine::Sequence TryShow() override;

private:
    engine::Ref<engine::Transform> _checkImage;
    ElementTweens::Stars _emptyStars, _stars;
    ElementTweens::Effects _starsVfXs;

    FIELDS(Map2DObjectCompletedState, _checkImage, _emptyStars, _stars, _starsVfXs)
};

/// A later level. No pin ever changes to it with animation.
class Map2DObjectLockedState final : public Map2DObjectStateBase {
public:
    engine::Sequence TryShow() override { return {}; }
};

/// The host's face, bouncing.
class Map2DObjectUnlockedState final : public Map2DObjectStateBase {
public:
    void Initialize(const Map2DObject::Config& config) override;
    void SetActive(bool active) override;
    engine::Sequence TryShow() override;
    engine::Sequence TryHide() override;

private:
    void StartIconBouncing();

    ElementTweens::Stars _emptyStars;
    engine::Ref<engine::Transform> _characterPin;
    engine::Ref<engine::Image> _characterIcon;

    FIELDS(Map2DObjectUnlockedState, _emptyStars, _characterPin, _characterIcon)
};

/// A countdown to the unlock time.
class Map2dObjectLockedByTimeState final : public Map2DObjectStateBase {
public:
    void Initialize(const Map2DObject::Config& config) override;
    engine::Sequence TryShow() override;
    engine::Sequence TryHide() override;

protected:
    void Update() override;

private:
    engine::Ref<engine::Transform> _timerIcon, _characterPin;
    engine::Ref<engine::Text> _timer;

    FIELDS(Map2dObjectLockedByTimeState, _timerIcon, _characterPin, _timer)
};

}  // namespace events
