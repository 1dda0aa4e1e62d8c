/*
 * Plays a scripted scene as one routine: characters are created off stage, walk in, talk, walk
 * out, and the overlay closes. Each co_yield holds back the next step until the current one is
 * done. The script's optional parts are tested one by one, and without a partner id the player
 * goes through the scene alone.
 */
#include "meta/city/overlays/CharactersDialog.h"

#include "engine/data/Types.h"
#include "engine/ui/Canvas.h"
#include "meta/city/characters/CharactersLibrary.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/home/conversations/ConversationBindings.h"
#include "meta/home/conversations/ConversationsController.h"

namespace city {

using engine::Vector3;

void CharactersDialog::Initialize(engine::Canvas& canvas) {
    _conversationsController->Initialize(canvas, canvas.WorldCamera());
    CharacterOverlay::Initialize(canvas);
}

void CharactersDialog::Show(Script script) {
    Open();
    // The script is moved into the routine, which needs it until the end, long after Show has
    // returned.
    engine::StartRoutine(this, Play(std::move(script)));
}

engine::Routine CharactersDialog::Play(Script script) {
    const CharactersLibrary& library = CharactersLibrary::Instance();
    const Vector3 leftOut = StandPoint(*_leftOutPoint), rightOut = StandPoint(*_rightOutPoint);
    const engine::Ref player = &CreateCharacter(library.Player(), leftOut, Vector3::Right);
    engine::Ref<CustomerController> partner;
    if (!script.PartnerId.empty())
        partner = &CreateCharacter(library.GetPredefinedCustomer(script.PartnerId), rightOut, Vector3::Left);
    if (script.PreDelay > 0) co_yield engine::Seconds{script.PreDelay};

    // The partner's walk is not waited for. It takes as long as the player's, so waiting for the
    // player covers both.
    if (partner) WalkIn(*partner, StandPoint(*_rightInPoint), CustomerState::Order);
    co_yield WalkIn(*player, StandPoint(*_leftInPoint), CustomerState::Order);
    if (script.BeforeConversation) co_yield script.BeforeConversation();
    if (script.Conversation) {
        const auto bindings = std::make_shared<home::ConversationBindings>();
        bindings->DefaultOffset = {0, 1500, 0};
        // Ties each side's messages to a character's transform, so the characters must exist
        // before the conversation starts.
        bindings->BindMessageSource(home::MessageSource::Player, player->GetTransform());
        if (partner) bindings->BindMessageSource(home::MessageSource::Partner, partner->GetTransform());
        co_yield _conversationsController->ShowConversation(*script.Conversation, bindings);
    }
    if (script.AfterConversation) co_yield script.AfterConversation();

    if (partner) WalkOut(*partner, rightOut);
    co_yield WalkOut(*player, leftOut);
    Dismiss();
    // Called after Dismiss, as the last step.
    if (script.Closed) script.Closed();
}

REGISTER_TYPE(CharactersDialog)

}  // namespace city
