/*
 * Finds the label of a kind by searching the list from the front, so of two entries with the same
 * kind the first one counts.
 */
#include "game/level/stages/packing/PackBoxLabels.h"

#include "engine/assets/Resources.h"
#include "engine/data/Types.h"

#include <algorithm>

namespace game {

PackBoxLabels& PackBoxLabels::Instance() { return engine::Settings<PackBoxLabels>(); }

const PackBoxLabels::Label* PackBoxLabels::GetLabel(LabelID id) const {
    const auto found = std::ranges::find(KnownLabels, id, &Label::LabelID);
    return found == KnownLabels.end() ? nullptr : &*found;
}

REGISTER_TYPE(PackBoxLabels)

}  // namespace game
