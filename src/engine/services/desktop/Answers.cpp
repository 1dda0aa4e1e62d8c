#include "engine/services/desktop/Answers.h"

#include "engine/Engine.h"
#include "engine/core/Callback.h"
#include "engine/core/StaticState.h"
#include "engine/core/Task.h"
#include "engine/core/Time.h"

#include <optional>

namespace engine {

namespace {

StaticState<std::optional<int>> answerTime;

int AnswerTime() { return answerTime->value_or(Engine::Options().Display == Display::Window ? 500 : 0); }

Task<> Think(std::function<void()> answer) {
    for (auto asked = Time::Frame(); asked == Time::Frame();) co_await Yield();
    if (AnswerTime() > 0) co_await Delay(AnswerTime());
    Guarded("an answer of the phone", answer);
}

}  // namespace

void SetAnswerTime(int milliseconds) { *answerTime = milliseconds; }

void AnswerLater(std::function<void()> answer) {
    if (answer) (void)Think(std::move(answer));
}

}  // namespace engine
