#include "meta/home/HomeUtils.h"

#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/hud/GameHudManager.h"
#include "meta/home/data/HomeData.h"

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

static void Refund(game::Currency currency, int amount) {
    game::GameSaveData& save = *game::GameSaveData::Instance();
    save.Change(currency, amount, "home1_migration");
    if (auto* hud = game::GameHudManager::Instance()) hud->SetCurrency(currency, save.Get(currency), 1.5f);
}

void HomeUtils::MigrateHome1ProgressToHome2IfNeeded() {
    game::GameSaveData& save = *game::GameSaveData::Instance();
    const auto& homes = game::GameSettings::Instance().HomeSettings;
    const std::shared_ptr<HomeData> first = save.GetHomeData("home-01");
    if (save.Home1WasMigratedToHome2 || !first || save.GetHomeData("home-02") || homes.size() < 2) return;
    int stars = 0;
    int gems = 0;
    const HomeSettings& settings = *homes.front();
    for (int i = 0; i < static_cast<int>(settings.Progression.size()); ++i) {
        const std::string& id = settings.Progression[static_cast<std::size_t>(i)].ObjectId;
        const MapObjectData* object = id.empty() ? nullptr : first->GetObjectData(id);
        if (!object) continue;
        if (object->IsUnlocked) stars += settings.GetPinUnlockPrice(i);
        if (object->SelectedSkinId.empty()) continue;
        // The looks of an object are numbered, and the later ones were dearer.
        const char look = object->SelectedSkinId.back();
        gems += settings.GetMapObjectPrices(i)[look == '2' ? 1 : look == '3' ? 2 : 0];
    }
    Refund(game::Currency::Stars, stars);
    Refund(game::Currency::Gems, gems);
    save.Home1WasMigratedToHome2 = true;
    save.Tutorials().ShowNewHomePopup = true;
}

}  // namespace home
