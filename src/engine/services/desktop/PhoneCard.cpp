/*
 * Puts a question to the player on a card and passes on the choice. Ask loads the template;
 * without one, or with nothing to show it on, it accepts through AnswerLater. Otherwise Open fills
 * in a copy of the template, and WaitForChoice runs frame by frame until a choice is made and the
 * pointer released, then removes the card and calls back.
 */
#include "engine/services/desktop/PhoneCard.h"

#include "engine/Engine.h"
#include "engine/assets/Resources.h"
#include "engine/core/Callback.h"
#include "engine/core/StaticState.h"
#include "engine/input/InputActions.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/desktop/Answers.h"
#include "engine/tasks/Task.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/Text.h"
#include "engine/ui/layout/RectTransform.h"

#include <optional>
#include <utility>

namespace engine::PhoneCard {

namespace {

StaticState<bool> showsOffScreen;

SceneObject& Open(const SceneObject& design, const Question& question) {
    SceneObject& card = Clone(design);
    Scenes::Persist(card);
    // For the subject "coins_100" the line named "coins" is shown, and those that aren't a prefix
    // of it are hidden.
    for (const Transform* line : card.GetTransform().FindPath("Card/Subjects")->Children())
        line->Owner().SetActive(question.Subject.starts_with(line->Owner().Name()));
    card.GetTransform().FindPath("Card/Price")->Get<Text>()->SetValue(question.Price);
    return card;
}

/// True for the accept button, false for the decline button, empty elsewhere.
std::optional<bool> ChoiceAt(const SceneObject& card, Vector2 point) {
    for (const bool accept : {true, false}) {
        const Transform* button = card.GetTransform().FindPath(accept ? "Card/Accept" : "Card/Decline");
        if (ContainsScreenPoint(RectOf(*button), point, nullptr)) return accept;
    }
    return std::nullopt;
}

Task<> WaitForChoice(Ref<SceneObject> card, std::function<void(bool)> answer) {
    std::optional<bool> choice;
    InputAction mouse("PhoneCardMouse", "<Mouse>/leftButton");
    InputAction finger("PhoneCardFinger", "<Touchscreen>/touch0/press");
    for (InputAction* press : {&mouse, &finger})
        press->Performed.Add([&](InputAction& action) {
            // A press beside both buttons clears an earlier choice. The references stay valid
            // because the coroutine keeps these variables until it ends.
            if (card) choice = ChoiceAt(*card, action.Position());
        });
    InputAction back("PhoneCardBack", "<Keyboard>/escape");
    back.Performed.Add([&](InputAction&) { choice = false; });
    // The answer waits for the release, or the game would get the rest of the click.
    do {
        // In every frame: the game may switch all actions off meanwhile.
        for (InputAction* action : {&mouse, &finger, &back}) action->Enable();
        co_await Yield();
    } while (card && (!choice || mouse.IsPressed() || finger.IsPressed()));
    if (card) Destroy(card.Get());
    // If the card was destroyed from elsewhere before a choice, the question counts as declined,
    // so the caller still gets its answer.
    Guarded("an answer of the phone", [&] { answer(choice.value_or(false)); });
}

}  // namespace

void Ask(Question question, std::function<void(bool)> answer) {
    const bool isShown = Engine::Options().Display == Display::Window || *showsOffScreen;
    // The task isn't awaited: it owns the callback and runs on after Ask returns.
    if (const auto design = isShown ? Resources::Load<SceneObject>("desktop/" + question.Card) : nullptr)
        (void)WaitForChoice(&Open(*design, question), std::move(answer));
    else
        AnswerLater([answer = std::move(answer)] { answer(true); });
}

void ShowOffScreen() { *showsOffScreen = true; }

}  // namespace engine::PhoneCard
