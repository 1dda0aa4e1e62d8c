#include "meta/home/HomeUtils.h"

#include "game/core/GameSaveData.h"
#include "game/core/GameSettings.h"
#include "meta/home/HomeData.h"

namespace home {

std::shared_ptr<HomeSettings> HomeUtils::GetCurrentHomeSettings() {
    const auto& homes = game::GameSettings::Instance().HomeSettings;
    return homes.empty() ? nullptr : homes.back();
}

std::shared_ptr<HomeData> HomeUtils::GetCurrentHomeData() {
    const std::shared_ptr<HomeSettings> home = GetCurrentHomeSettings();
    game::GameSaveData* save = game::GameSaveData::Instance();
    return home && save ? save->GetHomeData(home->Id) : nullptr;
}

std::string HomeUtils::GetCurrentHomeActiveZoneId() {
    const std::shared_ptr<HomeData> data = GetCurrentHomeData();
    if (!data) return {};
    for (const MapZoneSettings& zone : GetCurrentHomeSettings()->MainMapZones)
        if (const MapZoneData* opened = data->GetZoneData(zone.ZoneId); !opened || !opened->IsActive)
            return zone.ZoneId;
    return {};
}

}  // namespace home
