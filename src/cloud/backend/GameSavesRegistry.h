#pragma once

#include "engine/core/Errors.h"
#include "engine/data/DataValue.h"
#include "engine/data/Records.h"
#include "engine/time/DateTime.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace cloud {

struct GameSaveHeader;

/// One complete save on the server.
struct GameSavesRegistryItem {
    std::string Id;
    engine::DateTime CreateTime;  ///< the server's, in UTC and whole seconds
    engine::DataValue Metadata;

    /// None when the metadata is missing or doesn't fit the record type.
    template <class T>
    std::optional<T> MetadataAs() const {
        if (!Metadata.Is<engine::DataValue::Object>()) return std::nullopt;
        try {
            T record;
            engine::LoadRecord(record, Metadata);
            return record;
        } catch (const engine::Error&) {
            return std::nullopt;
        }
    }
};

/// A player's saves, oldest first.
struct GameSavesRegistry : std::vector<GameSavesRegistryItem> {
    /// Saves of the same second keep the order of their headers.
    static GameSavesRegistry CreateFromHeaders(const std::vector<GameSaveHeader>& headers);
};

/// Gives the ids of the saves that a purge removes.
using PurgeSelector = std::function<std::vector<std::string>(const GameSavesRegistry&)>;

namespace NakamaServicePurgeSelectors {
/// Keeps the newest `countLimit` saves.
PurgeSelector CreateCountLimiter(std::size_t countLimit);
}  // namespace NakamaServicePurgeSelectors

}  // namespace cloud
