/*
 * Turns the platform's sign-in reply, which may come at once, late or never, into an answer in a
 * later frame.
 */
#include "engine/services/SignIn.h"

#include "engine/core/Callback.h"
#include "engine/core/Task.h"
#include "engine/core/Time.h"

namespace engine {

static Task<> WaitForPlatform(std::shared_ptr<std::optional<SignInStatus>> reply, SignIn::Answer answer) {
    constexpr float longestWait = 30;
    const auto asked = Time::Frame();
    const float end = Time::UnscaledNow() + longestWait;
    while (asked == Time::Frame() || (!*reply && Time::UnscaledNow() < end)) co_await Yield();
    Guarded("the answer of the sign-in", [&] { answer(reply->value_or(SignInStatus::InternalError)); });
}

void SignIn::Authenticate(Answer answer) {
    // Shared with the platform's callback, because a reply after the 30 seconds still writes here
    // when the waiting has ended.
    auto reply = std::make_shared<std::optional<SignInStatus>>();
    AskPlatform([reply](SignInStatus status) { *reply = status; });
    (void)WaitForPlatform(reply, std::move(answer));
}

}  // namespace engine
