/*
 * Turns the arguments of the desktop program into a CommandLine. A table leads from each option's
 * name to the field it fills, and the kind of pointer there decides whether a value follows and
 * how it is read. The first mistake ends the loop and is kept as text; the rules between options
 * are checked afterwards, if there is none yet.
 */
#include "engine/CommandLine.h"

#include <charconv>
#include <map>
#include <variant>

namespace engine {

const char* CommandLine::Usage() {
    return R"(Usage: ./play [OPTION]...

  --dev              the development build: console (Ctrl+D), start-up log, keys that finish a stage
  --data FOLDER      keep the saves in FOLDER; an empty one starts a new game
  --cloud FOLDER     with --dev: keep the stand-in cloud in FOLDER; windows that share it are one player's phones
  --scene NAME       start with that scene instead of Main
  --offscreen        play without a window
  --frames N         quit after N frames

  --pack FOLDER      don't play: split the content into what a phone installs and what it downloads
  --revision N       with --pack: the last part of the version
  --commit ID        with --pack: the commit that was built

  --help             show this text
)";
}

// The number must fill the whole text: "12x" fails because reading stops at the x, though count is
// 12 by then. Zero, negative and too large numbers fail too.
static bool ParseCount(const std::string& text, int& count) {
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, count);
    return error == std::errc() && stop == end && count > 0;
}

CommandLine CommandLine::Parse(std::span<const std::string> arguments) {
    CommandLine line;
    const std::map<std::string, std::variant<bool*, int*, std::string*>> options = {
        {"--help", &line.Help},         {"-h", &line.Help},
        {"--dev", &line.Development},   {"--offscreen", &line.OffScreen},
        {"--frames", &line.Frames},     {"--scene", &line.Scene},
        {"--data", &line.DataFolder},   {"--pack", &line.PackFolder},
        {"--revision", &line.Revision}, {"--commit", &line.Commit},
        {"--cloud", &line.CloudFolder}};

    // An option with a value moves i on itself, so after "--frames 10" the next round starts
    // behind the 10. In "--data --dev" the second word isn't taken as a folder; --data is reported
    // as lacking its value. An option given twice keeps the later value.
    for (std::size_t i = 0; i < arguments.size() && line.Mistake.empty(); ++i) {
        const std::string& name = arguments[i];
        const auto option = options.find(name);
        if (option == options.end())
            line.Mistake = "Unknown option \"" + name + "\". --help lists the options.";
        else if (auto* flag = std::get_if<bool*>(&option->second))
            **flag = true;
        else if (++i == arguments.size() || arguments[i].empty() || arguments[i].starts_with("--"))
            line.Mistake = name + " needs a value.";
        else if (auto* text = std::get_if<std::string*>(&option->second))
            **text = arguments[i];
        else if (!ParseCount(arguments[i], *std::get<int*>(option->second)))
            line.Mistake = name + " needs a positive whole number, not \"" + arguments[i] + "\".";
    }
    // A Revision of 0 can only mean that the option wasn't given, since ParseCount refuses 0.
    if (line.Mistake.empty() && line.PackFolder.empty() && (line.Revision > 0 || !line.Commit.empty()))
        line.Mistake = "--revision and --commit go with --pack.";
    if (line.Mistake.empty() && !line.CloudFolder.empty() && !line.Development)
        line.Mistake = "--cloud goes with --dev.";
    return line;
}

}  // namespace engine
