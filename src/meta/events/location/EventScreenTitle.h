/*
 * Declares a heading whose countdown is derived from a stored end time rather than counted down,
 * so it cannot drift.
 */
#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/images/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/DateTime.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/localization/LocalizedTextModule.h"

#include <string>

namespace events {

/// The event's name and icon, and its remaining time.
class EventScreenTitle final : public engine::Component {
public:
    void Initialize(const std::string& eventNameKey, engine::Sprite* icon, engine::DateTime expirationDate,
                    bool isTimerActive);
    // Hiding the container also stops the text from being rewritten, as Update checks it; once
    // shown again, the text catches up on the next Update.
    void SetTimerActive(bool active) { _timerContainer->SetActive(active); }

protected:
    void Update() override;

private:
    engine::Ref<engine::Image> _icon;
    engine::Ref<ui::LocalizedTextModule> _eventName;
    engine::Ref<engine::SceneObject> _timerContainer;
    engine::Ref<engine::Text> _timer;
    engine::DateTime _expirationDate;  ///< in UTC

    FIELDS(EventScreenTitle, _icon, _eventName, _timerContainer, _timer)
};

}  // namespace events
