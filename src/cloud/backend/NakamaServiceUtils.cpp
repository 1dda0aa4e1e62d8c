/*
 * Takes apart server addresses and storage keys, and shortens ids for logs.
 */
#include "cloud/backend/NakamaServiceUtils.h"

#include "engine/text/Text.h"

namespace cloud {

std::pair<std::string, std::string> NakamaServiceUtils::ParseServerUrl(const std::string& url) {
    constexpr std::string_view separator = "://";
    const std::size_t at = url.find(separator);
    // "host:7350" has no scheme and gives "https" and "host:7350"; a text that starts with the
    // separator is returned whole as the host.
    if (at == std::string::npos || at == 0) return {"https", url};
    return {url.substr(0, at), url.substr(at + separator.size())};
}

std::optional<NakamaServiceUtils::StorageKey> NakamaServiceUtils::ParseStorageKey(const std::string& key) {
    constexpr std::size_t guidLength = 36;
    // The search starts at 36 because a GUID contains hyphens itself.
    const std::size_t first = key.find('-', guidLength);
    if (first == std::string::npos) return std::nullopt;
    const std::size_t second = key.find('-', first + 1);
    if (second == std::string::npos) return StorageKey{key.substr(0, first), key.substr(first + 1)};
    // A third part that is not a number makes the whole key invalid.
    const auto index = engine::ParseInt(key.substr(second + 1));
    if (!index) return std::nullopt;
    return StorageKey{key.substr(0, first), key.substr(first + 1, second - first - 1), *index};
}

std::string NakamaServiceUtils::ShortenId(std::string_view id) { return std::string(engine::Cut16(id, 4)) + "..."; }

}  // namespace cloud
