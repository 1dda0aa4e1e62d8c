/*
 * Fills in the level and the bar each time the object becomes active. `SetVisible` decides whether
 * that may happen, and `OnEnable` then reads the current home from the save; points gained while
 * it is shown appear at the next activation.
 */
#include "game/hud/controls/CityHomeProgressBar.h"

#include "engine/data/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/data/GameSaveData.h"
#include "meta/home/HomeUtils.h"
#include "meta/home/data/HomeData.h"
#include "meta/home/data/HomeSettings.h"

namespace game {

namespace HomeUtils = home::HomeUtils;

void CityHomeProgressBar::SetVisible(bool visible) {
    const GameSaveData* save = GameSaveData::Instance();
    // `OnEnable` uses the save and the settings without testing them, so these checks must come
    // before activation.
    Owner().SetActive(visible && save && save->IsHomeUnlocked() && HomeUtils::HasCurrentHomeSettings());
}

void CityHomeProgressBar::OnEnable() {
    const std::shared_ptr<home::HomeSettings> settings = HomeUtils::GetCurrentHomeSettings();
    const std::shared_ptr<home::HomeData> data = GameSaveData::Instance()->GetHomeData(settings->Id, true);
    const int level = settings->GetLevel(data->ExperiencePoints);
    const auto [low, high] = settings->GetExperiencePointsRange(level);
    const bool isFinished = data->ProgressionStepIndex >= std::ssize(settings->Progression);
    // With a level from 100 to 200 points, 150 points fill half the bar.
    const float progress = engine::InverseLerp(static_cast<float>(low), static_cast<float>(high),
                                               static_cast<float>(data->ExperiencePoints));
    _levelText->SetValue(std::to_string(level));
    // After the last progression step the bar is full, whatever the points say.
    _progressBarFillFront->SetFillAmount(isFinished ? 1 : progress);
}

REGISTER_TYPE(CityHomeProgressBar)

}  // namespace game
