/*
 * Reads, writes, moves and deletes files through POSIX descriptors and std::filesystem. Paths pass
 * through PathForAccess, which waits for background writes and makes them absolute; FileHandle and
 * Checked turn failures into exceptions by way of FailWith. WriteAll ties the parts together: it
 * writes and syncs a temporary file, then renames it over the target.
 */
#include "engine/data/Files.h"

#include "engine/Engine.h"
#include "engine/data/BackgroundWrites.h"

#include <fcntl.h>
#include <pwd.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <system_error>
#include <utility>

namespace engine {

namespace {

[[noreturn]] void FailWith(int error, const std::string& path) {
    if (error == ENOENT) throw FileNotFound(path);
    throw FileError(std::generic_category().message(error), path);
}

class FileHandle {
public:
    // The mode 0600 counts only when the call creates the file, and O_CLOEXEC keeps the descriptor
    // out of programs started later. _path is declared before _file, so it is filled when open
    // reads it.
    FileHandle(std::string path, int flags)
        : _path(std::move(path)), _file(open(_path.c_str(), flags | O_CLOEXEC, 0600)) {
        if (_file < 0) FailWith(errno, _path);
    }
    FileHandle(const FileHandle&) = delete;
    ~FileHandle() {
        if (_file >= 0) close(_file);
    }

