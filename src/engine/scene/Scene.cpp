#include "engine/scene/Scene.h"

#include "engine/core/Callback.h"
#include "engine/core/StaticState.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <typeindex>
#include <unordered_map>

namespace engine {

Scene::Scene(std::string name) { SetName(std::move(name)); }

std::vector<SceneObject*> Scene::Roots() const {
    std::vector<SceneObject*> roots;
    for (Transform* root : _roots) roots.push_back(&root->Owner());
    return roots;
}

// ---- The list of scenes
// ----------------------------------------------------------------------------------------------------

namespace {

struct Wanted {
    std::string name;
    std::vector<SceneObject*> roots;
    Scenes::Loaded loaded;
};
struct State {
    std::vector<Scene*> loaded;
    Scene* persistent = nullptr;
    std::vector<Wanted> wanted;
    std::vector<Scenes::Unloaded> unloaded;
    std::vector<std::function<void(const Scene&)>> watchers;
};
StaticState<State> state;

}  // namespace

int Scenes::Count() { return static_cast<int>(state->loaded.size()); }
Scene& Scenes::At(int index) { return *state->loaded.at(index); }

Scene* Scenes::Find(std::string_view name) {
    for (Scene* scene : state->loaded)
        if (scene->Name() == name) return scene;
    return nullptr;
}

Scene& Scenes::Main() {
    if (state->loaded.empty()) Lifecycle::OpenScene("Main");
    return *state->loaded.front();
}

std::vector<Scene*> Scenes::AllWithPersistent() {
    std::vector<Scene*> all = state->loaded;
    if (state->persistent) all.push_back(state->persistent);
    return all;
}

Scene& Lifecycle::OpenScene(std::string name) {
    auto* scene = new Scene(std::move(name));
    scene->_isLoaded = true;
    return *state->loaded.emplace_back(scene);
}

void Scenes::Add(std::string name, std::vector<SceneObject*> roots, Loaded loaded) {
    state->wanted.push_back({std::move(name), std::move(roots), std::move(loaded)});
}

void Scenes::Unload(Scene& scene, Unloaded unloaded) {
    if (!scene.IsLoaded()) return;
    Lifecycle::Mark(scene, [unloaded = std::move(unloaded)] {
        if (unloaded) state->unloaded.push_back(unloaded);
    });
}

void Scenes::OnUnloaded(std::function<void(const Scene&)> handler) { state->watchers.push_back(std::move(handler)); }

void Scenes::Step() {
    for (const Unloaded& unloaded : std::exchange(state->unloaded, {})) Guarded("scene unloaded", unloaded);
    for (Wanted& wanted : std::exchange(state->wanted, {})) {
        Scene& scene = Lifecycle::OpenScene(std::move(wanted.name));
        Lifecycle::PutInto(wanted.roots, &scene);
        if (wanted.loaded) Guarded("scene loaded", [&] { wanted.loaded(scene); });
    }
}

void Lifecycle::CloseScene(Scene& scene) {
    if (!scene._isLoaded) return;
    End(scene.Roots());
    scene._isLoaded = false;
    std::erase(state->loaded, &scene);
    for (const auto& watcher : state->watchers) Guarded("scene unloaded", [&] { watcher(scene); });
    scene.MarkDestroyed();
}

void Scenes::Persist(SceneObject& object) {
    if (object.Parent()) {
        Log::Error("Only a root object can be kept when its scene goes.", &object);
        return;
    }
    if (!state->persistent) state->persistent = new Scene("Persistent");
    Lifecycle::PutInto({&object}, state->persistent);
}

void Lifecycle::CloseAll() {
    // What was asked for and never came.
    for (const Wanted& wanted : std::exchange(state->wanted, {}))
        for (SceneObject* root : wanted.roots) DestroyNow(root);
    while (!state->loaded.empty()) CloseScene(*state->loaded.back());
    if (Scene* persistent = std::exchange(state->persistent, nullptr)) {
        End(persistent->Roots());
        persistent->MarkDestroyed();
    }
}

// ---- Searching
// -------------------------------------------------------------------------------------------------------------

namespace {

struct Kind {
    std::vector<Component*> members;
};
struct Index {
    std::vector<std::unique_ptr<Kind>> kinds;
    std::unordered_map<std::type_index, Kind*> byType;
    /// For each type that was asked for, whether each kind is also of it. Only a living member can tell.
    std::unordered_map<std::type_index, std::vector<std::optional<bool>>> answers;
};
StaticState<Index> componentIndex;

}  // namespace

void ComponentIndex::Add(Component& component) {
    Kind*& kind = componentIndex->byType[typeid(component)];
    if (!kind) kind = componentIndex->kinds.emplace_back(std::make_unique<Kind>()).get();
    component._indexInType = static_cast<int>(kind->members.size());
    kind->members.push_back(&component);
}

void ComponentIndex::Remove(Component& component) {
    if (component._indexInType < 0) return;
    auto& members = componentIndex->byType[typeid(component)]->members;
    members[component._indexInType] = members.back();
    members[component._indexInType]->_indexInType = component._indexInType;
    members.pop_back();
    component._indexInType = -1;
}

static std::vector<int> PlaceInOrder(const Component& component) {
    std::vector<int> place;
    const SceneObject& owner = component.Owner();
    auto components = owner.Components();
    place.push_back(static_cast<int>(std::find(components.begin(), components.end(), &component) - components.begin()));
    place.push_back(-1);  // an object's own components come before its children
    for (const Transform* at = &owner.GetTransform(); at; at = at->Parent()) place.push_back(at->SiblingIndex());
    auto scenes = Scenes::AllWithPersistent();
    place.push_back(static_cast<int>(std::find(scenes.begin(), scenes.end(), owner.Scene()) - scenes.begin()));
    std::reverse(place.begin(), place.end());
    return place;
}

bool IsEarlier(const Component& a, const Component& b) { return PlaceInOrder(a) < PlaceInOrder(b); }

std::vector<Component*> ComponentIndex::Active(const std::type_info& type, Test test) {
    auto& answers = componentIndex->answers[type];
    answers.resize(componentIndex->kinds.size());
    std::vector<std::pair<std::vector<int>, Component*>> found;
    for (std::size_t i = 0; i < answers.size(); ++i) {
        const auto& members = componentIndex->kinds[i]->members;
        if (members.empty()) continue;
        if (!answers[i]) answers[i] = test(*members.front());
        if (!*answers[i]) continue;
        for (Component* component : members)
            if (component->Owner().IsActiveInHierarchy()) found.emplace_back(std::vector<int>(), component);
    }
    if (found.size() > 1) {
        for (auto& [place, component] : found) place = PlaceInOrder(*component);
        std::sort(found.begin(), found.end());
    }
    std::vector<Component*> components;
    for (auto& [place, component] : found) components.push_back(component);
    return components;
}

Component* ComponentIndex::FirstActive(const std::type_info& type, Test test) {
    auto all = Active(type, test);
    return all.empty() ? nullptr : all.front();
}

}  // namespace engine
