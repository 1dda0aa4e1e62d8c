/*
 * Decides what a tap on the box does. The first tap only opens it; later ones hand out an item,
 * unless an animation is running or the last item is still out, and hide the box once it is empty.
 * Items already owned go first and skip the popup.
 */
#include "game/economy/gifts/HomePremiumBox.h"

#include "engine/animation/AnimationClip.h"
#include "engine/data/Types.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/hud/GameHudManager.h"
#include "game/level/items/stuff/Stuff.h"

#include <algorithm>

namespace game {

void HomePremiumBox::OnClick(engine::Vector2) {
    if (!IsOpened) return OpenBox();
    BoxBounce();
    FeedbacksLibrary::Instance().BoxClick.Play();
    if (AnimationsIsPlaying() || LastShownStuff()) return;
    if (IsEmpty()) return HideBox();
    if (TryShowOwnedStuff()) return;
    if (!GameSettings::Instance().EnablePartnerGiftAds) return HandOutPremiumStuff();
    // The popup may answer after the box has gone, hence the checked reference.
    GameHudManager::Instance()->ShowPremiumBoxPopup(*this, [box = engine::Ref<HomePremiumBox>(this)](bool isPaid) {
        if (isPaid && box) box->HandOutPremiumStuff();
    });
}

// Items without a Guid can't be recognised as owned and are passed over.
bool HomePremiumBox::TryShowOwnedStuff() {
    const auto owned = std::ranges::find_if(_stuff, [](const auto& stuff) {
        return stuff->Guid() && GameSaveData::Instance()->HomePremiumStuff().contains(*stuff->Guid());
    });
    if (owned == _stuff.end()) return false;
    game::Stuff& stuff = **owned;
    _stuff.erase(owned);
    HandOut(stuff);
    return true;
}

void HomePremiumBox::HandOutPremiumStuff() {
    ShowNextStuff();
    const game::Stuff* stuff = LastShownStuff();
    // Saved so that TryShowOwnedStuff finds the item next time.
    if (stuff && stuff->Guid()) GameSaveData::Instance()->AddHomePremiumStuff(*stuff->Guid());
}

REGISTER_TYPE(HomePremiumBox)

}  // namespace game
