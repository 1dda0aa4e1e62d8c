#pragma once

#include "engine/scene/Component.h"

#include <vector>

namespace engine {

class Scene;

/// Calls the hooks of components in the order that the game relies on. Only the engine knows it.
class Lifecycle {
public:
    // The steps of a frame.
    static void RunStarts();
    static void Update();
    static void LateUpdate();
    static void DestroyMarked();

    static void ApplicationPause(bool paused);
    static void ApplicationQuit();

    /// Gives a tree its scene, or takes it away, and wakes or disables what that touches.
    static void PutInto(SceneObject& root, Scene* scene);
    /// After a flag or a parent has changed: brings "active in the hierarchy" up to date below `root`.
    static void RefreshActive(SceneObject& root);
    static void Added(Component& component);
    static void EnabledChanged(Component& component);

    static void Mark(SceneObject& object);
    static void Mark(Component& component);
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
    template <class Call> static void Run(Component& component, const char* hook, Call&& call);
};

}  // namespace engine
