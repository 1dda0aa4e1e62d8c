/*
 * Gives three fields of `DatingSettings` their names in the data, and omits an absent
 * conversation.
 */
#include "game/level/stages/data/DatingSettings.h"

#include "engine/data/Fields.h"

namespace game {

void DatingSettings::FieldRules(engine::FieldTable& fields) {
    fields["Level"].Named("level");
    fields["Type"].Named("datingType");
    fields["Conversation"].Named("_conversation").OmitWhenNone();
}

}  // namespace game
