#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace cloud::NakamaServiceUtils {

/// Scheme and host. Without a scheme it is "https"; a port or path stays in the host.
std::pair<std::string, std::string> ParseServerUrl(const std::string& url);

/// "<id>-<name>" or "<id>-<name>-<index>", where the id is a GUID.
struct StorageKey {
    std::string Id;
    std::string Name;
    int Index = -1;
};
std::optional<StorageKey> ParseStorageKey(const std::string& key);

/// The first characters of an id, for logs: whoever knows a whole login id can log in with it.
std::string ShortenId(std::string_view id);

}  // namespace cloud::NakamaServiceUtils
