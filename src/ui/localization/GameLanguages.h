#pragma once

#include "engine/text/Culture.h"

#include <span>
#include <string>

namespace ui {

/// A language that the game can be played in, if the publisher switches it on.
struct GameLanguage {
    const engine::Culture& Culture;
    std::string PublisherName;
};

/// All languages. English, which has every text, comes first.
std::span<const GameLanguage> GameLanguages();
inline const engine::Culture& English() { return GameLanguages().front().Culture; }

}  // namespace ui
