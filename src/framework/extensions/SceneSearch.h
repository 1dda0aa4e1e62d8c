#pragma once

#include "engine/scene/Scene.h"

#include <string>
#include <vector>

namespace engine {
class Animator;
}

namespace framework {

// Searches of a single scene, or including inactive objects. Otherwise use the engine's faster FindFirst and FindAll.

template <class T>
std::vector<T*> FindObjectsInScene(const engine::Scene& scene, bool includeInactive = false) {  ///< unused
    std::vector<T*> all;
    for (const engine::SceneObject* root : scene.Roots())
        for (T* found : root->AllBelow<T>(includeInactive)) all.push_back(found);
    return all;
}
template <class T>
T* FindObjectInScene(const engine::Scene& scene, bool includeInactive = false) {
    for (const engine::SceneObject* root : scene.Roots())
        if (T* found = root->Below<T>(includeInactive)) return found;
    return nullptr;
}
/// The first T of the first loaded scene that has one.
template <class T>
T* FindObjectInOpenScenes(bool includeInactive = false) {
    for (int i = 0; i < engine::Scenes::Count(); ++i)
        if (T* found = FindObjectInScene<T>(engine::Scenes::At(i), includeInactive)) return found;
    return nullptr;
}

/// "Kitchen/Dresser/Drawer": the scene's name, and the object's path in it.
std::string GetObjectPathWithScene(const engine::SceneObject& object);
/// Logs a content error with the object's scene and path.
void LogError(const std::string& message, const engine::SceneObject& object);

/// Whether the clip has played to its end, and nothing else is beginning.
bool AnimationIsFinished(const engine::Animator& animator);

}  // namespace framework
