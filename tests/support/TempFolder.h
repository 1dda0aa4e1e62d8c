#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

namespace engine {

/// A folder of its own for a test, gone with it.
class TempFolder {
public:
    TempFolder() {
        std::string name = (std::filesystem::temp_directory_path() / "dwellory-XXXXXX").string();
        Path = mkdtemp(name.data());
    }
    TempFolder(const TempFolder&) = delete;
    TempFolder& operator=(const TempFolder&) = delete;
    ~TempFolder() {
        std::error_code gone;
        std::filesystem::remove_all(Path, gone);
    }

    std::string Path;
};

}  // namespace engine
