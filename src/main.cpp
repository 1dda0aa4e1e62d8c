#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

#include <cstdlib>
#include <string>
#include <string_view>

// dwellory [--offscreen] [--frames N]: without a number of frames, the player decides when it ends.
int main(int count, char** arguments) {
    engine::StartOptions options;
    options.Display = engine::Display::Window;
    int frames = 0;
    for (int i = 1; i < count; ++i) {
        std::string_view argument = arguments[i];
        if (argument == "--offscreen") options.Display = engine::Display::OffScreen;
        if (argument == "--frames" && i + 1 < count) frames = std::atoi(arguments[++i]);
    }

    engine::Engine::Start(options);
    if (frames > 0)
        engine::Engine::Steps(frames);
    else
        engine::Engine::Run();
    engine::Log::Info(std::to_string(engine::Time::Frame()) + " frames played");
    engine::Engine::Stop();
}
