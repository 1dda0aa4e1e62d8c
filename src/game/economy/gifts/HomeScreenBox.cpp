/*
 * Limits the box to collected items and hands them out on taps. InitBox switches off the rest
 * before the base class sets up the box, and OnClick opens a closed box and continues to the first
 * item in the same tap.
 */
#include "game/economy/gifts/HomeScreenBox.h"

#include "engine/animation/AnimationClip.h"
#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffWrapper.h"

namespace game {

// An item without a Guid counts as uncollected. Stuff and StuffWrapper are separate types, so each
// needs its own pass.
template <class Item>
static void DeactivateUncollected(const engine::Transform& content) {
    for (const Item* item : content.Owner().AllBelow<Item>())
        if (!item->Guid() || !GameSaveData::Instance()->CollectedStuff().contains(*item->Guid()))
            item->Owner().SetActive(false);
}

void HomeScreenBox::InitBox() {
    DeactivateUncollected<game::Stuff>(*contentContainer);
    DeactivateUncollected<StuffWrapper>(*contentContainer);
    HomeBox::InitBox();
}

void HomeScreenBox::OnClick(engine::Vector2) {
    if (IsLocked()) return;
    InvokeOnClick();
    BoxBounce();
    if (!IsOpened) {
        OpenBox();
        InvokeOnOpened();
    }
    FeedbacksLibrary::Instance().BoxClick.Play();
    ShowNextStuff();
}

void HomeScreenBox::PlayOpenBoxFeedback() { FeedbacksLibrary::Instance().BoxOpen.Play(); }

REGISTER_TYPE(HomeScreenBox)

}  // namespace game
