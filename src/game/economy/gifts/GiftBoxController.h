#pragma once

#include "game/economy/gifts/BaseGiftController.h"

#include <string>

namespace ui {
class Confetti;
}

namespace game {

class GiftBox;
class Vfx;

/// Shows a gift as a wrapped box that fills with colour. The opened box gives way to the gift's model.
class GiftBoxController final : public BaseGiftController {
public:
    bool IsProgressViewEmbedded() const override { return true; }
    void SetGift(GiftType type) override;
    void OpenGiftBoxWithAnimation(Action callback) override;

private:
    void OnProgressChanged(float progress) override;
    void ShowCompleteFx() override;
    void ShowGift();

    engine::Ref<GiftBox> _giftBox;
    engine::Ref<engine::Transform> _giftHolder;  ///< inactive until the box is open
    engine::Ref<Vfx> _openGiftBoxVfx;
    engine::Ref<ui::Confetti> _confetti;  ///< optional

    std::string _giftTitle;

    FIELDS(GiftBoxController, _giftBox, _giftHolder, _openGiftBoxVfx, _confetti)
};

}  // namespace game
