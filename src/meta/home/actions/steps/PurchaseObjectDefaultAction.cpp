/*
 * Runs a shop visit in three parts, of which the first and the last can be overridden: focus on
 * the object, show the skin choice, then celebrate and decide completion. Both later parts depend
 * on the purchase flags that the base class keeps.
 */
#include "meta/home/actions/steps/PurchaseObjectDefaultAction.h"

#include "game/core/data/GameSaveData.h"
#include "meta/city/characters/CustomerController.h"
#include "meta/home/characters/MapCharactersController.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/objects/SkinnedMapObject.h"
#include "meta/home/screen/StarsTutorialScreen.h"

#include <memory>

namespace home {

using engine::Routine;

const MapPoint* PurchaseObjectDefaultAction::PlayerPoint() const { return MapObject().CustomerPoint(); }
const MapPoint* PurchaseObjectDefaultAction::PlayerPoint2() const { return MapObject().CustomerPoint2(); }

Routine PurchaseObjectDefaultAction::Run() {
    co_yield PreShopActions();
    co_yield ShowObjectSkinModifier();
    co_yield PostShopActions();
}

Routine PurchaseObjectDefaultAction::PreShopActions() {
    FocusOn(MapObject());
    return {};
}

Routine PurchaseObjectDefaultAction::PostShopActions() {
    if (MadeFirstPurchase()) co_yield CelebrateFirstPurchase();
    // The saved flag means that the tutorial is still due; it is cleared only after the screen is
    // over.
    if (game::GameSaveData::Instance()->Tutorials().EarnStars) co_yield ShowStarsTutorial();
    // A visit without a purchase leaves the step incomplete.
    SetComplete(MadePurchase());
}

Routine PurchaseObjectDefaultAction::CelebrateFirstPurchase() {
    if (const int reward = MapObject().ExperiencePointsReward(); reward > 0)
        co_yield IncreaseExperiencePoints(reward, MapObject().FxPosition());
    if (HasConversation(AfterPurchaseConversationId)) {
        co_yield WalkCharactersToObject(PlayerPoint(), PlayerPoint2());
        Map().SnapTo(Player(), true);
        PlayCharactersReaction();
        co_yield ShowConversation(AfterPurchaseConversationId);
    }
    Characters().SetNextIdleAnimationObject(MapObject());
}

Routine PurchaseObjectDefaultAction::ShowStarsTutorial() {
    // The flag is shared because the callbacks may outlive this routine. Both set it, so a screen
    // that fails to open ends the wait just as a closed one does.
    const auto isOver = std::make_shared<bool>(false);
    const auto end = [isOver] { *isOver = true; };
    StarsTutorialScreen::Show({.Closed = end, .Failed = end});
    while (!*isOver) co_yield engine::NextFrame{};
    game::GameSaveData::Instance()->Tutorials().EarnStars = false;
}

}  // namespace home
