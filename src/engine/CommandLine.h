#pragma once

#include <span>
#include <string>

namespace engine {

/// The options of the desktop program.
struct CommandLine {
    bool Help = false;
    bool Development = false;
    bool OffScreen = false;
    int Frames = 0;  ///< 0: until the player quits
    std::string Scene = "Main";
    std::string DataFolder;  ///< empty: the platform's own
    std::string CloudFolder;
    std::string PackFolder;  ///< empty: play
    int Revision = 0;
    std::string Commit;

    /// One line about the first mistake in the arguments; empty when there is none.
    std::string Mistake;

    /// `arguments` are without the program's name.
    [[nodiscard]] static CommandLine Parse(std::span<const std::string> arguments);
    static const char* Usage();
};

}  // namespace engine
