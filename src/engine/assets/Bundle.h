#pragma once

#include "engine/assets/ContentFiles.h"

#include <iosfwd>
#include <map>

namespace engine {

/// An archive of content files, as it is downloaded. It holds data only, and every byte of it is validated.
class Bundle final : public ContentSource {
public:
    /// Throws FormatError for anything that doesn't begin like a bundle; broken files inside are found when they are
    /// read.
    explicit Bundle(std::unique_ptr<std::istream> file);
    static std::shared_ptr<const Bundle> Open(const std::string& path);
    ~Bundle() override;

    std::vector<std::string> Paths() const override;
    std::optional<std::vector<std::uint8_t>> Read(const std::string& path) const override;

    /// The bytes of a bundle with these files.
    static std::vector<std::uint8_t> Pack(const std::map<std::string, std::vector<std::uint8_t>>& files);

private:
    struct Entry {
        std::uint32_t offset, packedSize, size;
    };

    std::unique_ptr<std::istream> _file;
    std::map<std::string, Entry> _entries;
};

}  // namespace engine
