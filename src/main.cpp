#include <cstdio>
#include <cstdlib>
#include <string_view>

// dwellory [--offscreen] [--frames N]: without a number of frames, the player decides when it ends.
int main(int count, char** arguments) {
    int frames = 0;
    for (int i = 1; i < count; ++i)
        if (std::string_view(arguments[i]) == "--frames" && i + 1 < count) frames = std::atoi(arguments[++i]);
    std::printf("info: %d frames played\n", frames);
}
