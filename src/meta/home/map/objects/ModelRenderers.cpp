/*
 * Collects the renderers of a model spread over several scene objects, and joins their boxes.
 */
#include "meta/home/map/objects/ModelRenderers.h"

#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

namespace home {

// The objects are searched one by one, so a renderer below two of them is listed twice.
std::vector<engine::Renderer*> GetModelRenderers(const std::vector<engine::SceneObject*>& objects,
                                                 bool includeInactive) {
    std::vector<engine::Renderer*> renderers;
    for (const engine::SceneObject* object : objects)
        for (engine::Renderer* renderer : object->AllBelow<engine::Renderer>(includeInactive))
            if (renderer->Kind() != engine::RendererKind::Particles) renderers.push_back(renderer);
    return renderers;
}

// A repeated renderer doesn't matter here, as joining the same box again changes nothing.
engine::Bounds GetModelBounds(const std::vector<engine::SceneObject*>& objects) {
    engine::Bounds bounds;
    for (const engine::Renderer* renderer : GetModelRenderers(objects, false)) bounds.Join(renderer->Bounds());
    return bounds;
}

}  // namespace home
