#pragma once

#include <functional>
#include <string>

/// The card that a desktop window shows where a phone would show an advert or the store's payment sheet. It is the
/// template "desktop/PhoneCard", and reads the pointer by itself because the game has switched its input off meanwhile.
namespace engine::PhoneCard {

struct Question {
    std::string Title;
    std::string Subject;
    std::string Note;
    std::string Accept;
    std::string Decline;
};

/// Calls `answer` once, in a later frame, with whether the player accepted. Without a window, or without the template,
/// no card is shown and the answer is true.
void Ask(Question question, std::function<void(bool accepted)> answer);

/// Shows the cards without a window, too: for tests of the card itself.
void ShowOffScreen();

}  // namespace engine::PhoneCard
