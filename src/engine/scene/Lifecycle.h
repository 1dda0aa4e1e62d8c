#pragma once

#include "engine/scene/Component.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {

class Scene;

/// Calls the hooks of components in the order that the game relies on. Internal to the engine.
class Lifecycle {
public:
    // The steps of a frame.
    static void RunStarts();
    static void Update();
    static void LateUpdate();
    static void DestroyMarked();

    static void ParticlesStopped(SceneObject& object);
    static void ApplicationPause(bool paused);
    static void ApplicationQuit();

    static Scene& OpenScene(std::string name);
    static void CloseScene(Scene& scene);
    static void CloseAll();
    /// Puts whole trees into a scene. All of them are there before the first hook runs.
    static void PutInto(const std::vector<SceneObject*>& roots, Scene* scene);
    /// After a flag or a parent has changed: brings "active in the hierarchy" up to date and runs the hooks that
    /// follow.
    static void RefreshActive(const std::vector<SceneObject*>& roots);
    static void Added(Component& component);
    static void EnabledChanged(Component& component);

    static void Mark(SceneObject& object);
    static void Mark(Component& component);
    static void Mark(Scene& scene, std::function<void()> closed);
    static void End(const std::vector<SceneObject*>& roots);
    static void End(Component& component);

    /// All components on and below an object, in scene order.
    static void Collect(const SceneObject& root, std::vector<Component*>& components);

private:
    static void Wake(Component& component);
    static void Enable(Component& component);
    static void Disable(Component& component);
    static void Finish(const std::vector<Component*>& components);
    static void SetActiveBelow(SceneObject& object, bool parentActive, std::vector<SceneObject*>& changed);
    static void Forget(SceneObject& object);
    static void RunUpdates(bool late);
    template <class Call>
    static void Run(Component& component, const char* hook, Call&& call);
};

}  // namespace engine
