/*
 * Runs a callback from a coroutine that nobody awaits, after the caller's frame has passed.
 */
#include "engine/services/desktop/Answers.h"

#include "engine/Engine.h"
#include "engine/core/Callback.h"
#include "engine/tasks/Task.h"
#include "engine/time/Time.h"

namespace engine {

namespace {

Task<> Think(std::function<void()> answer) {
    // Goes on yielding until the frame number differs from the one at the call.
    for (auto asked = Time::Frame(); asked == Time::Frame();) co_await Yield();
    if (Engine::Options().Display == Display::Window) co_await Delay(500);
    Guarded("an answer of the phone", answer);
}

}  // namespace

void AnswerLater(std::function<void()> answer) {
    if (answer) (void)Think(std::move(answer));
}

}  // namespace engine
