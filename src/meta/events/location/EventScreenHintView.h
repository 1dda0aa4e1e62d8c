#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/RectTransform.h"
#include "meta/events/location/EventScreenHintViewContentFitter.h"
#include "ui/controls/buttons/ZephraButton.h"
#include "ui/localization/LocalizedTextModule.h"

#include <functional>
#include <string>

namespace events {

/// The speech bubble with a tip. It closes by itself 3 s after it has popped up.
class EventScreenHintView final : public engine::Component {
public:
    /// An animated hide has ended.
    engine::Event<EventScreenHintView&> HintClosed;

    /// `onTapped` runs at a tap on the bubble. Leaves the bubble hidden.
    void Initialize(std::function<void()> onTapped, engine::RectTransform& viewport);
    void SetText(const std::string& key) { _hintText->SetKey(key); }

    void Show();
    void Hide();
    void ShowImmediate() { SetVisibleAtOnce(true); }  ///< unused
    void HideImmediate() { SetVisibleAtOnce(false); }
    bool IsVisible() const { return _isVisible; }
    /// True while the hint is hiding.
    bool IsLocked() const { return _isLocked; }

private:
    void SetVisibleAtOnce(bool visible);

    engine::Ref<engine::RectTransform> _root;
    engine::Ref<ui::ZephraButton> _hitButton;
    engine::Ref<EventScreenHintViewContentFitter> _contentFitter;
    engine::Ref<ui::LocalizedTextModule> _hintText;
    bool _isVisible = true;
    bool _isLocked = false;

    FIELDS(EventScreenHintView, _root, _hitButton, _contentFitter, _hintText)
};

}  // namespace events
