/*
 * Reads and writes archives of zlib-compressed files. The constructor reads the table at the front
 * and checks each entry against the archive's length, but unpacks nothing. Read then seeks to one
 * entry and unpacks it, so all reads share the one stream and its state. Pack builds the same
 * layout in memory, with the table first and the packed files after it.
 */
#include "engine/assets/Bundle.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"

#include <zlib.h>

#include <array>
#include <fstream>

namespace engine {

// A bundle is: mark, number of files, then for each file its path's length, path, offset, packed size and size, then
// the packed files. All numbers have 32 bits, lowest byte first.
namespace {

constexpr std::array<char, 8> Mark = {'D', 'w', 'e', 'l', 'l', 'o', 'r', '1'};
constexpr std::uint32_t LongestPath = 1024;
/// Deflate's highest possible compression ratio; a file that claims more is a decompression bomb.
constexpr std::uint64_t MaxCompressionRatio = 1032;

std::uint32_t ReadNumber(std::istream& file) {
    std::array<std::uint8_t, 4> bytes{};
    if (!file.read(reinterpret_cast<char*>(bytes.data()), bytes.size()))
        throw FormatError("The bundle ends too early.");
    // The highest byte is widened first, because shifting it by 24 as an int could reach the sign
    // bit.
    return bytes[0] | bytes[1] << 8 | bytes[2] << 16 | std::uint32_t{bytes[3]} << 24;
}

void AppendNumber(std::vector<std::uint8_t>& bytes, std::size_t number) {
    for (int shift = 0; shift < 32; shift += 8) bytes.push_back(static_cast<std::uint8_t>(number >> shift));
}

}  // namespace

Bundle::Bundle(std::unique_ptr<std::istream> file) : _file(std::move(file)) {
    _file->seekg(0, std::ios::end);
    const auto end = static_cast<std::uint64_t>(_file->tellg());
    _file->seekg(0);

    std::array<char, Mark.size()> mark{};
    if (!_file->read(mark.data(), mark.size()) || mark != Mark) throw FormatError("This is no bundle.");
    // A path that is cut short leaves the stream failed, so the next ReadNumber throws. Of two
    // entries with the same path, the later one wins.
    for (std::uint32_t left = ReadNumber(*_file); left > 0; --left) {
        std::uint32_t length = ReadNumber(*_file);
        if (length > LongestPath) throw FormatError("A path in the bundle is too long.");
        std::string path(length, '\0');
        _file->read(path.data(), length);
        Entry entry{};
        entry.offset = ReadNumber(*_file);
        entry.packedSize = ReadNumber(*_file);
        entry.size = ReadNumber(*_file);
        // Both sides are computed in 64 bits, where sums and products of 32-bit numbers can't wrap
        // around. A packed size of 10 allows at most 10320 unpacked bytes, which limits what Read
        // allocates.
        if (std::uint64_t{entry.offset} + entry.packedSize > end || entry.size > MaxCompressionRatio * entry.packedSize)
            throw FormatError("The file \"" + path + "\" doesn't fit into its bundle.");
        _entries[std::move(path)] = entry;
    }
}

Bundle::~Bundle() = default;

std::shared_ptr<const Bundle> Bundle::Open(const std::string& path) {
    auto file = std::make_unique<std::ifstream>(path, std::ios::binary);
    if (!*file) throw FileNotFound(path);
    return std::make_shared<Bundle>(std::move(file));
}

std::vector<std::string> Bundle::Paths() const {
    std::vector<std::string> paths;
    for (const auto& [path, entry] : _entries) paths.push_back(path);
    return paths;
}

std::optional<std::vector<std::uint8_t>> Bundle::Read(const std::string& path) const {
    auto found = _entries.find(path);
    if (found == _entries.end()) return std::nullopt;
    const Entry& entry = found->second;
    std::vector<std::uint8_t> packed(entry.packedSize), bytes(entry.size);
    // An earlier read that failed leaves its error flags set, and with them every later read would
    // fail too.
    _file->clear();
    _file->seekg(entry.offset);
    _file->read(reinterpret_cast<char*>(packed.data()), entry.packedSize);
    uLongf size = entry.size;
    // uncompress replaces `size` with the number of bytes it wrote, so data that unpacks to less
    // than the table says is rejected as well.
    if (!*_file || uncompress(bytes.data(), &size, packed.data(), packed.size()) != Z_OK || size != entry.size) {
        Log::Error("The file \"" + path + "\" is damaged in its bundle.");
        return std::nullopt;
    }
    return bytes;
}

std::vector<std::uint8_t> Bundle::Pack(const std::map<std::string, std::vector<std::uint8_t>>& files) {
    // The packed files begin after the mark, the count and the table, where each entry takes four
    // numbers and its path. A single file "a.txt" gives 12 + 5 + 16 = 33.
    std::size_t offset = Mark.size() + 4;
    for (const auto& [path, bytes] : files) offset += path.size() + 16;

    std::vector<std::uint8_t> bundle(Mark.begin(), Mark.end()), packedFiles;
    AppendNumber(bundle, files.size());
    for (const auto& [path, bytes] : files) {
        // compressBound gives the worst case, so the buffer is always big enough; compress2 then
        // sets `size` to the real length.
        std::vector<std::uint8_t> packed(compressBound(bytes.size()));
        uLongf size = packed.size();
        compress2(packed.data(), &size, bytes.data(), bytes.size(), Z_BEST_COMPRESSION);
        packed.resize(size);

        AppendNumber(bundle, path.size());
        bundle.insert(bundle.end(), path.begin(), path.end());
        // The file's own bytes are appended only below, so packedFiles.size() is still the place
        // where they will start.
        AppendNumber(bundle, offset + packedFiles.size());
        AppendNumber(bundle, packed.size());
        AppendNumber(bundle, bytes.size());
        packedFiles.insert(packedFiles.end(), packed.begin(), packed.end());
    }
    bundle.insert(bundle.end(), packedFiles.begin(), packedFiles.end());
    return bundle;
}

}  // namespace engine
