#include "engine/Engine.h"
#include "engine/assets/Content.h"
#include "engine/assets/PackContent.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "framework/config/BuildInfo.h"

#include <cstdlib>
#include <filesystem>
#include <map>
#include <string>

using namespace engine;

// dwellory [--scene NAME] [--offscreen] [--frames N]
//     Plays, from the first scene or another one, until the player ends it or the frames are over.
// dwellory --pack FOLDER [--revision NUMBER] [--commit ID]
//     Splits the content into what a phone gets with the game and what it downloads. The game shows the revision as the
//     last part of its version.
int main(int count, char** arguments) try {
    std::map<std::string, std::string> given;
    for (int i = 1; i < count; ++i) {
        const bool hasValue = i + 1 < count && !std::string(arguments[i + 1]).starts_with("--");
        given[arguments[i]] = hasValue ? arguments[i + 1] : "";
        i += hasValue ? 1 : 0;
    }

    StartOptions options;
    options.IsDevelopmentBuild = true;
    options.Display = given.contains("--pack")        ? Display::Headless
                      : given.contains("--offscreen") ? Display::OffScreen
                                                      : Display::Window;
    Engine::Start(options);
    if (given.contains("--pack")) {
        const std::string folder = std::filesystem::absolute(given["--pack"]);
        PackContent(folder);
        framework::BuildInfo::Save(folder + "/program", std::atoi(given["--revision"].c_str()), given["--commit"]);
    } else {
        Handle<Scene> first = Content::LoadScene(given.contains("--scene") ? given["--scene"] : "Main");
        first.OnCompleted([first] {
            if (first.Error()) Log::Exception(first.Error());
        });
        if (const int frames = std::atoi(given["--frames"].c_str()); frames > 0)
            Engine::Steps(frames);
        else
            Engine::Run();
        Log::Info(std::to_string(Time::Frame()) + " frames played");
    }
    Engine::Stop();
    return 0;
} catch (...) {
    ReportException("dwellory");
    return 1;
}
