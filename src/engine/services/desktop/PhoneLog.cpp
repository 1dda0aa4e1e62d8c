/*
 * Turns each recorded call into one line of text, which goes both to a list in memory and to a
 * file. Clear empties only the list, so the file keeps its lines.
 */
#include "engine/services/desktop/PhoneLog.h"

#include "engine/Engine.h"
#include "engine/core/StaticState.h"

#include <cstdio>
#include <fstream>

namespace engine {

namespace {

struct Log {
    std::vector<std::string> lines;
    std::ofstream file;
};
StaticState<Log> phoneLog;

std::string PlaceOfFile() { return Engine::Options().PersistentFolder + "/phone.log"; }

}  // namespace

const std::vector<std::string>& PhoneLog::Lines() { return phoneLog->lines; }
void PhoneLog::Clear() { phoneLog->lines.clear(); }

void PhoneLog::AddLine(std::string_view call, const std::vector<std::string>& arguments) {
    std::string line(call);
    line += '(';
    for (const std::string& argument : arguments) line += (&argument == arguments.data() ? "" : ", ") + argument;
    line += ')';

    // Opened by the first call and kept open. If opening fails, the next call tries again, and the
    // list still gets its line.
    if (!phoneLog->file.is_open()) {
        std::remove(PlaceOfFile().c_str());  // an old file may be readable by everybody
        phoneLog->file.open(PlaceOfFile());
    }
    // endl flushes, so the line is on disk even if the program crashes next.
    phoneLog->file << line << std::endl;
    phoneLog->lines.push_back(std::move(line));
}

std::string PhoneLog::Text(std::string_view text) {
    std::string quoted = "\"";
    for (char c : text) {
        if (c == '"' || c == '\\') quoted += '\\';
        // A line break becomes two characters, so that a call stays on one line.
        quoted += c == '\n' ? std::string("\\n") : std::string(1, c);
    }
    return quoted + '"';
}

}  // namespace engine
