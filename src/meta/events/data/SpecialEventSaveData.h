#pragma once

#include "engine/core/DateTime.h"
#include "engine/data/FieldMacros.h"

#include <string>

namespace events {

struct SpecialEventLocationSaveData {
    engine::DateTime lastCompletedLevelDateTime;  ///< in UTC
    int completedLevelsCount = 0;

    FIELDS(SpecialEventLocationSaveData, lastCompletedLevelDateTime, completedLevelsCount)
};

/// The event that is running.
struct SpecialEventSaveData {
    std::string id;
    engine::DateTime activationDateTime;  ///< in UTC
    SpecialEventLocationSaveData locationSaveData;

    FIELDS(SpecialEventSaveData, id, activationDateTime, locationSaveData)
};

}  // namespace events
