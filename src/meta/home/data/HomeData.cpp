/*
 * Looks up and summarises the saved records of a home, which sit in separate maps keyed by id. A
 * plain look-up leaves the maps alone, while asking for creation inserts a default record that
 * then belongs to the save. Returned pointers lead into the maps and stay valid while other
 * entries come and go, until their own entry is erased.
 */
#include "meta/home/data/HomeData.h"

#include "engine/data/Fields.h"

#include <algorithm>

namespace home {

// Unset is a state of its own: CheckCompleted then goes by the selected skin, whereas a stored
// false means not completed.
void MapObjectData::FieldRules(engine::FieldTable& fields) { fields["IsRepaired"].OmitWhenNone(); }
void MapObjectSkinData::FieldRules(engine::FieldTable& fields) { fields["IsAvailable"].OmitWhenNone(); }
void MapActionScriptData::FieldRules(engine::FieldTable& fields) {
    for (auto name : {"Stage", "Level", "IsComplete"}) fields[name].OmitWhenNone();
}

// Serves const and mutable maps alike; the constness of the map carries over to the returned
// pointer.
template <class Records>
static auto* Find(Records& records, const std::string& id) {
    const auto found = records.find(id);
    return found == records.end() ? nullptr : &found->second;
}

MapZoneData* HomeData::GetZoneData(const std::string& id, bool createIfNotExists) {
    return createIfNotExists ? &_zonesData[id] : Find(_zonesData, id);
}
MapObjectData* HomeData::GetObjectData(const std::string& id, bool createIfNotExists) {
    return createIfNotExists ? &_objectsData[id] : Find(_objectsData, id);
}
MapObjectSkinData* HomeData::GetObjectSkinData(const std::string& id, bool createIfNotExists) {
    return createIfNotExists ? &_objectSkinsData[id] : Find(_objectSkinsData, id);
}
MapActionScriptData* HomeData::GetActionScriptData(const std::string& dataKey, bool createIfNotExists) {
    return createIfNotExists ? &_actionScriptsData[dataKey] : Find(_actionScriptsData, dataKey);
}
const MapZoneData* HomeData::GetZoneData(const std::string& id) const { return Find(_zonesData, id); }
const MapObjectData* HomeData::GetObjectData(const std::string& id) const { return Find(_objectsData, id); }
const MapActionScriptData* HomeData::GetActionScriptData(const std::string& dataKey) const {
    return Find(_actionScriptsData, dataKey);
}

bool HomeData::IsActionScriptComplete(const std::string& dataKey) const {
    const MapActionScriptData* script = GetActionScriptData(dataKey);
    // A script without a record and one whose flag is unset both count as not complete.
    return script && script->IsComplete.value_or(false);
}

int HomeData::GetPurchasedObjectsTotalCount() const {
    // Records can exist for objects that have no skin yet, so the size of the map would be too
    // high.
    return static_cast<int>(
        std::ranges::count_if(_objectsData, [](const auto& entry) { return !entry.second.SelectedSkinId.empty(); }));
}

bool HomeData::HasPurchasedSkins() const {
    return std::ranges::any_of(_objectSkinsData, [](const auto& entry) { return entry.second.IsPurchased; });
}

void HomeData::Clear() {
    ProgressionStepIndex = 0;
    ExperiencePoints = 0;
    // Clearing the maps invalidates pointers from the getters. A DataRef stays usable, since it
    // looks up its id at each access.
    _zonesData.clear();
    _objectsData.clear();
    _objectSkinsData.clear();
    _actionScriptsData.clear();
    _highlightedSpecialEventSkins.clear();
}

}  // namespace home
