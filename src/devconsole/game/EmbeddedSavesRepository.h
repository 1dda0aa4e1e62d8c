#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace devconsole {

/// The saves that a development build carries: text resources with a GameSaveData as JSON.
namespace EmbeddedSavesRepository {

inline constexpr std::string_view SavesRoot = "Saves";
/// In `SavesRoot`. It lists one resource path per line, up to the first empty line.
inline constexpr std::string_view RepositoryFilename = "_EmbeddedSavesRepository.txt";

/// The listed resource paths; empty without the repository.
std::vector<std::string> GetAllLevels();

}  // namespace EmbeddedSavesRepository

}  // namespace devconsole
