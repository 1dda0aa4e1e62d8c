#include "engine/render/Screen.h"

#include "engine/Engine.h"
#include "engine/core/StaticState.h"

#include <algorithm>
#include <optional>

namespace engine {

namespace {

struct ScreenState {
    int width = 0, height = 0;  ///< 0: as the program was started
    std::optional<Rect> safeArea;
};
StaticState<ScreenState> screen;

}  // namespace

int Screen::Width() { return screen->width ? screen->width : Engine::Options().Width; }
int Screen::Height() { return screen->height ? screen->height : Engine::Options().Height; }

Rect Screen::SafeArea() {
    return screen->safeArea.value_or(Rect{0, 0, static_cast<float>(Width()), static_cast<float>(Height())});
}

void Screen::SetSize(int width, int height) { *screen = {std::max(width, 1), std::max(height, 1), std::nullopt}; }

void Screen::SetSize(int width, int height, const Rect& safeArea) {
    SetSize(width, height);
    screen->safeArea = safeArea;
}

}  // namespace engine
