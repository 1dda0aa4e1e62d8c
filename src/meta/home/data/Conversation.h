#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

namespace home {

enum class MessageSource {
    None,  ///< a line that nobody says
    Player,
    Customer,
    Partner
};
ENUM_NAMES(MessageSource, None, Player, Customer, Partner)

struct Message {
    MessageSource Source = MessageSource::None;
    std::string Text;  ///< the key of a localized text

    SETTINGS(Message, Source, Text)
};

/// What characters say to each other, line by line.
struct Conversation {
    std::string Id;
    std::vector<Message> Messages;

    SETTINGS(Conversation, Id, Messages)
};

/// The first conversation with that id, or null.
inline const Conversation* GetConversation(const std::vector<Conversation>& conversations, std::string_view id) {
    const auto found = std::ranges::find(conversations, id, &Conversation::Id);
    return found == conversations.end() ? nullptr : &*found;
}

}  // namespace home
