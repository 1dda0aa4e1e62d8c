/*
 * Each time it is enabled, activates the object of one icon and deactivates the other's, so a
 * changed setting shows the next time the button is enabled.
 */
#include "game/economy/ads/RewardedVideoIconSelector.h"

#include "engine/data/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "game/core/data/GameSettings.h"

namespace game {

REGISTER_TYPE(RewardedVideoIconSelector)

void RewardedVideoIconSelector::OnEnable() {
    const bool showsWatchAd = GameSettings::Instance().ShowWatchAdIcon;
    if (_watchAdImage) _watchAdImage->Owner().SetActive(showsWatchAd);
    if (_normalImage) _normalImage->Owner().SetActive(!showsWatchAd);
}

}  // namespace game
