/*
 * Reads the paths of the embedded saves from a text resource.
 */
#include "devconsole/game/EmbeddedSavesRepository.h"

#include "engine/assets/Resources.h"

#include <sstream>
#include <utility>

namespace devconsole {

std::vector<std::string> EmbeddedSavesRepository::GetAllLevels() {
    const auto repository =
        engine::Resources::Load<engine::TextFile>(std::string(SavesRoot).append("/").append(RepositoryFilename));
    // A missing resource becomes an empty stream, so the loop ends at once.
    std::istringstream lines(repository ? std::string(repository->Text()) : std::string());
    std::vector<std::string> paths;
    for (std::string line; std::getline(lines, line);) {
        // With Windows line ends, the '\r' would stay in the path and hide an empty line.
        if (line.ends_with('\r')) line.pop_back();
        if (line.empty()) break;
        paths.push_back(std::move(line));
    }
    return paths;
}

}  // namespace devconsole
