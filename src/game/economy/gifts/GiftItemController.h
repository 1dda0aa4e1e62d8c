#pragma once

#include "game/economy/gifts/BaseGiftController.h"

#include <string>

namespace ui {
class Confetti;
}

namespace game {

class UI3DGiftView;

/// Shows a gift as a silhouette that fills with the gift's colours. There is no box to open.
class GiftItemController final : public BaseGiftController {
public:
    bool IsProgressViewEmbedded() const override { return false; }
    void SetGift(GiftType type) override;
    /// Shows a copy of the view; none: of the default view.
    void SetGift(const UI3DGiftView* view, std::string title);
    void OpenGiftBoxWithAnimation(Action callback) override;

protected:
    void Awake() override;

private:
    void OnProgressChanged(float progress) override;
    void ShowCompleteFx() override;

    engine::Ref<UI3DGiftView> _defaultGift;  ///< inactive
    engine::Ref<ui::Confetti> _confetti;

    engine::Ref<UI3DGiftView> _gift;
    std::string _giftTitle;

    FIELDS(GiftItemController, _defaultGift, _confetti)
};

}  // namespace game
