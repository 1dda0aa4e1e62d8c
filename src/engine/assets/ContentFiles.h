#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

/// A source of content files. Paths use "/" and are relative to the content folder: "scenes/Main.json".
class ContentSource {
public:
    virtual ~ContentSource() = default;
    virtual std::vector<std::string> Paths() const = 0;
    /// The file's bytes; none when it can't be read.
    virtual std::optional<std::vector<std::uint8_t>> Read(const std::string& path) const = 0;
};

/// Access to all content files, in the program's own content folder and in downloaded bundles. Every reader of content
/// gets its bytes here.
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
