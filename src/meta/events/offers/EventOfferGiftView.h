#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/ui/CanvasGroup.h"
#include "game/economy/gifts/GiftsScreenItem.h"
#include "meta/events/data/SpecialEventsSettings.h"

namespace events {

/// One reward on the offer screen.
class EventOfferGiftView final : public engine::Component {
public:
    /// Null, or a reward whose item is unknown, hides the view.
    void Initialize(const SpecialEventReward* reward);
    engine::CanvasGroup& Canvas() const { return *_canvas; }

private:
    engine::Ref<engine::CanvasGroup> _canvas;
    engine::Ref<game::GiftsScreenItem> _giftItem;

    FIELDS(EventOfferGiftView, _canvas, _giftItem)
};

}  // namespace events
