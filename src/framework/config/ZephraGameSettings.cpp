/*
 * Gives access to the shared settings record, as a reference or as a pointer that may be null, and
 * restricts the development switches to the asset.
 */
#include "framework/config/ZephraGameSettings.h"

#include "engine/assets/Resources.h"
#include "engine/data/Types.h"

namespace framework {

REGISTER_TYPE(ZephraGameSettings)

ZephraGameSettings& ZephraGameSettings::Instance() { return engine::Settings<ZephraGameSettings>(); }
ZephraGameSettings* ZephraGameSettings::NullableInstance() { return engine::TrySettings<ZephraGameSettings>(); }

void ZephraGameSettings::FieldRules(engine::FieldTable& fields) { fields["_developmentBuildSettings"].AssetOnly(); }

}  // namespace framework
