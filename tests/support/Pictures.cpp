/*
 * Copies the current screen into a new texture and, when given a name, writes it as a PNG too.
 */
#include "support/Pictures.h"

#include "engine/render/Drawing.h"
#include "engine/render/Screen.h"

#include <filesystem>
#include <fstream>

using namespace engine;

/// The graphics driver forgets a few bytes of its own.
extern "C" const char* __lsan_default_suppressions() { return "leak:swrast_dri.so"; }

Texture& TakePicture(const std::string& name) {
    // When drawing is on demand, a frame must be drawn first, or the pixels wouldn't show the
    // current state.
    if (Drawing::IsOnDemand()) Drawing::DrawFrame();
    int width = Screen::Width(), height = Screen::Height();
    Texture& picture = Texture::New(width, height, name, false);
    picture.ReadPixels(nullptr, {0, 0, static_cast<float>(width), static_cast<float>(height)});
    if (name.empty()) return picture;

    std::filesystem::path path = "build/pictures/" + name + ".png";
    // A name may contain folders: "shop/open" needs build/pictures/shop to exist before the file
    // is opened.
    std::filesystem::create_directories(path.parent_path());
    auto png = picture.ToPng();
    std::ofstream(path, std::ios::binary).write(reinterpret_cast<const char*>(png.data()), std::ssize(png));
    return picture;
}