    int Number() const { return _file; }
    /// For calls that return -1 on failure.
    template <class Result>
    Result Check(Result result) const {
        if (result < 0) FailWith(errno, _path);
        return result;
    }
    // Gives up the number before checking the result, so that the destructor doesn't close it
    // again when this throws; by then it could belong to another file.
    void Close() { Check(close(std::exchange(_file, -1))); }

private:
    std::string _path;
    int _file;
};

class FileInput final : public InputStream {
public:
    explicit FileInput(std::string path) : _file(std::move(path), O_RDONLY) {}
    std::size_t Read(std::span<std::uint8_t> buffer) override {
        return static_cast<std::size_t>(_file.Check(read(_file.Number(), buffer.data(), buffer.size())));
    }

private:
    FileHandle _file;
};

class FileOutput final : public OutputStream {
public:
    FileOutput(std::string path, int mode) : _file(std::move(path), O_WRONLY | O_CREAT | mode) {}
    void Write(std::span<const std::uint8_t> bytes) override {
        // write may take fewer bytes than it was given: if 4,096 of 10,000 are written, the next
        // round passes the other 5,904.
        while (!bytes.empty()) {
            auto written = _file.Check(write(_file.Number(), bytes.data(), bytes.size()));
            bytes = bytes.subspan(static_cast<std::size_t>(written));
        }
    }
    void Close() override {
        // Errors of delayed writes can surface here, and the sync needs the descriptor still open.
        _file.Check(fsync(_file.Number()));
        _file.Close();
    }

private:
    FileHandle _file;
};

/// Runs a call of the standard library that reports through an error code.
template <class Call>
void Checked(const std::string& path, Call&& call) {
    std::error_code error;
    call(error);
    if (error) FailWith(error.value(), path);
}

}  // namespace

// The base is initialized first, so the message is built from the path before that is moved away.
FileError::FileError(const std::string& problem, std::string path, Place place)
    : Error(path + ": " + problem, place), Path(std::move(path)) {}

std::vector<std::uint8_t> InputStream::ReadToEnd() {
    constexpr std::size_t step = 1 << 16;
    std::vector<std::uint8_t> bytes;
    // Grows by 64 KiB, reads, then trims to what arrived, so short reads leave no gap. With full
    // reads, 100,000 bytes come as 65,536, 34,464 and then 0, which ends the loop.
    for (std::size_t read = 1; read > 0;) {
        std::size_t size = bytes.size();
        bytes.resize(size + step);
        read = Read(std::span(bytes).subspan(size));
        bytes.resize(size + read);
    }
    return bytes;
}

static std::string HomeFolder() {
    if (const char* home = std::getenv("HOME"); home && *home) return home;
    const passwd* user = getpwuid(getuid());
    return user ? user->pw_dir : "";
}

std::string Files::PersistentFolder() {
    const StartOptions& options = Engine::Options();
    if (!options.PersistentFolder.empty()) return options.PersistentFolder;
    // The standard tells programs to ignore a relative path.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data == '/')
        return std::string(data) + "/" + options.ApplicationId;
    return HomeFolder() + "/.local/share/" + options.ApplicationId;
}

std::string Files::FullPath(std::string_view path) {
    std::string full(path);
    // Absolute paths keep their place, so a result can be passed in again, as Move does with
    // Exists(target).
    if (!full.starts_with('/') && !full.starts_with('\\')) full = PersistentFolder() + "/" + full;
    std::ranges::replace(full, '\\', '/');
    return full;
}

/// The full path, once no background write can change the file any more.
static std::string PathForAccess(std::string_view path) {
    BackgroundWrites::Finish();
    return Files::FullPath(path);
}

bool Files::Exists(std::string_view path) {
    std::error_code unreadable;
    // A folder counts as no file. When the status can't be read, say for lack of permission, the
    // type is neither of these two and the answer is true.
    const auto type = std::filesystem::status(PathForAccess(path), unreadable).type();
    return type != std::filesystem::file_type::not_found && type != std::filesystem::file_type::directory;
}

std::unique_ptr<InputStream> Files::Open(std::string_view path) {
    return std::make_unique<FileInput>(PathForAccess(path));
}

static std::unique_ptr<OutputStream> OpenOutput(std::string_view path, int mode) {
    std::string full = PathForAccess(path);
    Files::MakeFolder(full.substr(0, full.rfind('/')));
    return std::make_unique<FileOutput>(std::move(full), mode);
}

std::unique_ptr<OutputStream> Files::Create(std::string_view path) { return OpenOutput(path, O_TRUNC); }
std::unique_ptr<OutputStream> Files::Append(std::string_view path) { return OpenOutput(path, O_APPEND); }

std::vector<std::uint8_t> Files::ReadAll(std::string_view path) { return Open(path)->ReadToEnd(); }

void Files::WriteAll(std::string_view path, std::span<const std::uint8_t> bytes) {
    // Lies next to the target, so that the rename stays within one folder.
    const std::string temporary = std::string(path) + ".tmp";
    try {
        auto file = Create(temporary);
        file->Write(bytes);
        // Syncs the bytes before the rename; otherwise a power cut could leave the final name on a
        // file without its content.
        file->Close();
        Move(temporary, path, true);
    } catch (const FileError&) {
        Delete(temporary);  // a save may need the room
        throw;
    }
}

std::string Files::ReadText(std::string_view path) {
    auto bytes = ReadAll(path);
    return {bytes.begin(), bytes.end()};
}

void Files::WriteText(std::string_view path, std::string_view text) {
    WriteAll(path, {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
}

void Files::Delete(std::string_view path) {
    std::string full = PathForAccess(path);
    Checked(full, [&](std::error_code& error) { std::filesystem::remove(full, error); });
}

void Files::Move(std::string_view from, std::string_view to, bool replace) {
    std::string source = PathForAccess(from), target = PathForAccess(to);
    // The rename itself would replace an existing file without complaint.
    if (!replace && Exists(target)) throw FileError("there is a file of that name", target);
    MakeFolder(target.substr(0, target.rfind('/')));
    Checked(source, [&](std::error_code& error) { std::filesystem::rename(source, target, error); });
}

void Files::SetAside(std::string_view path) {
    constexpr int kept = 4;
    const auto damaged = [path](int age) {
        return WithSuffix(path, age == 1 ? ".damaged" : ".damaged" + std::to_string(age));
    };
    if (!Exists(path)) return;
    // Goes from the oldest down, so that no file is overwritten before it has moved on: 3 replaces
    // 4, 2 becomes 3, 1 becomes 2. Gaps are skipped.
    for (int age = kept; age > 1; --age)
        if (Exists(damaged(age - 1))) Move(damaged(age - 1), damaged(age), true);
    Move(path, damaged(1), true);
}

void Files::SyncFolderOf(std::string_view path) {
    const std::string full = PathForAccess(path);
    // Keeps the final "/", so that a file in the root yields "/" and not an empty path.
    const FileHandle folder(full.substr(0, full.rfind('/') + 1), O_RDONLY | O_DIRECTORY);
    const int result = fsync(folder.Number());
    if (result < 0 && errno == EINVAL) return;  // the file system doesn't sync folders
    folder.Check(result);
}

void Files::MakeFolder(std::string_view path) {
    std::string full = PathForAccess(path);
    Checked(full, [&](std::error_code& error) { std::filesystem::create_directories(full, error); });
}

std::string Files::WithSuffix(std::string_view path, std::string_view suffix) {
    // Without a separator, npos + 1 wraps to 0 and the name begins at the start. A point in a
    // folder's name doesn't count: "a.b/save" with ".bak" becomes "a.b/save.bak".
    const std::size_t name = path.find_last_of("/\\") + 1, point = path.rfind('.');
    std::string full(path);
    return full.insert(point == std::string_view::npos || point < name ? path.size() : point, suffix);
}

bool Files::IsSafeName(std::string_view name) {
    // Both separators count, since FullPath turns "\" into "/". Two points in a row are refused
    // anywhere, even in "a..b".
    return !name.empty() && name.find_first_of("/\\") == std::string_view::npos &&
           name.find("..") == std::string_view::npos;
}

}  // namespace engine
