/*
 * Starts the game, or packs its content when a pack folder is given, and turns the outcome into an
 * exit code: 0 for success, 1 for an exception or a failed save, 2 when the start is refused. The
 * command line, the content and the folders are checked before the engine starts, so a refusal
 * needs no shutdown. Playing also needs a locked data folder and an open window; packing goes
 * without both.
 */
#include "engine/CommandLine.h"
#include "engine/Engine.h"
#include "engine/Process.h"
#include "engine/assets/Content.h"
#include "engine/assets/PackContent.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/data/Files.h"
#include "engine/render/Window.h"
#include "engine/services/desktop/DesktopAdverts.h"
#include "engine/services/desktop/FolderCloud.h"
#include "engine/time/Time.h"
#include "framework/config/BuildInfo.h"
#include "framework/storage/StorageService.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <memory>
#include <string>
#include <vector>

using namespace engine;
namespace fs = std::filesystem;

static int Refuse(const std::string& reason) {
    std::cerr << reason << '\n';
    return 2;
}

/// Beside the program when it is installed; two folders up when it lies in build/PRESET/ of a checkout.
static fs::path ContentFolder() {
    // On Linux this link leads to the running program, so the result doesn't depend on the folder
    // it was started from.
    const fs::path own = fs::read_symlink("/proc/self/exe").parent_path();
    const fs::path checkout = own.parent_path().parent_path() / "content";
    // For a program in /src/build/debug the second choice is /src/content. A content folder beside
    // the program wins if both exist. If neither does, the path beside the program is returned,
    // and `main` names it in its message.
    return !fs::is_directory(own / "content") && fs::is_directory(checkout) ? checkout : own / "content";
}

static bool HasScene(const fs::path& content, const std::string& name) {
    // The scene may lie in any subfolder. The iterator throws if the scenes folder is missing, so
    // `main` checks for that first.
    return std::ranges::any_of(fs::recursive_directory_iterator(content / "scenes"),
                               [&](const auto& file) { return file.path().filename() == name + ".json"; });
}

static bool CanCreate(const fs::path& folder) {
    std::error_code error;
    // A folder that exists already is no error, so this fails only if there is none and none can
    // be made.
    fs::create_directories(folder, error);
    return !error;
}

/// Elsewhere SDL might take over the machine's text console, or play unseen.
static bool HasDesktop() {
    return std::ranges::any_of(std::array{"DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER"}, [](const char* name) {
        const char* value = std::getenv(name);
        // A variable that is set but empty counts as not set.
        return value && *value;
    });
}

static void Pack(const CommandLine& line) {
    const std::string folder = fs::absolute(line.PackFolder);
    PackContent(folder, line.Development);
    framework::BuildInfo::Save(folder + "/program", line.Revision, line.Commit);
}

static void Play(const CommandLine& line) {
    // The game asks for an interstitial every few moves, and relies on the advertising service to cap them.
    DesktopAdverts::Current().InterstitialInterval = 300;
    Handle<Scene> first = Content::LoadScene(line.Scene);
    first.OnCompleted([first] {
        if (first.Error()) Log::Exception(first.Error());
    });
    // Zero frames means no limit: the game runs until it is ended. Any other number plays that
    // many steps and returns.
    if (line.Frames == 0) return Engine::Run();
    Engine::Steps(line.Frames);
    Log::Info(std::to_string(Time::Frame()) + " frames played");
}

int main(int count, char** arguments) try {
    Process::FillStandardStreams();
    const CommandLine line = CommandLine::Parse(std::vector<std::string>(arguments + 1, arguments + count));
    if (!line.Mistake.empty()) return Refuse(line.Mistake);
    if (line.Help) {
        std::cout << CommandLine::Usage();
        return 0;
    }

    const fs::path content = ContentFolder();
    if (!fs::is_directory(content / "scenes")) return Refuse("The game's content is missing: " + content.string());
    if (!HasScene(content, line.Scene)) return Refuse("There is no scene \"" + line.Scene + "\".");
    for (const std::string& folder : {line.CloudFolder, line.PackFolder})
        if (!folder.empty() && !CanCreate(folder)) return Refuse("The folder \"" + folder + "\" can't be created.");

    const bool packs = !line.PackFolder.empty();
    // Packing takes precedence, so --offscreen has no effect together with a pack folder.
    const StartOptions options{.Display = packs            ? Display::Headless
                                          : line.OffScreen ? Display::OffScreen
                                                           : Display::Window,
                               .ContentFolder = content,
                               .PersistentFolder = line.DataFolder.empty() ? Files::PersistentFolder()
                                                                           : fs::absolute(line.DataFolder).string(),
                               .IsDevelopmentBuild = line.Development};
    if (!packs) {
        std::string problem = Process::LockDataFolder(options.PersistentFolder);
        if (!problem.empty()) return Refuse(problem);
        Process::SaveAtEveryEnd();
        // The window is tried only if a display was found or none is needed; the text in `problem`
        // is empty on success.
        problem = line.OffScreen || HasDesktop() ? Window::Open(options) : "there is no display";
        if (!problem.empty())
            return Refuse("The game can't be shown: " + problem + ". Start it from a desktop, or try --offscreen.");
    }
    Engine::Start(options);
    if (!line.CloudFolder.empty()) FolderCloud::Current().SharedFolder = fs::absolute(line.CloudFolder);
    // The flag is shared because the callback can outlive this block: when an exception reaches
    // the handler below, the locals are gone, but `Engine::Stop` still saves.
    const auto isSaved = std::make_shared<bool>(true);
    framework::StorageService::Instance().AllSaved.Add([isSaved](bool succeeded) { *isSaved = succeeded; });
    packs ? Pack(line) : Play(line);
    // Stopping saves too, so the flag is read only afterwards. The last report decides the exit
    // code.
    Engine::Stop();
    return *isSaved ? 0 : 1;
} catch (...) {
    ReportException("dwellory");
    Engine::Stop();  // saves
    return 1;
}
