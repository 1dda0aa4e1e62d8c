#pragma once

#include <functional>
#include <string>

/// The card that a desktop window shows where a phone would show an advert or the store's payment sheet. Its texts
/// stand in the templates of `desktop/`. It reads the pointer by itself because the game has switched its input off
/// meanwhile.
namespace engine::PhoneCard {

struct Question {
    std::string Card;        ///< a template of `desktop/`
    std::string Subject;     ///< a placement or a product; the card shows the line whose name it begins with
    std::string Price = {};  ///< empty for adverts
};

/// Calls `answer` once, in a later frame, with whether the player accepted. Without a window, or without the template,
/// no card is shown and the answer is true.
void Ask(Question question, std::function<void(bool accepted)> answer);

/// Shows the cards without a window, too: for tests of the card itself.
void ShowOffScreen();

}  // namespace engine::PhoneCard
