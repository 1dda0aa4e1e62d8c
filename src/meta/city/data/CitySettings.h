#pragma once

#include "engine/data/FieldMacros.h"
#include "meta/home/data/Conversation.h"

#include <algorithm>
#include <vector>

namespace city {

struct CitySettings {
    home::Conversation IntroConversation;
    std::vector<int> PinsCount;  ///< main orders at once, by level; the last entry serves all later levels

    /// 0 when the list is empty.
    int GetPinsCount(int levelIndex) const {
        if (PinsCount.empty()) return 0;
        return PinsCount[static_cast<std::size_t>(std::clamp(levelIndex, 0, static_cast<int>(PinsCount.size()) - 1))];
    }

    SETTINGS(CitySettings, IntroConversation, PinsCount)
};

}  // namespace city
