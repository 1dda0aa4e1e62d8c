/*
 * Holds the steps that the shop panels have in common: scale tweens, touch blocking, payment, and
 * access to the back button and the tutorials. It keeps no state of its own. The HUD, the input
 * service and the game manager may be absent, and the step that needs them is then skipped.
 */
#include "meta/home/shop/ShopCommon.h"

#include "engine/input/EventSystem.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/tutorials/TutorialController.h"
#include "ui/services/UserInputService.h"

namespace home {

namespace Tweens = engine::Tweens;

engine::Tween ShopCommon::PopIn(const engine::Component& target, float delay) {
    // PopIn and PopOut share the target as id, so the newer one replaces the older instead of both
    // driving the scale.
    Tweens::Kill(target);
    target.GetTransform().SetLocalScale({});
    return Tweens::Scale(target.GetTransform(), 1, 0.2f)
        .SetDelay(delay)
        .SetEase(engine::Ease::OutBack)
        .SetUnscaled()
        .SetId(target);
}

// Starts from the current scale, so it can take over from an unfinished PopIn without a jump.
engine::Tween ShopCommon::PopOut(const engine::Component& target, float delay) {
    Tweens::Kill(target);
    return Tweens::Scale(target.GetTransform(), 0, 0.1f)
        .SetDelay(delay)
        .SetEase(engine::Ease::InQuad)
        .SetUnscaled()
        .SetId(target);
}

void ShopCommon::IgnoreTouchesWhileOpening(const engine::Component& panel) {
    constexpr float openingSeconds = 0.35f, firstLookSeconds = 1;
    if (auto* screen = panel.Owner().InParents<engine::CanvasRaycaster>()) screen->IgnoreTouchesFor(openingSeconds);
    if (auto* outside = panel.Owner().Below<engine::CanvasRaycaster>()) outside->IgnoreTouchesFor(firstLookSeconds);
}

bool ShopCommon::TryPay(int gems) {
    using game::Currency;
    game::GameSaveData& save = *game::GameSaveData::Instance();
    if (save.Get(Currency::Gems) < gems) return false;
    // With 50 gems and a price of 30, `left` is 20. A balance equal to the price is enough.
    const int left = save.Change(Currency::Gems, -gems, "home");
    if (auto* hud = game::GameHudManager::Instance())
        hud->SetCurrency(Currency::Gems, left, game::GameHudManager::CurrencyFxDuration);
    return true;
}

void ShopCommon::SetHandlesBackButton(ui::IBackButtonHandler& handler, bool handles) {
    ui::IUserInputService* input = ui::UserInputService::Instance();
    if (!input) return;
    if (handles)
        input->AddBackButtonHandler(handler);
    else
        input->RemoveBackButtonHandler(handler);
}

void ShopCommon::HideTutorials() {
    if (auto* manager = game::GameManager::Instance()) manager->TutorialController().HideAll();
}

}  // namespace home
