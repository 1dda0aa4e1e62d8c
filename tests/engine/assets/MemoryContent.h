/*
 * Serves content files from a map in memory: Add fills a new source and registers it with
 * ContentFiles, which can then list its paths and read their bytes.
 */
#pragma once

#include "engine/assets/ContentFiles.h"

#include <map>
#include <memory>
#include <string>

namespace engine {

/// Content files that a test writes down.
class MemoryContent final : public ContentSource {
public:
    static void Add(std::map<std::string, std::string> files) {
        auto source = std::make_shared<MemoryContent>();
        source->_files = std::move(files);
        ContentFiles::Add(source);
    }

    std::vector<std::string> Paths() const override {
        std::vector<std::string> paths;
        for (const auto& [path, text] : _files) paths.push_back(path);
        return paths;
    }
    std::optional<std::vector<std::uint8_t>> Read(const std::string& path) const override {
        // Throws std::out_of_range for a path that isn't in the map.
        const std::string& text = _files.at(path);
        return std::vector<std::uint8_t>(text.begin(), text.end());
    }

private:
    std::map<std::string, std::string> _files;
};

}  // namespace engine
