/*
 * Keeps downloaded bundles in one folder, named by their hash. Fetch appends to a ".part" file,
 * checks the hash of the whole and only then moves it to its final name, so that name stands for a
 * finished download. Has and MissingBytes judge by file sizes alone, which is quick. CleanUp does
 * the slow work of hashing the finished files, and should run before any of them is opened.
 */
#include "engine/assets/BundleStore.h"

#include "engine/assets/Sha256.h"
#include "engine/core/Callback.h"
#include "engine/data/Files.h"
#include "engine/services/Transfer.h"
#include "engine/tasks/Job.h"

#include <filesystem>
#include <set>

namespace engine {

namespace {

constexpr int LongestSilence = 30;
constexpr const char* PartialExtension = ".part";
constexpr int RangeNotSatisfiable = 416;  ///< HTTP: the range to resume from doesn't exist

std::string Folder() { return Files::FullPath("bundles"); }
/// The path of a bundle's partial download.
std::string PartialPathOf(const BundleInfo& bundle) { return Folder() + "/" + bundle.Hash + PartialExtension; }

std::int64_t SizeOf(const std::string& path) {
    std::error_code missing;
    auto size = std::filesystem::file_size(path, missing);
    return missing ? 0 : static_cast<std::int64_t>(size);
}

/// False also for a file that can't be read.
bool HasHash(const std::string& path, const std::string& expected) try {
    Sha256 hash;
    // Reading 65536 bytes at a time keeps a large bundle out of memory.
    std::vector<std::uint8_t> buffer(1 << 16);
    auto file = Files::Open(path);
    while (std::size_t count = file->Read(buffer)) hash.Add(std::span(buffer).first(count));
    return hash.Finish() == expected;
} catch (const FileError&) {
    return false;
}

/// The file that receives a partial download.
class PartialFile {
public:
    // The size is shared with Fetch's caller, who can follow the progress through it. It must
    // equal the length of the partial file on entry, because Take compares offsets with it.
    PartialFile(BundleInfo bundle, std::shared_ptr<std::int64_t> size)
        : _bundle(std::move(bundle)),
          _path(PartialPathOf(_bundle)),
          _size(std::move(size)),
          _file(Files::Append(_path)) {}

    void Take(std::span<const std::uint8_t> bytes, std::int64_t offset) {
        if (offset != *_size) {  // the server ignored the range and sends the whole file
            _file = Files::Create(_path);
            *_size = 0;
        }
        // Checked before writing, so the file never grows beyond the size in the catalogue.
        if (*_size + std::ssize(bytes) > _bundle.Size) throw FormatError("\"" + _bundle.Name + "\" is too long.");
        _file->Write(bytes);
        *_size += std::ssize(bytes);
    }
    void Close() { _file->Close(); }

private:
    BundleInfo _bundle;
    std::string _path;
    std::shared_ptr<std::int64_t> _size;
    std::unique_ptr<OutputStream> _file;
};

}  // namespace

std::string BundleStore::PathOf(const BundleInfo& bundle) { return Folder() + "/" + bundle.Hash + ".bundle"; }
// A missing file has size 0, which never matches, since a Catalogue accepts only sizes above 0.
bool BundleStore::Has(const BundleInfo& bundle) { return SizeOf(PathOf(bundle)) == bundle.Size; }
std::int64_t BundleStore::MissingBytes(const BundleInfo& bundle) {
    // With 400 of 1000 bytes received, 600 are missing. With all 1000 in the partial file the
    // result is 1 and not 0, because the bundle still has to be checked and moved.
    return Has(bundle) ? 0 : std::max<std::int64_t>(bundle.Size - SizeOf(PartialPathOf(bundle)), 1);
}

Task<> BundleStore::Fetch(BundleInfo bundle, std::string address, std::shared_ptr<std::int64_t> received) {
    const std::string path = PartialPathOf(bundle);
    *received = SizeOf(path);
    try {
        // A partial file that is already complete, as after a stop just before the move, needs no
        // transfer and goes straight to the hash check.
        if (*received < bundle.Size) {
            // Opening and closing the file can take longer than a frame.
            const auto part =
                co_await RunJob([bundle, received] { return std::make_shared<PartialFile>(bundle, received); });
            Transfer transfer({.Address = address},
                              {.SilentSeconds = LongestSilence,
                               .From = *received,
                               .OnBody = [part](auto bytes, auto offset) { part->Take(bytes, offset); }});
            while (!transfer.IsOver()) co_await Yield();
            const int status = transfer.Answer().Status;
            if (status == RangeNotSatisfiable) throw FormatError("The server has less of \"" + bundle.Name + "\".");
            if (status >= 300)
                throw WebError("The server of \"" + bundle.Name + "\" answered " + std::to_string(status));
            // The file must be closed before it is hashed and moved, so that all its bytes have
            // been written out.
            co_await RunJob([part] { part->Close(); });
        }
        if (!co_await RunJob([path, hash = bundle.Hash] { return HasHash(path, hash); }))
            throw FormatError("\"" + bundle.Name + "\" is not what the catalogue announced.");
        Files::Move(path, PathOf(bundle), true);
    } catch (const WebError&) {
        throw;  // the bytes received are good, and the next attempt resumes after them
    } catch (...) {
        // Corrupt data can't be resumed, and on a full disk a save needs the space.
        Files::Delete(path);
        throw;
    }
}

void BundleStore::CleanUp(const Catalogue& catalogue) {
    std::set<std::string> known;
    for (const BundleInfo& bundle : catalogue.Bundles()) known.insert(bundle.Hash);
    std::error_code missing;
    // If the folder doesn't exist, the error code makes this an end iterator, and the loop does
    // nothing.
    for (const auto& file : std::filesystem::directory_iterator(Folder(), missing)) {
        const std::string path = file.path().string(), hash = file.path().stem().string();
        const bool isPartial = file.path().extension() == PartialExtension;
        // A partial file of a known bundle stays without a hash check: it is incomplete, so its
        // hash can't match yet, and Fetch resumes it.
        if (!known.contains(hash) || (!isPartial && !HasHash(path, hash)))
            Guarded("removing a useless download", [&] { Files::Delete(path); });
    }
}

}  // namespace engine
