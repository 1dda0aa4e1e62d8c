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

/// Bytes that come one after the other.
class InputStream {
public:
    virtual ~InputStream() = default;
    /// Fills the buffer as far as there is something left, and answers how far; 0 at the end.
    virtual std::size_t Read(std::span<std::uint8_t> buffer) = 0;
    std::vector<std::uint8_t> ReadToEnd();
};

/// Bytes on their way to a file. They count as written once Close has returned.
class OutputStream {
public:
    virtual ~OutputStream() = default;
    virtual void Write(std::span<const std::uint8_t> bytes) = 0;
    /// Brings everything to the disk. A stream that is dropped without it leaves an unfinished file.
    virtual void Close() = 0;
};

/// The player's files. All calls are done when they return, also while the phone pauses or ends the game. Paths may
/// have "\" for "/", and lie in the persistent folder unless they begin at the root. What fails throws FileError, a
/// file that isn't there FileNotFound.
namespace Files {

/// Where saves and preferences live.
std::string PersistentFolder();
std::string FullPath(std::string_view path);

bool Exists(std::string_view path);
std::unique_ptr<InputStream> Open(std::string_view path);
/// Empties a file that is there, and makes its folder. Only the player can read it.
std::unique_ptr<OutputStream> Create(std::string_view path);
/// The same, but what is in the file stays, and new bytes follow it.
std::unique_ptr<OutputStream> Append(std::string_view path);
std::vector<std::uint8_t> ReadAll(std::string_view path);
void WriteAll(std::string_view path, std::span<const std::uint8_t> bytes);
// The same for texts.
std::string ReadText(std::string_view path);
void WriteText(std::string_view path, std::string_view text);
/// Does nothing when there is no such file.
void Delete(std::string_view path);
/// With `replace` the file takes the place of the other in one step: at every moment there is a good one.
void Move(std::string_view from, std::string_view to, bool replace);
/// With its parents.
void MakeFolder(std::string_view path);

/// Whether a text from outside may become part of a path.
bool IsSafeName(std::string_view name);

}  // namespace Files

/// Packs what is written in the gzip format; closing it closes the other.
std::unique_ptr<OutputStream> Gzip(std::unique_ptr<OutputStream> to);
/// Throws FormatError for anything that isn't in that format, or ends too early.
std::unique_ptr<InputStream> Gunzip(std::unique_ptr<InputStream> from);

}  // namespace engine
