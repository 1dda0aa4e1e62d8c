#pragma once

#include <functional>
#include <string>

/// File writes that a frame must not wait for: a sync to disk can take longer than several frames. They run one after
/// another on a thread of their own. Every other use of `Files` waits for them first, and so do a pause and the end of
/// the program, so no caller sees a file that is out of date.
namespace engine::BackgroundWrites {

/// `write` must own all that it uses. If it throws, a later frame logs the exception under the name `activity`.
void Add(std::string activity, std::function<void()> write);
/// Blocks until all writes added so far have ended. Returns at once when called by one of them.
void Finish();

}  // namespace engine::BackgroundWrites
