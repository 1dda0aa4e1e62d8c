#include "engine/scene/Layer.h"

#include <utility>

namespace engine::Layer {

static constexpr std::pair<std::string_view, int> names[] = {
    {"Default", Default},
    {"IgnoredByRays", IgnoredByRays},
    {"UI", UI},
    {"Stuff", Stuff},
    {"Shelf", Shelf},
    {"Box", Box},
    {"FurnitureBox", FurnitureBox},
    {"Furniture", Furniture},
    {"DynamicObjects", DynamicObjects},
    {"RoomButtons", RoomButtons},
    {"OnlyPhysics", OnlyPhysics},
};

int Find(std::string_view name) {
    for (const auto& [known, layer] : names)
        if (known == name) return layer;
    return -1;
}

std::string_view NameOf(int layer) {
    for (const auto& [known, number] : names)
        if (number == layer) return known;
    return "";
}

}  // namespace engine::Layer
