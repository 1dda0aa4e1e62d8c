#include "meta/home/data/HomeData.h"

#include "engine/data/Fields.h"

namespace home {

void MapObjectData::FieldRules(engine::FieldTable& fields) { fields["IsRepaired"].OmitWhenNone(); }
void MapObjectSkinData::FieldRules(engine::FieldTable& fields) { fields["IsAvailable"].OmitWhenNone(); }
void MapActionScriptData::FieldRules(engine::FieldTable& fields) {
    for (auto name : {"Stage", "Level", "IsComplete"}) fields[name].OmitWhenNone();
}

const MapZoneData* HomeData::GetZoneData(const std::string& id) const {
    const auto zone = _zonesData.find(id);
    return zone == _zonesData.end() ? nullptr : &zone->second;
}
const MapObjectData* HomeData::GetObjectData(const std::string& id) const {
    const auto object = _objectsData.find(id);
    return object == _objectsData.end() ? nullptr : &object->second;
}

}  // namespace home
