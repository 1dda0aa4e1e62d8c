#include "framework/device/AdsService.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/core/flow/Progression.h"
#include "game/economy/gifts/GiftsScreen.h"
#include "game/hud/screens/ResultScreen.h"
#include "game/hud/tutorials/TutorialController.h"
#include "meta/city/gallery/GalleryUtils.h"
#include "meta/events/SpecialEventsController.h"

// GameManager's flow after a level: the result screen, the gifts, and the next location.

namespace game {

static int CountFreeGiftBoxes(bool isVip) { return isVip ? 2 : 1; }

void GameManager::CompleteLevel(bool isWin, engine::Asset<engine::Sprite> roomPhoto, int qualityStars,
                                bool startAgain) {
    if (!_currentLevel) {
        // Revisiting a building gives no reward.
        if (_isLevelRunning) LoadLocation(true);
        return;
    }
    const std::shared_ptr<LevelSettings> level = _currentLevel;
    const bool isEventLevel = isWin && SpecialEventsController().IsSpecialEventLevel(level->Id);
    GameSaveData& save = *GameSaveData::Instance();
    if (isWin) save.SaveCompletedLevel(level->Id);
    if (isEventLevel && !save.LevelReplay) CompleteEventLevel(*level);
    StopLevel(isWin);
    TutorialController().HideAll();  // the hand of a tutorial that the player has ignored would stay above the result

    // All that the level gives is in one save. A game that ends on one of the next screens goes on from there.
    const LevelPay pay = Progression::PayReward(*level, qualityStars);
    save.LevelStartsAgain = startAgain;
    save.FreeGiftBoxes = isEventLevel ? 0 : CountFreeGiftBoxes(level->Type == LevelType::Vip);
    GameSaveData::SaveInBackground("saving a level's reward");

    city::GalleryUtils::SaveLevelScreenshot(level->Id, roomPhoto.Get());
    _currentLevel = nullptr;
    const ResultSettings result{.Reward = pay.Reward,
                                .GemsRewardMultiplier = pay.GemsMultiplier,
                                .LevelSize = level->Size,
                                .IsVip = level->Type == LevelType::Vip,
                                .RoomPhoto = roomPhoto,
                                .QualityStars = qualityStars,
                                .IsGiftAvailable = !isEventLevel,
                                .StartAgain = startAgain};
    // The advert comes first: above the result, it would hide the stars as they are given.
    if (auto* adverts = framework::AdsService::Instance())
        adverts->ShowInterstitial("ad_interstitial_level_finish",
                                  [this, result](const auto&) { ShowResultScreen(result); });
    else
        ShowResultScreen(result);
}

void GameManager::CompleteEventLevel(const LevelSettings& level) {
    // A save of an older version may resume a won level, which must not count twice.
    if (SpecialEventsController().ActualActiveEvent()->SpecialEventLocation.ActiveLevelId() != level.Id) return;
    SpecialEventsController().CompleteEventLocationLevel();
}

void GameManager::ShowResultScreen(const ResultSettings& settings) {
    const GameSettings& game = GameSettings::Instance();
    const GiftProgressData gift = Progression::CalculateGiftProgression().value_or(GiftProgressData{});
    const ResultScreen::Input input{
        .Currency = Currency::Gems,
        .Reward = settings.Reward.Gems,
        .RewardMultiplier = settings.GemsRewardMultiplier,
        .StarsReward = settings.Reward.Stars,
        .QualityStars = settings.QualityStars,
        .LevelSize = settings.LevelSize,
        .AllowToShowRateApp = GameSaveData::Instance()->LevelNumber >= game.ShowRateAppAfterLevel,
        .GiftViewType = GiftViewType::GiftBox,
        .GiftType = gift.GiftType,
        .GiftProgress = gift.Progress,
        .GiftProgressDiff = gift.ProgressDiff,
        .GiftForRewardedVideo = game.IsGiftRequiresRewardedVideo,
        .RoomPhoto = settings.RoomPhoto};
    ResultScreen::Show({
        .Parameters = input,
        .Owner = this,
        .Closed =
            [this, settings, gift = gift.GiftType](const ResultScreenOutput& output) {
                if (output.IsGiftUnlocked) GameSaveData::Instance()->SetGiftUnlocked(gift);
                GoOn(settings);
            },
        .Failed =
            [this, settings] {
                ShowCurrencies();
                GoOn(settings);
            },
    });
}

void GameManager::GoOn(const ResultSettings& settings) {
    Progression::MakeGiftProgressionStep();
    if (settings.StartAgain) {
        // The level's name is still needed to load it once more.
        ShowGiftsScreen(settings.IsVip, nullptr, [this] { ReloadLevel(true, Progression::MoveToNextLevel); });
        return;
    }
    Progression::MoveToNextLevel();
    if (settings.IsGiftAvailable)
        ShowGiftsScreen(settings.IsVip, settings.ConcreteReward, [this] { LoadLocation(true); });
    else
        LoadLocation(true);
}

void GameManager::ShowGiftsScreen(bool isVip, std::shared_ptr<const events::SpecialEventReward> reward,
                                  std::function<void()> callback) {
    // An event reward is granted even when the gift screen fails to open.
    if (reward)
        callback = [this, reward, next = std::move(callback)] {
            SpecialEventsController().GrantRewardIfOwed(*reward);
            if (next) next();
        };
    if (reward || GiftsScreen::IsAvailable())
        GiftsScreen::Show(
            {.Parameters = {.FreeItemsCount = CountFreeGiftBoxes(isVip), .ConcreteReward = std::move(reward)},
             .Closed = callback,
             .Failed = callback});
    else if (callback)
        callback();
}

void GameManager::ShowOwedEventRewards(std::function<void()> callback) {
    if (auto reward = SpecialEventsController().NextOwedReward())
        ShowGiftsScreen(false, std::move(reward), [this, callback] { ShowOwedEventRewards(callback); });
    else if (callback)
        callback();
}

}  // namespace game
