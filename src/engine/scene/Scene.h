#pragma once

#include "engine/core/Object.h"
#include "engine/scene/SceneObject.h"

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// A set of root objects that are loaded and unloaded together.
class Scene final : public Object {
public:
    explicit Scene(std::string name);
    bool IsLoaded() const { return _isLoaded; }
    std::vector<SceneObject*> Roots() const;
    /// On the root objects only, inactive ones too.
    template <class T>
    T* OnRoots() const {
        for (SceneObject* root : Roots())
            if (T* found = root->Get<T>()) return found;
        return nullptr;
    }

private:
    friend class Lifecycle;
    friend class Transform;
    bool _isLoaded = false;
    std::vector<Transform*> _roots;
};

/// The loaded scenes, in load order. Loading and unloading never happen inside the call.
namespace Scenes {

int Count();
Scene& At(int index);
/// None when no loaded scene has that name.
Scene* Find(std::string_view name);
/// Where new objects go. There is always one, named "Main" until the program's own is loaded.
Scene& Main();

using Loaded = std::function<void(Scene&)>;
using Unloaded = std::function<void()>;
/// Adds template roots as a new scene in the next frame's scene step. `loaded` is called right after the last OnEnable,
/// before the scene is drawn.
void Add(std::string name, std::vector<SceneObject*> roots, Loaded loaded = {});
/// Its objects end in this frame's destruction step; `unloaded` comes in a later frame.
void Unload(Scene& scene, Unloaded unloaded = {});
/// The listed scenes, then the one that holds the persistent objects.
std::vector<Scene*> AllWithPersistent();
/// Carries out the requested loads and unloads; called by the frame loop.
void Step();
/// Registers a handler that is called for every unloaded scene.
void OnUnloaded(std::function<void(const Scene&)> handler);

/// Moves a root object out of its scene, to live until the program ends. Others are refused.
void Persist(SceneObject& object);

}  // namespace Scenes

/// Whether `a` comes first: scenes in load order, persistent objects last, parents before children, siblings in order.
bool IsEarlier(const Component& a, const Component& b);

/// All components in scenes, by type. It keeps the search for a missing singleton cheap.
class ComponentIndex {
public:
    using Test = bool (*)(const Component&);
    template <class T>
    static bool Is(const Component& component) {
        return dynamic_cast<const T*>(&component) != nullptr;
    }
    static std::vector<Component*> Active(const std::type_info& type, Test test);
    static Component* FirstActive(const std::type_info& type, Test test);

private:
    friend class Lifecycle;
    static void Add(Component& component);
    static void Remove(Component& component);
};

/// Searches all loaded scenes and the persistent objects, in scene order; inactive objects don't count.
template <class T>
std::vector<T*> FindAll() {
    std::vector<T*> all;
    for (Component* found : ComponentIndex::Active(typeid(T), &ComponentIndex::Is<T>))
        all.push_back(dynamic_cast<T*>(found));
    return all;
}

template <class T>
T* FindFirst() {
    return dynamic_cast<T*>(ComponentIndex::FirstActive(typeid(T), &ComponentIndex::Is<T>));
}

}  // namespace engine
