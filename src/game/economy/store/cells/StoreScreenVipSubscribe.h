#pragma once

#include "game/economy/store/cells/StoreScreenCell.h"

namespace ui {
class LocalizedTextModule;
}

namespace game {

/// Sells one period of the subscription. It has no reward of its own.
class StoreScreenVipSubscribe final : public StoreScreenCell {
public:
    /// `timeKey` is the text key of the period's name.
    void Initialize(const std::string& subscriptionId, const std::string& timeKey, float flareDelay);

private:
    engine::Ref<ui::LocalizedTextModule> _timeText;

    FIELDS(StoreScreenVipSubscribe, _timeText)
};

}  // namespace game
