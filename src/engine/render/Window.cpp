#include "engine/render/Window.h"

#include "engine/render/Quality.h"
#include "engine/render/Screen.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL.h>

#include <algorithm>
#include <string>
#include <string_view>

namespace engine {

namespace {

// Opened once and kept until the process ends or another kind is asked for: tests start the engine hundreds of times.
struct {
    Display display = Display::Headless;
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    int number = 0;
    int vSync = -1;
} open;

std::string Fail(const char* what) {
    std::string problem = std::string(what) + " (" + SDL_GetError() + ")";
    Window::Close();
    return problem;
}

/// The requested window size, reduced to fit the desktop with its title bar.
SDL_Point SizeFor(const StartOptions& options) {
    SDL_Rect desktop{};
    if (options.Display != Display::Window || SDL_GetDisplayUsableBounds(0, &desktop) != 0)
        return {options.Width, options.Height};
    const float share = std::min({1.0f, 0.95f * static_cast<float>(desktop.w) / static_cast<float>(options.Width),
                                  0.92f * static_cast<float>(desktop.h) / static_cast<float>(options.Height)});
    return {static_cast<int>(share * static_cast<float>(options.Width)),
            static_cast<int>(share * static_cast<float>(options.Height))};
}

/// The window decides how large the game's screen is.
void TakeScreenSize() {
    if (open.display != Display::Window) return;
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(open.window, &width, &height);
    Screen::SetSize(width, height);
}

}  // namespace

std::string Window::Open(const StartOptions& options) {
    if (options.Display == Display::Headless) {
        if (open.display == Display::Window) Close();
        return {};
    }
    if (open.window && open.display == options.Display) {
        TakeScreenSize();
        return {};
    }
    Close();

    if (options.Display == Display::OffScreen)
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return Fail("there is no display");
    // SDL falls back to this driver, and the game would run on unseen.
    if (options.Display == Display::Window && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
        Close();
        return "there is no display";
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // cameras render into their own targets
    auto flags = static_cast<Uint32>(SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    const SDL_Point size = SizeFor(options);
    open.window = SDL_CreateWindow(options.ProductName.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x,
                                   size.y, flags);
    if (!open.window) return Fail("no window can be opened");
    open.context = SDL_GL_CreateContext(open.window);
    if (!open.context) return Fail("OpenGL ES 3 is missing");
    open.display = options.Display;
    ++open.number;
    TakeScreenSize();
    return {};
}

void Window::Close() {
    if (open.context) SDL_GL_DeleteContext(open.context);
    if (open.window) SDL_DestroyWindow(open.window);
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_QuitSubSystem(SDL_INIT_VIDEO);
    open = {.number = open.number};
}

bool Window::HasGraphics() { return open.context && Engine::Options().Display != Display::Headless; }
int Window::Context() { return open.context ? open.number : 0; }

void Window::Finish() { glFinish(); }

void Window::Show() {
    if (!open.context || open.display != Display::Window) return;
    if (open.vSync != Quality().VSync) SDL_GL_SetSwapInterval(open.vSync = Quality().VSync);
    SDL_GL_SwapWindow(open.window);
}

}  // namespace engine
