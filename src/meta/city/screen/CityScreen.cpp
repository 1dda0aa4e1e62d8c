/*
 * Leads from the city to a level: a button picks the level, SetCurrentLevel records it in the save
 * and the game manager, and Play closes the screen behind a shadow before the switch. The play
 * button takes the next main level, and the VIP button takes the order found when the screen
 * loaded.
 */
#include "meta/city/screen/CityScreen.h"

#include "engine/data/Types.h"
#include "engine/ui/Button.h"
#include "framework/extensions/Chance.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/core/flow/GameManager.h"
#include "game/core/flow/Progression.h"
#include "game/level/stages/data/LevelData.h"
#include "ui/screens/HudManager.h"

namespace city {

void LocationSelector::LoadLocation(const std::string& screenName, std::function<void(CityScreen&)> shown,
                                    std::function<void()> failed) {
    CityScreen::Show({.Shown = std::move(shown), .Failed = std::move(failed), .SceneName = screenName});
}

void CityScreen::SetCurrentLevel(const std::shared_ptr<game::LevelSettings>& level, bool replay) {
    game::GameSaveData& save = *game::GameSaveData::Instance();
    const game::GameSettings& settings = game::GameSettings::Instance();
    // A replay needs a level, because its id is read here; a null level is accepted only without
    // replay. Old progress is cleared before the new level is set.
    if (replay) {
        save.CurrentLevel()->Clear();
        save.ClearSpecialEventData(level->Id);
    } else if (level && settings.EnableQualityStars && save.ReusedLevels().contains(level->Id)) {
        save.SaveLevelStars(level->Id, 0);
    }
    game::GameManager::Instance()->SetCurrentLevel(level);
    save.LevelReplay = replay;
    save.LevelAdditionalReward = replay ? settings.LevelReplayAdditionalReward : game::LevelReward{};
}

void CityScreen::OnLoaded() {
    UIScreen::OnLoaded();
    if (auto* sounds = framework::SoundBriselger::Instance())
        sounds->PlayMusic(game::FeedbacksLibrary::Instance().CityMusic.Get());
    _playButton->Clicked.Add(this, &CityScreen::OnPlay);
    if (!_vipButton) return;
    const std::shared_ptr<game::LevelSettings> order = game::Progression::GetVipLevel();
    _vipButton->Owner().SetActive(order != nullptr);
    // The handler reads the order without a check, relying on the button being active only when
    // there is one.
    _vipButton->Clicked.Add(this, [this, order] {
        game::GameSaveData& save = *game::GameSaveData::Instance();
        // This has to precede Play, which consults the save's reused levels through
        // SetCurrentLevel.
        if (save.IsCompletedLevel(order->Id)) save.ReuseLevel(order->Id);
        Play(order, false);
    });
}

void CityScreen::OnPlay() {
    std::shared_ptr<game::LevelSettings> level = game::GameManager::Instance()->NextMainLevel();
    // With no main level left, a random one is replayed. If the settings list none at all, the
    // button does nothing.
    const bool replay = !level;
    if (replay) level = framework::RandomOrDefault(game::GameSettings::Instance().MainLevels);
    if (level) Play(level, replay);
}

void CityScreen::Play(const std::shared_ptr<game::LevelSettings>& level, bool replay) {
    // Both locks keep a second press from choosing another level while the shadow comes up.
    SetInteractable(false);
    if (_vipButton) _vipButton->SetInteractable(false);
    SetCurrentLevel(level, replay);
    // A save from the cloud may take the city away meanwhile.
    ui::HudManager::Instance()->ShowTransitShadow([city = engine::Ref(this)] {
        if (!city) return;
        // The switch is attached before Close, so it can't miss the closing, and the level loads
        // only after the city has gone.
        city->ScreenClosed.Add([] { game::GameManager::Instance()->SwitchToLevel(); });
        city->Close();
    });
}

REGISTER_TYPE(CityScreen)

}  // namespace city
