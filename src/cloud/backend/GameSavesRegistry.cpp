/*
 * Turns save headers into a list ordered by server time, from whose old end the count limiter
 * picks the saves to purge.
 */
#include "cloud/backend/GameSavesRegistry.h"

#include "cloud/backend/GameSaveObjects.h"

#include <algorithm>

namespace cloud {

GameSavesRegistry GameSavesRegistry::CreateFromHeaders(const std::vector<GameSaveHeader>& headers) {
    GameSavesRegistry registry;
    for (const GameSaveHeader& header : headers) registry.push_back({header.Id, header.CreateTime, header.Metadata});
    std::ranges::stable_sort(registry, {}, &GameSavesRegistryItem::CreateTime);
    return registry;
}

PurgeSelector NakamaServicePurgeSelectors::CreateCountLimiter(std::size_t countLimit) {
    return [countLimit](const GameSavesRegistry& registry) {
        std::vector<std::string> ids;
        // Adding to i avoids an unsigned size wrapping below zero: with a limit of 4, six saves
        // give the first two ids and three give none.
        for (std::size_t i = 0; i + countLimit < registry.size(); ++i) ids.push_back(registry[i].Id);
        return ids;
    };
}

}  // namespace cloud
