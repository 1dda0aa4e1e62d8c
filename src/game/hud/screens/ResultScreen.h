#pragma once

#include "engine/render/Sprite.h"
#include "game/core/data/Currency.h"
#include "game/core/data/GiftType.h"
#include "ui/screens/UIScreen.h"

namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

namespace ui {
class Confetti;
}

namespace game {

enum class GiftViewType { GiftItem, GiftBox };

/// What a finished level has brought.
struct ResultScreenInput {
    game::Currency Currency = game::Currency::Gems;
    int Reward = 0;            ///< in that currency
    int RewardMultiplier = 3;  ///< for a watched video
    int StarsReward = 0;
    int QualityStars = -1;  ///< below 0: the level has none
    int LevelSize = 1;
    bool AllowToShowRateApp = true;
    bool ShowInterstitial = true;
    bool ShowGiftProgress = false;
    game::GiftViewType GiftViewType = game::GiftViewType::GiftItem;
    game::GiftType GiftType = game::GiftType::TempGift1;
    float GiftProgress = 0;      ///< from 0 to 1
    float GiftProgressDiff = 0;  ///< what this level adds
    bool GiftForRewardedVideo = false;
    engine::Asset<engine::Sprite> RoomPhoto;
};
struct ResultScreenOutput {
    bool IsGiftUnlocked = false;
};

/// Shows what a level has brought, and pays it.
class ResultScreen final : public ui::UIScreen<ResultScreen, ResultScreenInput, ResultScreenOutput> {
public:
    using Input = ResultScreenInput;
    using Output = ResultScreenOutput;

protected:
    void OnLoaded() override;
    void OnDestroy() override;

private:
    void Pay();
    /// A few of them leave the panel and end in their counter.
    void FlyToCounter(Currency currency, const engine::Image& icon);
    void OnContinue();

    engine::Ref<engine::Text> _gems;
    engine::Ref<engine::Text> _stars;
    engine::Ref<engine::Image> _gemIcon, _starIcon;
    engine::Ref<engine::Image> _roomPhoto;
    engine::Ref<engine::Button> _continueButton;
    engine::Ref<ui::Confetti> _confetti;

    FIELDS(ResultScreen, _gems, _stars, _gemIcon, _starIcon, _roomPhoto, _continueButton, _confetti)
};

}  // namespace game
