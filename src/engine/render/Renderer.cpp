#include "engine/render/Renderer.h"

#include "engine/core/StaticState.h"
#include "engine/scene/Transform.h"

#include <algorithm>

namespace engine {

namespace {

std::vector<Renderer*>& List() {
    static std::vector<Renderer*> renderers;
    return renderers;
}
StaticState<std::int64_t> drawnFrames;

}  // namespace

Renderer::Renderer() : _index(List().size()) { List().push_back(this); }

Renderer::~Renderer() {
    List()[_index] = List().back();
    List()[_index]->_index = _index;
    List().pop_back();
}

const std::vector<Renderer*>& Renderer::All() { return List(); }

engine::Bounds Renderer::Bounds() const { return LocalBounds().Transformed(GetTransform().LocalToWorld()); }

Material* Renderer::MaterialOf(int submesh) const {
    if (Materials.empty()) return nullptr;
    return Materials[std::min(static_cast<std::size_t>(submesh), Materials.size() - 1)].Get();
}

bool Renderer::IsVisible() const { return _seenInFrame == *drawnFrames; }
void Renderer::MarkVisible() const { _seenInFrame = *drawnFrames; }
void Renderer::BeginFrame() { ++*drawnFrames; }

}  // namespace engine
