#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "meta/events/data/SpecialEventViewContent.h"
#include "meta/events/data/SpecialEventsSettings.h"
#include "meta/events/offers/EventOfferGiftView.h"
#include "ui/controls/buttons/ZephraButton.h"
#include "ui/localization/LocalizedTextModule.h"
#include "ui/screens/UIScreen.h"

#include <memory>
#include <string>
#include <vector>

namespace events {

struct EventOfferInput {
    std::shared_ptr<const SpecialEventSettings> EventSettings;  ///< null: the first unlocked event
    std::string Name;                                           ///< localization key of the name in the description
};

struct EventOfferOutput {
    bool EventAccepted = false;
};

/// The card that offers an unlocked event, with its duration and rewards. The city, the HUD's offer icon and the host
/// in a building open it, and activate the event if it is accepted. It cannot be declined during its first seconds.
class EventOfferScreen final : public ui::UIScreen<EventOfferScreen, EventOfferInput, EventOfferOutput> {
public:
    using Input = EventOfferInput;
    using Output = EventOfferOutput;

    static constexpr float CloseButtonDelay = 2;
    static constexpr float Duration = 0.5f;

    /// An offer is shown or loading.
    static bool IsOpen();
    /// The input for an offer in the name of the event's host.
    static Input FromHost(std::shared_ptr<const SpecialEventSettings> event);

    void Close() override;
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;

protected:
    void OnLoaded() override;

private:
    void Fill(const SpecialEventSettings& event);
    void Paint(const SpecialEventViewContent& content);
    void AnimateIn();

    engine::Ref<engine::CanvasGroup> _shade, _contentCanvas, _acceptButtonCanvas;
    engine::Ref<ui::LocalizedTextModule> _caption, _description, _time;
    engine::Ref<ui::ZephraButton> _acceptButton, _closeButton;
    engine::Ref<engine::Image> _eventHeadIcon, _eventHeader, _eventPattern, _eventBackground;
    std::vector<engine::Ref<EventOfferGiftView>> _eventOfferGiftViews;

    FIELDS(EventOfferScreen, _shade, _contentCanvas, _acceptButtonCanvas, _caption, _description, _time, _acceptButton,
           _closeButton, _eventHeadIcon, _eventHeader, _eventPattern, _eventBackground, _eventOfferGiftViews)
};

}  // namespace events
