#include "engine/scene/Lifecycle.h"

#include "engine/core/Callback.h"
#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/tasks/Routine.h"

#include <algorithm>

namespace engine {

namespace {

/// The components whose type has the hook, in call order. The list is sorted only after a change, so a still scene
/// costs one pass over an array.
struct UpdateList {
    std::vector<Component*> members;
    bool isSorted = true;

    void Remove(Component* component) {
        // A running step may be iterating over this array, so leave a gap.
        if (auto found = std::find(members.begin(), members.end(), component); found != members.end()) *found = nullptr;
        isSorted = false;
    }
};

struct Queues {
    UpdateList updates, lateUpdates;
    std::vector<Ref<Component>> starts;
    std::vector<Ref<Object>> marked;
    std::vector<std::pair<Ref<Scene>, std::function<void()>>> closing;
    std::uint64_t enableCount = 0;
};
StaticState<Queues> queues;

}  // namespace

template <class Call>
void Lifecycle::Run(Component& component, const char* hook, Call&& call) {
    try {
        call();
    } catch (...) {
        ReportException(component.Type().Name + "::" + hook + " of \"" + component.Owner().Path() + "\"");
    }
}

void Lifecycle::Collect(const SceneObject& root, std::vector<Component*>& components) {
    components.insert(components.end(), root._components.begin(), root._components.end());
    for (Transform* child : root._transform->_children) Collect(*child->_owner, components);
}

// Activation.

void Lifecycle::SetActiveBelow(SceneObject& object, bool parentActive, std::vector<SceneObject*>& changed) {
    bool active = parentActive && object._isActive && object._scene;
    if (object._isActiveInHierarchy == active) return;
    object._isActiveInHierarchy = active;
    changed.push_back(&object);
    for (Transform* child : object._transform->_children) SetActiveBelow(*child->_owner, active, changed);
}

void Lifecycle::RefreshActive(const std::vector<SceneObject*>& roots) {
    std::vector<SceneObject*> changed;
    for (SceneObject* root : roots)
        SetActiveBelow(*root, !root->Parent() || root->Parent()->_isActiveInHierarchy, changed);
    // Hooks may destroy, deactivate or move later components, so each is checked again before its turn. Their memory
    // stays valid until the end of the frame.
    std::vector<Component*> components;
    for (SceneObject* object : changed)
        components.insert(components.end(), object->_components.begin(), object->_components.end());
    for (Component* component : components) component->OnPresenceChanged();
    for (Component* component : components) {
        if (component->_owner->_isActiveInHierarchy) {
            Wake(*component);
        } else {
            Disable(*component);
            StopRoutines(component);
        }
    }
    for (SceneObject* object : changed)
        if (object->_isActiveInHierarchy) object->_transform->OnActivated();
}

void Lifecycle::PutInto(const std::vector<SceneObject*>& roots, Scene* scene) {
    auto setBelow = [scene](auto&& self, SceneObject& object) -> void {
        if (!object._scene)
            for (Component* component : object._components) ComponentIndex::Add(*component);
        object._scene = scene;
        for (Transform* child : object._transform->_children) self(self, *child->_owner);
    };
    for (SceneObject* root : roots) {
        if (!root->Parent()) {
            root->_transform->Detach();
            root->_transform->AttachTo(nullptr, scene);
        }
        setBelow(setBelow, *root);
    }
    RefreshActive(roots);
}

void Lifecycle::Added(Component& component) {
    if (component._owner->_scene) ComponentIndex::Add(component);
    component.OnPresenceChanged();
    if (component._owner->_isActiveInHierarchy) Wake(component);
}

void Lifecycle::EnabledChanged(Component& component) {
    component.OnPresenceChanged();
    if (component.IsWorking() && component._wasAwake)
        Enable(component);
    else
        Disable(component);
}

void Lifecycle::Wake(Component& component) {
    if (component._hasEnded || !component._owner->_isActiveInHierarchy) return;
    if (!component._wasAwake) {
        component._wasAwake = true;
        Run(component, "Awake", [&] { component.Awake(); });
    }
    Enable(component);
}

void Lifecycle::Enable(Component& component) {
    if (component._isEnabledNow || component._hasEnded || !component.IsWorking()) return;
    component._isEnabledNow = true;
    component._enabledAt = ++queues->enableCount;
    const TypeInfo& type = component.Type();
    for (auto [wanted, list] :
         {std::pair{type.HasUpdate, &queues->updates}, {type.HasLateUpdate, &queues->lateUpdates}}) {
        if (!wanted) continue;
        list->members.push_back(&component);
        list->isSorted = false;
    }
    if (!component._wasStarted) queues->starts.push_back(&component);
    Run(component, "OnEnable", [&] { component.OnEnable(); });
}

void Lifecycle::Disable(Component& component) {
    if (!component._isEnabledNow) return;
    component._isEnabledNow = false;
    queues->updates.Remove(&component);
    queues->lateUpdates.Remove(&component);
    Run(component, "OnDisable", [&] { component.OnDisable(); });
}

// The frame.

void Lifecycle::ParticlesStopped(SceneObject& object) {
    std::vector<Ref<Component>> all(object._components.begin(), object._components.end());
    for (const Ref<Component>& component : all)
        if (component) Run(*component, "OnParticlesStopped", [&] { component->OnParticlesStopped(); });
}

void Lifecycle::RunStarts() {
    // Those that become active meanwhile join the end.
    for (std::size_t i = 0; i < queues->starts.size(); ++i) {
        Ref<Component> next = queues->starts[i];
        if (!next || !next->_isEnabledNow || next->_wasStarted) continue;
        next->_wasStarted = true;
        Run(*next, "Start", [&] { next->Start(); });
    }
    queues->starts.clear();
}

void Lifecycle::RunUpdates(bool late) {
    UpdateList& list = late ? queues->lateUpdates : queues->updates;
    if (!list.isSorted) {
        std::erase(list.members, nullptr);
        std::stable_sort(list.members.begin(), list.members.end(), [](const Component* a, const Component* b) {
            return std::pair(a->_type->UpdateOrder, a->_enabledAt) < std::pair(b->_type->UpdateOrder, b->_enabledAt);
        });
        list.isSorted = true;
    }
    const std::size_t count = list.members.size();  // one that is enabled from now on misses this step
    for (std::size_t i = 0; i < count; ++i) {
        Component* component = list.members[i];
        if (!component || !component->_wasStarted) continue;
        if (late)
            Run(*component, "LateUpdate", [&] { component->LateUpdate(); });
        else
            Run(*component, "Update", [&] { component->Update(); });
    }
}

void Lifecycle::Update() { RunUpdates(false); }
void Lifecycle::LateUpdate() { RunUpdates(true); }

// Destruction.

void Lifecycle::Mark(SceneObject& object) {
    if (!std::exchange(object._isMarked, true)) queues->marked.push_back(&object);
}
void Lifecycle::Mark(Component& component) {
    if (!std::exchange(component._isMarked, true)) queues->marked.push_back(&component);
}

void Lifecycle::Mark(Scene& scene, std::function<void()> closed) {
    queues->closing.emplace_back(&scene, std::move(closed));
}

void Lifecycle::DestroyMarked() {
    while (!queues->marked.empty() || !queues->closing.empty()) {
        for (const auto& [scene, closed] : std::exchange(queues->closing, {})) {
            if (scene) CloseScene(*scene);
            closed();
        }
        for (const Ref<Object>& marked : std::exchange(queues->marked, {})) {
            if (auto object = As<SceneObject>(marked))
                DestroyNow(object);
            else if (auto component = As<Component>(marked))
                DestroyNow(component);
        }
    }
}

void Lifecycle::Finish(const std::vector<Component*>& components) {
    for (Component* component : components) Disable(*component);
    for (Component* component : components) {
        if (std::exchange(component->_hasEnded, true)) continue;
        if (component->_wasAwake) Run(*component, "OnDestroy", [&] { component->OnDestroy(); });
        Disable(*component);  // if a hook has enabled it again
        StopRoutines(component);
        ComponentIndex::Remove(*component);
    }
    for (Component* component : components) component->OnPresenceChanged();
}

void Lifecycle::End(const std::vector<SceneObject*>& roots) {
    // A hook may add objects below the roots; they are destroyed too.
    for (;;) {
        std::vector<Component*> components;
        for (SceneObject* root : roots) Collect(*root, components);
        std::erase_if(components, [](Component* component) { return component->_hasEnded; });
        if (components.empty()) break;
        Finish(components);
    }
    for (SceneObject* root : roots) {
        if (root->IsDestroyed()) continue;
        root->_transform->Detach();
        Forget(*root);
    }
}

void Lifecycle::Forget(SceneObject& object) {
    for (Transform* child : object._transform->_children) Forget(*child->_owner);
    for (Component* component : object._components) component->MarkDestroyed();
    object._components.clear();
    object._isActiveInHierarchy = false;
    object.MarkDestroyed();
}

void Lifecycle::End(Component& component) {
    Finish({&component});
    if (component.IsDestroyed()) return;
    std::erase(component._owner->_components, &component);
    component.MarkDestroyed();
}

// The program.

static std::vector<Component*> AllAwake() {
    std::vector<Component*> all;
    for (Scene* scene : Scenes::AllWithPersistent())
        for (SceneObject* root : scene->Roots()) Lifecycle::Collect(*root, all);
    std::erase_if(all, [](Component* component) { return !component->IsAwake(); });
    return all;
}

void Lifecycle::ApplicationPause(bool paused) {
    for (Component* component : AllAwake())
        if (!component->_hasEnded)
            Run(*component, "OnApplicationPause", [&] { component->OnApplicationPause(paused); });
}

void Lifecycle::ApplicationQuit() {
    for (Component* component : AllAwake())
        if (!component->_hasEnded) Run(*component, "OnApplicationQuit", [&] { component->OnApplicationQuit(); });
    std::vector<SceneObject*> roots;
    for (Scene* scene : Scenes::AllWithPersistent())
        for (SceneObject* root : scene->Roots()) roots.push_back(root);
    End(roots);
}

}  // namespace engine
