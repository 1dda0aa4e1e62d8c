/*
 * Holds the settings that tie a date to a level: its kind and the conversation that follows.
 */
#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "meta/home/data/Conversation.h"

#include <memory>
#include <string>

namespace game {

enum class DatingType { SelectCandidate1, SelectCandidate2, SelectPartner, FinalDate };
ENUM_NAMES(DatingType, SelectCandidate1, SelectCandidate2, SelectPartner, FinalDate)

/// Makes a level a date.
struct DatingSettings {
    std::string Level;
    DatingType Type = DatingType::SelectCandidate1;
    std::string Option1;                               ///< unused
    std::string Option2;                               ///< unused
    std::shared_ptr<home::Conversation> Conversation;  ///< after the level; none: nobody talks

    // Sets rules for `Level`, `Type` and `Conversation`; a renamed key here changes which data is
    // read. `Option1` and `Option2` have none.
    static void FieldRules(engine::FieldTable& fields);
    FIELDS(DatingSettings, Level, Type, Option1, Option2, Conversation)
};

}  // namespace game
