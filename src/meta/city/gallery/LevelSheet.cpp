/*
 * Fills the sheet from the level's settings and the player's save.
 */
#include "meta/city/gallery/LevelSheet.h"

#include "engine/data/Types.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"

namespace city {

void LevelSheet::Initialize(const game::LevelSettings& level) {
    _photo->ShowLoading();
    _roomName->SetKey(level.Name, true);
    _starsRoot->SetActive(game::GameSettings::Instance().EnableQualityStars);
    int stars = game::GameSaveData::Instance()->GetLevelStars(level.Id);
    // With 2 stars and three icons the tests are 2 > 0, 1 > 0 and 0 > 0, so two light up.
    for (const auto& star : _starsFill) star->SetActive(stars-- > 0);
}

REGISTER_TYPE(LevelSheet)

}  // namespace city
