#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

/// Somewhere that content files lie. Their paths have "/" and begin at the content folder: "scenes/Main.json".
class ContentSource {
public:
    virtual ~ContentSource() = default;
    virtual std::vector<std::string> Paths() const = 0;
    /// One of those; none when it can't be read.
    virtual std::optional<std::vector<std::uint8_t>> Read(const std::string& path) const = 0;
};

/// Everything that the game was given, wherever it lies: the program's own content folder, and bundles that came later.
/// All readers of content get their bytes here.
namespace ContentFiles {

bool Exists(const std::string& path);
std::optional<std::vector<std::uint8_t>> Read(const std::string& path);
/// The same as text.
std::optional<std::string> ReadText(const std::string& path);
/// All files in a folder and below it, sorted.
std::vector<std::string> Below(const std::string& folder);

/// From now on its files are found, too. Where two sources have the same path, the program's own folder wins.
void Add(std::shared_ptr<const ContentSource> source);

}  // namespace ContentFiles
}  // namespace engine
