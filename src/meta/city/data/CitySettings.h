#pragma once

#include "engine/data/FieldMacros.h"
#include "meta/home/data/Conversation.h"

#include <vector>

namespace city {

struct CitySettings {
    home::Conversation IntroConversation;
    std::vector<int> PinsCount;  ///< orders at once, by level; the last one stays

    SETTINGS(CitySettings, IntroConversation, PinsCount)
};

}  // namespace city
