/*
 * Picks planned gift items from the settings and computes cell positions for a ring-shaped reel.
 * It keeps no state; the collected items, zone and scroll offset come from the caller.
 */
#include "game/economy/gifts/GiftRules.h"

#include "engine/maths/Numbers.h"
#include "game/core/data/GameSettings.h"

namespace game {

using engine::Guid;

static std::optional<Guid> NextOf(const std::vector<ZoneStuff>& list, const std::set<Guid>& collected, int zoneIndex) {
    // The current zone comes first, then earlier ones: index 2 searches 2, 1, 0. Within a zone the
    // list order decides, and a negative index finds nothing.
    for (int zone = zoneIndex; zone >= 0; --zone)
        for (const ZoneStuff& entry : list)
            if (Guid guid; entry.zoneIdx == zone && Guid::TryParse(entry.guid, guid) && !collected.contains(guid))
                return guid;
    return std::nullopt;
}

std::optional<Guid> GiftRules::NextPredefinedItem(const GameSettings& settings, const std::set<Guid>& collected,
                                                  int zoneIndex, bool usePremiumItems) {
    // When the premium list has nothing left, a premium box falls through to the normal one.
    if (usePremiumItems)
        if (const auto premium = NextOf(settings.PredefinedZonePremiumStuff, collected, zoneIndex)) return premium;
    return NextOf(settings.PredefinedZoneStuff, collected, zoneIndex);
}

std::set<Guid> GiftRules::AllPredefinedItems(const GameSettings& settings) {
    std::set<Guid> all;
    for (const auto* list : {&settings.PredefinedZonePremiumStuff, &settings.PredefinedZoneStuff})
        for (const ZoneStuff& entry : *list)
            if (Guid guid; Guid::TryParse(entry.guid, guid)) all.insert(guid);
    return all;
}

GiftRules::ReelLayout GiftRules::LayOutReel(int count, float pitch, float offset) {
    // An empty ring has no cells, and the modulo below would divide by zero.
    if (count <= 0) return {};
    const int passed = engine::ToInt(offset / pitch);
    const float currentX = static_cast<float>(passed) * pitch - offset;
    // The double modulo keeps the index in range for negative offsets: -1 of 5 becomes 4.
    ReelLayout layout{.CurrentIndex = (passed % count + count) % count};
    for (int index = 0; index < count; ++index) {
        const int ahead = (index - layout.CurrentIndex + count) % count;
        // Cells in the far half wrap to the left side. With 5 cells, pitch 100 and offset 230,
        // cell 2 is current at -30, cells 3 and 4 stand at 70 and 170, and cells 0 and 1 at -230
        // and -130.
        const int cells = ahead < (count + 1) / 2 ? ahead : ahead - count;
        layout.Positions.push_back(currentX + static_cast<float>(cells) * pitch);
    }
    return layout;
}

}  // namespace game
