#pragma once

#include "engine/images/Sprite.h"
#include "game/core/data/Currency.h"
#include "game/core/data/GiftType.h"
#include "ui/screens/UIScreen.h"

#include <string>
#include <vector>

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace ui {
class Confetti;
class LocalizedTextModule;
class ZephraButton;
}  // namespace ui

namespace game {

class BaseGiftController;
class ComplexButton;
class GiftBoxController;
class GiftItemController;
class TicketCurrencyRewardControl;
class Vfx;

/// The reward and photo of a finished level.
struct ResultScreenInput {
    game::Currency Currency = game::Currency::Gems;
    std::string RewardText;    ///< the reward's caption; empty: as in the scene
    int Reward = 0;            ///< in that currency, and paid already
    int RewardMultiplier = 3;  ///< for the pay button
    int StarsReward = 0;
    int QualityStars = -1;  ///< below 0: the level isn't rated
    int LevelSize = 1;      ///< stars shown for a level that isn't rated
    bool AllowToShowRateApp = true;
    bool ShowGiftProgress = false;  ///< instead of photo and stars
    game::GiftViewType GiftViewType = game::GiftViewType::GiftItem;
    game::GiftType GiftType = game::GiftType::TempGift1;
    float GiftProgress = 0;      ///< from 0 to 1
    float GiftProgressDiff = 0;  ///< what this level adds
    bool GiftForRewardedVideo = false;
    engine::Asset<engine::Sprite> RoomPhoto;
};

/// The whole reward, as the player took it.
struct ResultScreenOutput {
    int Reward = 0;
    int StarsReward = 0;
    bool IsGiftUnlocked = false;
};

/// Celebrates a finished level. Its plain reward is in the save already; the screen pays only what a multiplied one has
/// above it.
///
/// The screen shows the room's photo with its stars, or else the progress of the next gift, which it offers when that
/// is full. Then come the reward with the button that multiplies it and, after three seconds, the button that takes it
/// as it is. Subscribers multiply for free, and get no such button.
class ResultScreen final : public ui::UIScreen<ResultScreen, ResultScreenInput, ResultScreenOutput> {
public:
    using Input = ResultScreenInput;
    using Output = ResultScreenOutput;

    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;
    void Close() override;

protected:
    void Awake() override;
    void OnLoaded() override;

private:
    void SetUpReward();
    void SetUpGift();
    void SetUpStars();
    void PopStar(std::size_t index);
    void AnimateIn();

    void ShowGiftProgress(float delay);
    void OfferGift();
    void SetGiftOfferResult(bool unlocked);
    bool IsGiftOffered() const;

    void ShowReward(float delay);
    void StartCloseButton();
    void OnCloseButtonClicked();
    /// Pays what `reward` has above the plain one, and closes the screen.
    void TakeReward(int reward);

    engine::Ref<engine::CanvasGroup> _shade;
    engine::Ref<engine::Text> _caption;      ///< optional
    engine::Ref<engine::Text> _giftPercent;  ///< optional
    engine::Ref<GiftItemController> _giftViewController;
    engine::Ref<GiftBoxController> _giftBoxController;
    engine::Ref<TicketCurrencyRewardControl> _ticketCurrencyRewardControl;
    engine::Ref<ComplexButton> _giftRewardedVideoButton;
    engine::Ref<ui::ZephraButton> _nextButton;  ///< instead of a reward of 0
    engine::Ref<ui::ZephraButton> _closeButton;
    engine::Ref<ui::LocalizedTextModule> _closeButtonText;
    engine::Ref<engine::Image> _roomPhoto, _roomPhotoBorder;
    engine::Ref<engine::RectTransform> _starsRoot;
    std::vector<engine::Ref<engine::Image>> _stars;  ///< each below a parent of its own
    std::vector<engine::Ref<Vfx>> _starsFX;          ///< may be shorter than the stars
    engine::Ref<ui::Confetti> _confetti;

    engine::Ref<BaseGiftController> _giftController;
    bool _isRewardTaken = false;

    FIELDS(ResultScreen, _shade, _caption, _giftPercent, _giftViewController, _giftBoxController,
           _ticketCurrencyRewardControl, _giftRewardedVideoButton, _nextButton, _closeButton, _closeButtonText,
           _roomPhoto, _roomPhotoBorder, _starsRoot, _stars, _starsFX, _confetti)
};

}  // namespace game
