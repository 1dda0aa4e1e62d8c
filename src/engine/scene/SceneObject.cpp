/*
 * Builds, searches, ends and copies the objects of a scene tree. An object is made bare, gets its
 * transform through Add, and then joins a scene through Lifecycle::PutInto or a parent through
 * SetParent. The Visit methods walk the components on, above or below an object until the visitor
 * returns false, and the typed searches rest on them. Changes of the active flag and destruction
 * are handed to Lifecycle. Cloning builds the whole tree before it copies component fields.
 */
#include "engine/scene/SceneObject.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <set>

namespace engine {

// Construction.

SceneObject::SceneObject(std::string name) { SetName(std::move(name)); }
SceneObject::~SceneObject() = default;

SceneObject& SceneObject::NewTemplate(std::string name, bool withRect) {
    auto* object = new SceneObject(std::move(name));
    object->Add(withRect ? *Types::Find("RectTransform") : Types::Get(typeid(engine::Transform)));
    return *object;
}

SceneObject& SceneObject::New(std::string name) {
    SceneObject& object = NewTemplate(std::move(name));
    Lifecycle::PutInto({&object}, &Scenes::Main());
    return object;
}

SceneObject& SceneObject::New(std::string name, SceneObject& parent) {
    SceneObject& object = NewTemplate(std::move(name));
    object.GetTransform().SetParent(&parent.GetTransform(), false);
    return object;
}

void SceneObject::TakeTransform(engine::Transform& transform) {
    transform._ownerMemory = {};  // the object keeps its transform, not the other way round
    // A replacement takes over the former transform's place while `_transform` still points to the
    // former.
    if (_transform) transform.TakePlaceOf(*_transform);
    _transform = &transform;
    _transformMemory = ObjectHold(&transform);
}

Component& SceneObject::Add(const std::type_info& type) { return Add(Types::Get(type)); }

Component& SceneObject::GetOrAdd(const std::type_info& type) {
    // Types::IsA decides here, whereas the one-per-object test in Add compares for the exact type.
    for (Component* present : _components)
        if (Types::IsA(present->Type().Type, type)) return *present;
    return Add(type);
}

Component& SceneObject::Add(const TypeInfo& type) {
    if (type.IsOnePerObject)
        for (Component* present : _components)
            if (&present->Type() == &type) return *present;
    // Companions come first, so they have passed through Lifecycle::Added before this component
    // does.
    for (const std::type_info& companion : type.Companions) GetOrAdd(companion);

    if (!type.New) throw InvalidOperation("A " + type.Name + " can't be made.");
    auto* component = dynamic_cast<Component*>(type.New());
    if (!component) throw InvalidCast(type.Name + " is no component.");
    component->_owner = this;
    component->_ownerMemory = ObjectHold(this);
    component->_type = &type;
    if (auto* transform = dynamic_cast<engine::Transform*>(component)) {
        Component* former = _transform;
        TakeTransform(*transform);
        _components.insert(_components.begin(), transform);
        // The former ends after the new one has taken over, so GetTransform stays valid
        // throughout.
        if (former) Lifecycle::End(*former);
    } else {
        _components.push_back(component);
    }
    Lifecycle::Added(*component);
    return *component;
}

// State.

void SceneObject::SetLayer(int layer) {
    if (_layer == layer) return;
    _layer = layer;
    for (Component* component : _components) component->OnPresenceChanged();
}

void SceneObject::SetLayerBelow(int layer) {
    SetLayer(layer);
    // The children are visited even when this object has the layer already, as theirs may differ.
    for (engine::Transform* child : _transform->Children()) child->Owner().SetLayerBelow(layer);
}

void SceneObject::SetActive(bool active) {
    if (_isActive == active) return;
    _isActive = active;
    Lifecycle::RefreshActive({this});
}

SceneObject* SceneObject::Parent() const {
    engine::Transform* parent = _transform->Parent();
    return parent ? &parent->Owner() : nullptr;
}

std::string SceneObject::Path() const {
    const SceneObject* parent = Parent();
    // A child "Door" of the root "House" gives "House/Door". Siblings with the same name share one
    // path.
    return parent ? parent->Path() + "/" + Name() : Name();
}

// Searching.

bool SceneObject::VisitOwn(const Visitor& visit) const {
    return std::all_of(_components.begin(), _components.end(),
                       [&visit](Component* component) { return visit(*component); });
}

void SceneObject::VisitParents(const Visitor& visit) const {
    for (const SceneObject* at = this; at && at->VisitOwn(visit);) at = at->Parent();
}

bool SceneObject::VisitBelow(bool includeInactive, const Visitor& visit) const {
    // A skipped branch returns true, so the walk goes on with its siblings; false means that the
    // visitor has had enough, and is passed up to end the whole walk. Outside a scene the flag
    // isn't asked, so templates are searched whole.
    if (!includeInactive && _scene && !_isActiveInHierarchy) return true;
    if (!VisitOwn(visit)) return false;
    for (engine::Transform* child : _transform->Children())
        if (!child->Owner().VisitBelow(includeInactive, visit)) return false;
    return true;
}

void SceneObject::VisitChildren(bool includeInactive, const Visitor& visit) const {
    // Goes by the child's own flag, unlike VisitBelow: an active child of an inactive parent
    // counts.
    for (engine::Transform* child : _transform->Children())
        if ((includeInactive || child->Owner()._isActive) && !child->Owner().VisitOwn(visit)) return;
}

// Destruction.

void Destroy(SceneObject* object) {
    if (object && !object->IsDestroyed()) Lifecycle::Mark(*object);
}
void Destroy(Component* component) {
    if (component && !component->IsDestroyed()) Lifecycle::Mark(*component);
}
void DestroyNow(SceneObject* object) {
    if (object && !object->IsDestroyed()) Lifecycle::End(std::vector{object});
}
void DestroyNow(Component* component) {
    if (!component || component->IsDestroyed()) return;
    // The transform can't go alone, as GetTransform dereferences it unchecked. Replacing it
    // through Add calls Lifecycle::End directly and so doesn't meet this refusal.
    if (component == &component->GetTransform()) {
        Log::Error("An object cannot be without its transform.", component);
        return;
    }
    Lifecycle::End(*component);
}

// Copying.

/// Copies a tree in two rounds: first all objects and components, then their fields, whose references may point
/// anywhere in it.
class CopyMaker {
public:
    SceneObject& Copy(const SceneObject& source) {
        SceneObject& copy = CopyObject(source);
        // By now `_copies` holds the whole tree, including objects copied later than the ones that
        // refer to them. Types without a record get their enabled flag alone.
        for (const auto& [from, to] : _components) {
            to->SetEnabled(from->IsEnabled());
            if (const RecordType* record = from->Type().Record) record->Copy(WholeOf(*to), WholeOf(*from), _copies);
        }
        return copy;
    }

private:
    SceneObject& CopyObject(const SceneObject& source) {
        auto* copy = new SceneObject(source.Name());
        copy->_tag = source._tag;
        copy->_layer = source._layer;
        copy->_isActive = source._isActive;
        _copies.Add(source, *copy);
        for (Component* component : source._components) {
            // The copies of companions are there already.
            Component* twin = FindUncopied(*copy, component->Type());
            if (!twin) twin = &copy->Add(component->Type());
            _copies.Add(*component, *twin);
            _made.insert(twin);
            _components.emplace_back(component, twin);
        }
        copy->GetTransform().CopyPlace(source.GetTransform());
        // Each child is copied with all below it before it joins its parent.
        for (Transform* child : source.GetTransform().Children())
            CopyObject(child->Owner()).GetTransform().SetParent(&copy->GetTransform(), false);
        return *copy;
    }

    // `_made` keeps a twin from being paired twice. Where an object has two components of type T,
    // the first finds none and Add makes t1; the second skips t1, and Add makes t2. A companion
    // made by an earlier Add isn't in `_made` yet, so it is taken instead of adding a duplicate.
    Component* FindUncopied(const SceneObject& copy, const TypeInfo& type) const {
        for (Component* present : copy._components)
            if (&present->Type() == &type && !_made.contains(present)) return present;
        return nullptr;
    }

    CopyMap _copies;
    std::set<const Component*> _made;
    std::vector<std::pair<const Component*, Component*>> _components;
};

SceneObject& CloneTemplate(const SceneObject& source) { return CopyMaker().Copy(source); }

SceneObject& Clone(const SceneObject& source, SceneObject* parent) {
    // Flags and fields are copied before the tree joins a scene or parent, so hooks that run from
    // there on see the copied values.
    SceneObject& copy = CopyMaker().Copy(source);
    if (parent)
        copy.GetTransform().SetParent(&parent->GetTransform(), false);
    else
        Lifecycle::PutInto({&copy}, &Scenes::Main());
    return copy;
}

}  // namespace engine
