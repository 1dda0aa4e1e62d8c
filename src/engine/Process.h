#pragma once

#include <string>

/// What the desktop program arranges with the operating system before the engine starts.
namespace engine::Process {

/// Opens a closed standard stream as /dev/null. Otherwise the next file, such as a save, would get the stream's number,
/// and the log would be written into it.
void FillStandardStreams();

/// Keeps other users and other games out of the data folder until the process ends: of two games, the one that saves
/// last would overwrite the other's progress. Returns what is wrong, also with a full disk or a file that can't be
/// read, or an empty text.
[[nodiscard]] std::string LockDataFolder(const std::string& folder);

/// Makes the game save when its terminal is closed or its display is lost, and survive errors of the display. Call it
/// before the window opens.
void SaveAtEveryEnd();

}  // namespace engine::Process
