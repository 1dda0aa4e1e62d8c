#pragma once

#include <functional>
#include <string>

namespace engine {

/// What the program draws to.
enum class Display {
    Window,
    OffScreen,  ///< renders without a window
    Headless    ///< renders nothing
};

struct StartOptions {
    Display Display = Display::Headless;
    int Width = 1080, Height = 1920;
    std::string ContentFolder = "content";
    std::string PersistentFolder;  ///< saves and preferences; none: the platform's own
    std::string ProductName = "Dwellory";
    std::string ApplicationId = "com.dwellory.game";
    std::string Version = "1.0.0";
    bool IsDevelopmentBuild = false;
};

/// When a start hook runs: all of them before any scene exists, with resources loadable.
enum class StartMoment { AtRegistration, BeforeSplash, AfterCodeLoaded, BeforeFirstScene };

/// The program's life cycle: start (a test may do so many times), frames, pause by the phone, and stop.
namespace Engine {

/// Registers a function to run at every start; used by static initialisers.
bool AtStart(StartMoment moment, void (*hook)());

void Start(const StartOptions& options);
const StartOptions& Options();
/// Runs one frame of that length.
void Step(float seconds);
void Steps(int count, float seconds = 1.0f / 60);
/// Runs frames at the target rate until the program quits.
void Run();
void SetTargetFrameRate(int framesPerSecond);

/// The game saves on pause and on quit; every way of ending the program goes through one of them.
void Pause(bool paused);
void Quit();  ///< at the end of the present frame
bool IsRunning();

/// Ends everything at once, as the system does, and forgets all static state: the next Start is like the first.
void Stop();

}  // namespace Engine
}  // namespace engine
