/*
 * Stores one document in a file, with a backup beside it. A save builds the complete new file
 * under the temporary name and then swaps it in by renaming, while a load tries the main file
 * first and the backup second. Paths that fail to load are remembered in `_damaged`, and the next
 * write moves them out of the way. Background writes run the same `Write`, so loading and
 * destruction wait for them first.
 */
#include "framework/storage/FileStore.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/data/BackgroundWrites.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"

namespace framework {

namespace Files = engine::Files;

// Queued writes hold a plain pointer to this store, so they must end before its members are
// destroyed.
FileStore::~FileStore() { engine::BackgroundWrites::Finish(); }

std::string FileStore::BackupPath() const { return Files::WithSuffix(_path, ".bak"); }
std::string FileStore::TemporaryPath() const { return Files::WithSuffix(_path, ".tmp"); }

bool FileStore::Exists() const { return Files::Exists(_path) || Files::Exists(BackupPath()); }

engine::DataValue FileStore::Read(const std::string& path) const {
    auto stream = Files::Open(path);
    if (_format.IsCompressed) stream = engine::Gunzip(std::move(stream));
    std::vector<std::uint8_t> bytes = stream->ReadToEnd();
    if (_format.IsBinary) return engine::ReadBinaryJson(bytes, path);
    return engine::ReadJson({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, path);
}

void FileStore::Load(const Reader& read) {
    engine::BackgroundWrites::Finish();
    _damaged.clear();
    std::vector<std::exception_ptr> errors;
    for (const std::string& path : {_path, BackupPath()}) {
        if (!Files::Exists(path)) continue;
        try {
            // The reader runs inside the try block, so a file that parses but is rejected by the
            // reader also leads to the backup.
            read(Read(path));
            if (!errors.empty())
                engine::Log::Error("Failed to load " + Name() + ". Its backup is used.\n" +
                                   engine::Describe(errors.front()));
            return;
        } catch (...) {
            errors.push_back(std::current_exception());
            _damaged.push_back(path);
        }
    }
    if (errors.empty()) throw engine::FileNotFound(_path, "File not found.");
    // With the main file missing and the backup damaged there is one error, and the caller gets
    // that exception itself.
    if (errors.size() == 1) std::rethrow_exception(errors.front());
    throw engine::AggregateError(std::move(errors));
}

void FileStore::Save(const engine::DataValue& document) {
    Write(document);
    // The caller may now tell the store that a purchase is complete, so a power cut must not bring the old file back.
    Files::SyncFolderOf(_path);
}

void FileStore::Write(const engine::DataValue& document) {
    std::vector<std::uint8_t> bytes;
    if (_format.IsBinary) {
        bytes = engine::WriteBinaryJson(document);
    } else {
        std::string text = engine::WriteJson(document);
        bytes.assign(text.begin(), text.end());
    }
    const std::string temporary = TemporaryPath();
    try {
        auto stream = Files::Create(temporary);
        if (_format.IsCompressed) stream = engine::Gzip(std::move(stream));
        stream->Write(bytes);
        stream->Close();  // a full disk shows here at the latest
    } catch (const engine::FileError&) {
        Files::Delete(temporary);  // the preferences may need the room
        throw;
    }

    // This must come before the backup is replaced: a damaged main file is gone by the next line,
    // so it can't overwrite the good backup.
    for (; !_damaged.empty(); _damaged.pop_back()) Files::SetAside(_damaged.back());
    if (Files::Exists(_path)) Files::Move(_path, BackupPath(), true);
    Files::Move(temporary, _path, true);
}

void FileStore::SaveInBackground(engine::DataValue document, const std::string& activity) {
    engine::BackgroundWrites::Add(activity, [this, document = std::move(document)] { Write(document); });
}

void FileStore::Delete() {
    for (const std::string& path : {_path, BackupPath(), TemporaryPath()}) Files::Delete(path);
}

}  // namespace framework
