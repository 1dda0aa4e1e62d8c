#pragma once

namespace ui {

/// How many screens are open above the scene; the maps and levels take no touches meanwhile. The screen system counts
/// them.
class OpenScreens {
public:
    static int Count();
    static void SetCount(int count);
};

}  // namespace ui
