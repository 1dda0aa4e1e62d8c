#pragma once

#include "game/core/data/GameSettings.h"
#include "meta/home/HomeUtils.h"

#include <string>

namespace home {

/// A save, as JSON, of a player who is past her tutorials and has done all main steps of the shipped home before the
/// one with that object or script id; an empty id stands for the finished home. Needs a running engine.
inline std::string SaveBefore(const std::string& stepId) {
    std::string zones, objects, skins, scripts, partner;
    const auto add = [](std::string& entries, const std::string& key, const std::string& value) {
        const std::string quoted = '"' + key + '"';
        if (entries.find(quoted) == std::string::npos) entries += (entries.empty() ? "" : ",") + quoted + ":" + value;
    };
    for (const ProgressionStep& step : HomeUtils::GetCurrentHomeSettings()->Progression) {
        const std::string& id = step.ObjectId;
        if (!id.empty()) add(zones, id.substr(0, id.find('/')), R"({"IsActive": true, "StoryProgressionValue": 1})");
        if (!stepId.empty() && (id == stepId || step.ActionId == stepId)) break;
        if (step.ActionId == "H02_PartnerArrival") partner = "leo";
        if (id.empty()) {
            add(scripts, step.ActionId, R"({"IsComplete": true})");
        } else if (step.ActionId == "RepairObjectAction") {
            add(objects, id, R"({"IsUnlocked": true, "IsRepaired": true})");
        } else {
            add(objects, id, R"({"IsUnlocked": true, "SelectedSkinId": ")" + id + R"(/1"})");
            add(skins, id + "/1", R"({"IsPurchased": true})");
        }
    }
    return R"({"PartnerID": ")" + partner + R"(", "_currencies": [5000, 100, 0, 0],
        "_tutorials": {"EarnStars": false, "HomeTapToPin": false, "HomeTapToCharacterPin": false},
        "_homeData": [{"_id": "home-02", "_zonesData": {)" +
           zones + R"(}, "_objectsData": {)" + objects + R"(}, "_objectSkinsData": {)" + skins +
           R"(}, "_actionScriptsData": {)" + scripts + "}}]}";
}

}  // namespace home
