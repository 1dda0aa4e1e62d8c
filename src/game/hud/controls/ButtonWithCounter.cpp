/*
 * Writes a changed number into the text and switches the badge, which is the text's parent object,
 * on for everything but 0.
 */
#include "game/hud/controls/ButtonWithCounter.h"

#include "engine/data/Types.h"

#include <string>
#include <utility>

namespace game {

void ButtonWithCounter::SetCounter(int value) {
    if (std::exchange(_value, value) == value) return;
    _counter->SetValue(std::to_string(value));
    _counter->Owner().Parent()->SetActive(value != 0);
}

REGISTER_TYPE(ButtonWithCounter)

}  // namespace game
