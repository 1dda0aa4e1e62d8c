#include "framework/storage/FileStore.h"

#include "engine/core/Callback.h"
#include "engine/core/Errors.h"
#include "engine/data/BackgroundWrites.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"

namespace framework {

namespace Files = engine::Files;

FileStore::~FileStore() { engine::BackgroundWrites::Finish(); }

/// The path with a suffix before its extension.
std::string FileStore::PathWithSuffix(const char* suffix) const {
    auto name = _path.find_last_of("/\\") + 1;
    auto point = _path.rfind('.');
    if (point == std::string::npos || point < name) point = _path.size();
    return _path.substr(0, point) + suffix + _path.substr(point);
}

bool FileStore::Exists() const { return Files::Exists(_path) || Files::Exists(PathWithSuffix(".bak")); }

engine::DataValue FileStore::Read(const std::string& path) const {
    auto stream = Files::Open(path);
    if (_format.IsCompressed) stream = engine::Gunzip(std::move(stream));
    std::vector<std::uint8_t> bytes = stream->ReadToEnd();
    if (_format.IsBinary) return engine::ReadBinaryJson(bytes, path);
    return engine::ReadJson({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, path);
}

void FileStore::Load(const Reader& read) {
    std::vector<std::exception_ptr> errors;
    for (const std::string& path : {_path, PathWithSuffix(".bak")}) {
        if (!Files::Exists(path)) continue;
        try {
            read(Read(path));
            _isGood = path == _path;
            return;
        } catch (...) {
            errors.push_back(std::current_exception());
        }
    }
    _isGood = false;
    if (errors.empty()) throw engine::FileNotFound(_path, "File not found.");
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
    const std::string temporary = PathWithSuffix(".tmp");
    auto stream = Files::Create(temporary);
    if (_format.IsCompressed) stream = engine::Gzip(std::move(stream));
    stream->Write(bytes);
    stream->Close();  // a full disk shows here at the latest

    // A bad file must not replace the good backup; phones kill games in the middle of a save.
    if (_isGood && Files::Exists(_path)) Files::Move(_path, PathWithSuffix(".bak"), true);
    Files::Move(temporary, _path, true);
    _isGood = true;
}

void FileStore::SaveInBackground(engine::DataValue document, const std::string& activity) {
    engine::BackgroundWrites::Add(activity, [this, document = std::move(document)] { Write(document); });
}

void FileStore::Delete() {
    for (const std::string& path : {_path, PathWithSuffix(".bak"), PathWithSuffix(".tmp")}) Files::Delete(path);
}

void FileStore::SetAside() {
    for (const char* suffix : {"", ".bak"})
        if (Files::Exists(PathWithSuffix(suffix)))
            engine::Guarded("copying a damaged save", [&] { KeepDamagedCopy(suffix); });
}

void FileStore::KeepDamagedCopy(const std::string& suffix) {
    const auto copy = [&](int age) {
        return PathWithSuffix((suffix + ".damaged" + (age ? std::to_string(age + 1) : "")).c_str());
    };
    const std::vector<std::uint8_t> bytes = Files::ReadAll(PathWithSuffix(suffix.c_str()));
    for (int age = 0; age < KeptDamagedCopies; ++age)
        if (Files::Exists(copy(age)) && Files::ReadAll(copy(age)) == bytes) return;
    for (int age = KeptDamagedCopies - 1; age > 0; --age)
        if (Files::Exists(copy(age - 1))) Files::Move(copy(age - 1), copy(age), true);
    Files::WriteAll(copy(0), bytes);
}

}  // namespace framework
