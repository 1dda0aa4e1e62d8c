#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"
#include "meta/events/location/EventScreenHintView.h"
#include "meta/events/location/SpecialEventLocation.h"
#include "ui/controls/buttons/ZephraButton.h"

#include <array>
#include <string>

namespace events {

/// The button with the host's face. A tap brings one of the host's tips, never the same twice in a row.
class EventScreenHintsController final : public engine::Component {
public:
    static constexpr std::array HintKeys = {"event_hint0_key", "event_hint1_key", "event_hint2_key",
                                            "event_hint3_key", "event_hint4_key", "event_hint5_key"};

    void Initialize(const SpecialEventLocation& location);
    /// Hides the tip that is shown, or shows a new one. Does nothing while one is hiding.
    void TryChangeHintViewState();

private:
    std::string GetHintTextKey();

    engine::Ref<engine::RectTransform> _root;  ///< the bubble stays between its sides
    engine::Ref<ui::ZephraButton> _hintsButton;
    engine::Ref<engine::Image> _hintsAuthorIcon;
    engine::Ref<EventScreenHintView> _hintView;
    int _lastShownHint = -1;

    FIELDS(EventScreenHintsController, _root, _hintsButton, _hintsAuthorIcon, _hintView)
};

}  // namespace events
