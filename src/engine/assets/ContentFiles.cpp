/*
 * Looks content up first in a folder on disk and then in the sources handed to Add. ReadOwn reads
 * below OwnFolder, and only when that yields nothing does Read ask the source that `added` has for
 * the path. A source's paths are listed once, in Add, while its bytes are fetched at each Read.
 */
#include "engine/assets/ContentFiles.h"

#include "engine/Engine.h"
#include "engine/core/StaticState.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>

namespace engine {

namespace {

/// Which source has which file, apart from the program's own folder.
StaticState<std::map<std::string, std::shared_ptr<const ContentSource>>> added;

/// An installed game has its content beside the program, wherever it is started from.
std::filesystem::path OwnFolder() {
    std::filesystem::path folder = Engine::Options().ContentFolder;
    std::error_code missing;
    if (folder.is_absolute() || std::filesystem::is_directory(folder, missing)) return folder;
    // If the link can't be read, its path is empty and the folder stays relative to the working
    // directory.
    return std::filesystem::read_symlink("/proc/self/exe", missing).parent_path() / folder;
}

std::optional<std::vector<std::uint8_t>> ReadOwn(const std::string& path) {
    const std::filesystem::path full = OwnFolder() / path;
    std::error_code notAFile;
    const std::uintmax_t size = std::filesystem::file_size(full, notAFile);
    if (notAFile) return std::nullopt;
    std::vector<std::uint8_t> bytes(size);
    std::ifstream file(full, std::ios::binary);
    // An empty file reads zero bytes successfully and gives an empty vector; a file that ends
    // early gives none.
    if (!file.read(reinterpret_cast<char*>(bytes.data()), std::ssize(bytes))) return std::nullopt;
    return bytes;
}

}  // namespace

bool ContentFiles::Exists(const std::string& path) {
    return std::filesystem::is_regular_file(OwnFolder() / path) || added->contains(path);
}

std::optional<std::vector<std::uint8_t>> ContentFiles::Read(const std::string& path) {
    if (auto own = ReadOwn(path)) return own;
    auto found = added->find(path);
    return found == added->end() ? std::nullopt : found->second->Read(path);
}

std::optional<std::string> ContentFiles::ReadText(const std::string& path) {
    auto bytes = Read(path);
    return bytes ? std::optional(std::string(bytes->begin(), bytes->end())) : std::nullopt;
}

std::vector<std::string> ContentFiles::Below(const std::string& folder) {
    // With the slash, "scenes" doesn't match "scenes2/Main.json".
    const std::string prefix = folder.empty() ? "" : folder + "/";
    std::vector<std::string> paths;
    std::error_code missing;
    const std::string root = (OwnFolder() / "").generic_string();
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root + folder, missing))
        if (entry.is_regular_file()) paths.push_back(entry.path().generic_string().substr(root.size()));
    for (const auto& [path, source] : *added)
        if (path.starts_with(prefix)) paths.push_back(path);
    std::ranges::sort(paths);
    // A path found in both places is listed once. unique only drops neighbours, so the sort has to
    // come first.
    paths.erase(std::ranges::unique(paths).begin(), paths.end());
    return paths;
}

void ContentFiles::Add(std::shared_ptr<const ContentSource> source) {
    // emplace keeps an existing entry: of two sources with the same path, the one added first
    // serves it.
    for (const std::string& path : source->Paths()) added->emplace(path, source);
}

}  // namespace engine
