#pragma once

#include "engine/core/Errors.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// A file can't be written, moved or read to its end: a full disk, no permission, broken content.
struct FileError : Error {
    std::string Path;
    FileError(const std::string& problem, std::string path, Place place = Place::current());
};

/// A stream of bytes to read.
class InputStream {
public:
    virtual ~InputStream() = default;
    /// Reads up to the buffer's size and returns the count; 0 at the end.
    virtual std::size_t Read(std::span<std::uint8_t> buffer) = 0;
    std::vector<std::uint8_t> ReadToEnd();
};

/// A stream of bytes to a file. They are durable once Close has returned.
class OutputStream {
public:
    virtual ~OutputStream() = default;
    virtual void Write(std::span<const std::uint8_t> bytes) = 0;
    /// Flushes and syncs to the disk. A stream that is dropped without Close leaves an unfinished file.
    virtual void Close() = 0;
};

/// The player's files. All calls are synchronous, so they also work while the phone pauses or ends the game. Paths may
/// use "\" for "/", and relative ones lie in the persistent folder. Failures throw FileError, a missing file
/// FileNotFound.
namespace Files {

/// Where saves and preferences live.
std::string PersistentFolder();
std::string FullPath(std::string_view path);

/// False only when there is certainly no such file: the cause of any other error may pass, so the file mustn't be
/// overwritten.
bool Exists(std::string_view path);
std::unique_ptr<InputStream> Open(std::string_view path);
/// Creates or truncates a file, and creates its folder. Only the current user can read it.
std::unique_ptr<OutputStream> Create(std::string_view path);
/// Like Create, but appends to an existing file.
std::unique_ptr<OutputStream> Append(std::string_view path);
std::vector<std::uint8_t> ReadAll(std::string_view path);
/// Replaces the file in one step: after a kill or on a full disk, it still has its old content.
void WriteAll(std::string_view path, std::span<const std::uint8_t> bytes);
// Text versions of the above.
std::string ReadText(std::string_view path);
void WriteText(std::string_view path, std::string_view text);
/// Does nothing when there is no such file.
void Delete(std::string_view path);
/// With `replace` the rename is atomic, so the target is a complete file at every moment.
void Move(std::string_view from, std::string_view to, bool replace);
/// Renames a file that can't be read, before another one takes its place: "save.json" becomes "save.damaged.json".
/// Earlier ones move on to "save.damaged2.json" and so on; the last four are kept.
void SetAside(std::string_view path);
/// Blocks until the renames in the folder of the file `path` are on the disk; until then a power cut can undo them.
void SyncFolderOf(std::string_view path);
/// With its parents.
void MakeFolder(std::string_view path);

/// The path with a suffix before its extension: "save.json" becomes "save.bak.json".
std::string WithSuffix(std::string_view path, std::string_view suffix);
/// Whether a text from outside may become part of a path.
bool IsSafeName(std::string_view name);

}  // namespace Files

/// Compresses with gzip into the given stream; closing it closes that stream too.
std::unique_ptr<OutputStream> Gzip(std::unique_ptr<OutputStream> to);
/// Throws FormatError for anything that isn't in that format, or ends too early.
std::unique_ptr<InputStream> Gunzip(std::unique_ptr<InputStream> from);

}  // namespace engine
