#pragma once

#include "engine/core/Object.h"

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

namespace engine {

class Component;
class Scene;
class Transform;
struct TypeInfo;

/// A node of a scene: a name, a transform and components. Trees of them outside any scene are templates.
class SceneObject final : public Object {
public:
    /// A new, active object without parent, in the first scene.
    static SceneObject& New(std::string name);
    static SceneObject& New(std::string name, SceneObject& parent);
    /// One outside any scene, with a RectTransform if asked; no hook runs before it is put into a scene.
    static SceneObject& NewTemplate(std::string name, bool withRect = false);
    ~SceneObject() override;

    const std::string& Tag() const { return _tag; }
    void SetTag(std::string tag) { _tag = std::move(tag); }
    int Layer() const { return _layer; }
    void SetLayer(int layer);
    void SetLayerBelow(int layer);  ///< this object and all descendants

    /// The object's own flag, and whether all its ancestors are active too.
    bool IsActive() const { return _isActive; }
    bool IsActiveInHierarchy() const { return _isActiveInHierarchy; }
    void SetActive(bool active);

    bool InScene() const { return _scene != nullptr; }
    engine::Scene* Scene() const { return _scene; }
    Transform& GetTransform() const { return *_transform; }
    SceneObject* Parent() const;
    /// Names from the root down, joined by "/": the identity of items and places in saves.
    std::string Path() const;

    /// Components, by type, base type or interface; disabled ones count.
    std::span<Component* const> Components() const { return _components; }
    template <class T>
    T* Get() const {
        return First<T>([this](auto found) { VisitOwn(found); });
    }
    template <class T>
    std::vector<T*> GetAll() const {
        return All<T>([this](auto found) { VisitOwn(found); });
    }
    template <class T>
    T& Add();
    template <class T>
    T& GetOrAdd();
    Component& Add(const TypeInfo& type);

    /// On this object or its nearest ancestor that has one.
    template <class T>
    T* InParents() const {
        return First<T>([this](auto found) { VisitParents(found); });
    }
    /// On this object and all below it, depth first; inactive objects only if asked for.
    template <class T>
    T* Below(bool includeInactive = false) const {
        return First<T>([=, this](auto found) { VisitBelow(includeInactive, found); });
    }
    template <class T>
    std::vector<T*> AllBelow(bool includeInactive = false) const {
        return All<T>([=, this](auto found) { VisitBelow(includeInactive, found); });
    }
    /// On the direct children only.
    template <class T>
    std::vector<T*> InChildren(bool includeInactive = false) const {
        return All<T>([=, this](auto found) { VisitChildren(includeInactive, found); });
    }

private:
    friend class Component;
    friend class Lifecycle;
    friend class Transform;
    friend class CopyMaker;

    /// Returns true to continue with the next component.
    using Visitor = std::function<bool(Component&)>;
    explicit SceneObject(std::string name);
    bool VisitOwn(const Visitor& visit) const;
    void VisitParents(const Visitor& visit) const;
    bool VisitBelow(bool includeInactive, const Visitor& visit) const;
    void VisitChildren(bool includeInactive, const Visitor& visit) const;
    Component& Add(const std::type_info& type);
    Component& GetOrAdd(const std::type_info& type);
    void TakeTransform(Transform& transform);

    template <class T>
    static T* Cast(Component& component);
    template <class T, class Visit>
    static T* First(Visit visit) {
        T* first = nullptr;
        visit(Visitor([&first](Component& component) { return !(first = Cast<T>(component)); }));
        return first;
    }
    template <class T, class Visit>
    static std::vector<T*> All(Visit visit) {
        std::vector<T*> all;
        visit(Visitor([&all](Component& component) {
            if (T* found = Cast<T>(component)) all.push_back(found);
            return true;
        }));
        return all;
    }

    std::string _tag;
    int _layer = 0;
    bool _isActive = true;
    bool _isActiveInHierarchy = false;
    bool _isMarked = false;  ///< waits for the destruction step
    engine::Scene* _scene = nullptr;
    Transform* _transform = nullptr;
    ObjectHold _transformMemory;
    std::vector<Component*> _components;  ///< the transform first
};

/// Destroys an object with its descendants, or a component, at the end of the frame; until then it works as before.
void Destroy(SceneObject* object);
void Destroy(Component* component);
/// The same inside the call.
void DestroyNow(SceneObject* object);
void DestroyNow(Component* component);
template <class T>
void Destroy(const Ref<T>& target) {
    Destroy(target.Get());
}
template <class T>
void DestroyNow(const Ref<T>& target) {
    DestroyNow(target.Get());
}

/// A copy of a template or of a live object, with all below it, under `parent` or in the first scene. References inside
/// the tree point into the copy. It is awake when the call returns, unless it or its parent is inactive.
SceneObject& Clone(const SceneObject& source, SceneObject* parent = nullptr);
/// A copy that stays outside any scene.
SceneObject& CloneTemplate(const SceneObject& source);
template <class T>
    requires std::is_base_of_v<Component, T>
T& Clone(const T& source, SceneObject* parent = nullptr);

}  // namespace engine

#include "engine/scene/SceneObject.inl.h"
