/*
 * Registers an earlier name for one field of the home settings and an explicit name for another.
 */
#include "meta/home/HomeSettings.h"

#include "engine/data/Fields.h"

namespace home {

void HomeSettings::FieldRules(engine::FieldTable& fields) { fields["_mainMapZones"].Former("_mapZonesProgression"); }
void HomeGeneralSettings::FieldRules(engine::FieldTable& fields) {
    fields["_vfxHoldDuration"].Named("vfxHoldDuration");
}

}  // namespace home
