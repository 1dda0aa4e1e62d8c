/*
 * Runs the intro as one routine: the player's character is created at one end of its path, stops
 * halfway to talk, leaves at the other end, and the overlay closes before the callback runs.
 */
#include "meta/city/overlays/IntroControl.h"

#include "engine/data/Types.h"
#include "game/core/data/GameSettings.h"
#include "meta/city/characters/CharactersLibrary.h"
#include "meta/home/conversations/ConversationsController.h"

namespace city {

using engine::Vector3;

void IntroControl::Initialize(engine::Canvas& canvas) {
    _conversationsController->Initialize(canvas, nullptr);
    CharacterOverlay::Initialize(canvas);
}

void IntroControl::Show(std::function<void()> callback) {
    Open();
    engine::StartRoutine(this, Play(std::move(callback)));
}

engine::Routine IntroControl::Play(std::function<void()> callback) {
    const Vector3 in = StandPoint(*_inPoint), out = StandPoint(*_outPoint);
    const engine::Ref player = &CreateCharacter(CharactersLibrary::Instance().Player(), in, Vector3::Right);
    co_yield engine::Seconds{1};
    // The stop is the midpoint of both ends: with x at -600 and 600 it is 0. StandPoint has
    // already shifted both, so the midpoint is not shifted again.
    co_yield WalkIn(*player, (in + out) / 2, CustomerState::Order);
    co_yield _conversationsController->ShowConversation(game::GameSettings::Instance().CitySettings.IntroConversation,
                                                        nullptr);
    co_yield WalkOut(*player, out);
    Dismiss();
    if (callback) callback();
}

REGISTER_TYPE(IntroControl)

}  // namespace city
