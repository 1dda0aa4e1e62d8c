#pragma once

#include "engine/core/Object.h"
#include "engine/scene/SceneObject.h"

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// A set of root objects that came together and go together.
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
/// Takes the root objects, made as templates, into a new scene in the next frame's scene step. `loaded` follows the
/// last OnEnable directly, before anything of it is drawn.
void Add(std::string name, std::vector<SceneObject*> roots, Loaded loaded = {});
/// Its objects end in this frame's destruction step; `unloaded` comes in a later frame.
void Unload(Scene& scene, Unloaded unloaded = {});
/// Whoever loaded a scene learns here that it was unloaded, by whomever.
void OnUnloaded(std::function<void(const Scene&)> handler);

/// Moves a root object out of its scene, to live until the program ends. Others are refused.
void Persist(SceneObject& object);

}  // namespace Scenes

/// Whether `a` comes first: scenes in load order, persistent objects last, parents before children, siblings in order.
bool IsEarlier(const Component& a, const Component& b);

/// Searches all loaded scenes and the persistent objects, in scene order; inactive objects don't count.
using ComponentTest = bool (*)(Component&);
void VisitActive(const std::type_info& type, ComponentTest matches, const std::function<bool(Component&)>& visit);

template <class T>
std::vector<T*> FindAll() {
    std::vector<T*> all;
    VisitActive(
        typeid(T), [](Component& c) { return dynamic_cast<T*>(&c) != nullptr; },
        [&all](Component& component) {
            all.push_back(dynamic_cast<T*>(&component));
            return true;
        });
    return all;
}

template <class T>
T* FindFirst() {
    T* first = nullptr;
    VisitActive(
        typeid(T), [](Component& c) { return dynamic_cast<T*>(&c) != nullptr; },
        [&first](Component& component) {
            first = dynamic_cast<T*>(&component);
            return false;
        });
    return first;
}

}  // namespace engine
