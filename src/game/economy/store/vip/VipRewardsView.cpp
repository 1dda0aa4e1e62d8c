/*
 * Fills in the advantages from the game settings each time the list is enabled; gems and stars
 * show a factor, while energy only has its row switched.
 */
#include "game/economy/store/vip/VipRewardsView.h"

#include "engine/data/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Text.h"
#include "game/core/data/GameSettings.h"
#include "ui/localization/LocalizedTextModule.h"

namespace game {

REGISTER_TYPE(VipRewardsView)

static void ShowFactor(ui::LocalizedTextModule& text, int factor) {
    // A factor of 1 multiplies nothing, so its whole row goes; 2 shows "X2".
    text.Owner().Parent()->SetActive(factor >= 2);
    text.SetFormatter([factor](const engine::Culture&, const std::string& format) {
        return engine::Fill(format, {"<color=#fef500>X" + std::to_string(factor) + "</color>"});
    });
}

void VipRewardsView::OnEnable() {
    const GameSettings& settings = GameSettings::Instance();
    ShowFactor(*_gems, settings.VipGemsFactor);
    ShowFactor(*_stars, settings.VipStarsFactor);
    _energy->Owner().Parent()->SetActive(settings.IsEnergyAvailable);
}

}  // namespace game
