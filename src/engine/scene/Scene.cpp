/*
 * Keeps the list of loaded scenes, the queues of load requests and unload callbacks, and an index
 * of components by concrete type. Scenes::Add just queues; Scenes::Step opens the scene, passes
 * its roots to Lifecycle::PutInto and then calls back. Unload goes through Lifecycle::Mark, and
 * CloseScene ends the objects before the scene leaves the list. The scene of persistent objects is
 * held apart, so Count, At, Find and Main don't see it. Searches sort their hits with IsEarlier.
 */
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

// The list of scenes.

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

// With duplicate names the scene loaded first wins.
Scene* Scenes::Find(std::string_view name) {
    for (Scene* scene : state->loaded)
        if (scene->Name() == name) return scene;
    return nullptr;
}

// The oldest scene still loaded: when it closes, the next in the list takes over. An empty list
// gets a new scene first, so `front` is valid.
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
    // The queue is swapped out before the walk, so a callback can request more without changing
    // the vector being walked. A load requested here still runs in this Step, as `wanted` is taken
    // afterwards; one requested from a `loaded` callback waits for the next.
    for (const Unloaded& unloaded : std::exchange(state->unloaded, {})) Guarded("scene unloaded", unloaded);
    for (Wanted& wanted : std::exchange(state->wanted, {})) {
        Scene& scene = Lifecycle::OpenScene(std::move(wanted.name));
        Lifecycle::PutInto(wanted.roots, &scene);
        if (wanted.loaded) Guarded("scene loaded", [&] { wanted.loaded(scene); });
    }
}

void Lifecycle::CloseScene(Scene& scene) {
    if (!scene._isLoaded) return;
    // The objects end while the scene still counts as loaded and is in the list; the watchers are
    // called once it is out, but before it is marked destroyed.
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
    // Loads that were requested and never ran.
    for (const Wanted& wanted : std::exchange(state->wanted, {}))
        for (SceneObject* root : wanted.roots) DestroyNow(root);
    while (!state->loaded.empty()) CloseScene(*state->loaded.back());
    // Comes last, so persistent objects outlast the listed scenes.
    if (Scene* persistent = std::exchange(state->persistent, nullptr)) {
        End(persistent->Roots());
        persistent->MarkDestroyed();
    }
}

// Searching.

namespace {

struct Kind {
    std::vector<Component*> members;
};
// A Kind's position in `kinds` is also its position in each vector of `answers`, so kinds are
// added at the end and keep their place even when empty.
struct Index {
    std::vector<std::unique_ptr<Kind>> kinds;
    std::unordered_map<std::type_index, Kind*> byType;
    /// For each queried type, whether each concrete type derives from it. Only a live instance can tell.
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
    // The last member fills the gap. With A, B, C and A removed, C moves to 0 and the list is C,
    // B. If the component is itself the last, these two lines write to itself, so its index must
    // be set to -1 afterwards.
    members[component._indexInType] = members.back();
    members[component._indexInType]->_indexInType = component._indexInType;
    members.pop_back();
    component._indexInType = -1;
}

static int DepthOf(const Transform& transform) {
    int depth = 0;
    for (const Transform* at = transform.Parent(); at; at = at->Parent()) ++depth;
    return depth;
}

bool IsEarlier(const Component& a, const Component& b) {
    const SceneObject &first = a.Owner(), &second = b.Owner();
    if (&first == &second) {
        const auto components = first.Components();
        return std::find(components.begin(), components.end(), &a) <
               std::find(components.begin(), components.end(), &b);
    }
    if (first.Scene() != second.Scene()) {
        const auto& scenes = state->loaded;  // without the one of the persistent objects, which is last
        return std::find(scenes.begin(), scenes.end(), first.Scene()) <
               std::find(scenes.begin(), scenes.end(), second.Scene());
    }
    // Walks up to the same depth, then to the common parent.
    const Transform *x = &first.GetTransform(), *y = &second.GetTransform();
    // At depths 3 and 1 `deeper` is 2: x climbs twice and the loop for y doesn't run.
    const int deeper = DepthOf(*x) - DepthOf(*y);
    for (int i = 0; i < deeper; ++i) x = x->Parent();
    for (int i = 0; i < -deeper; ++i) y = y->Parent();
    // One is an ancestor of the other; a negative `deeper` means that `a` is the higher one and
    // comes first.
    if (x == y) return deeper < 0;
    while (x->Parent() != y->Parent()) x = x->Parent(), y = y->Parent();
    // Siblings by now. Two roots end up here as well, since both parents are null.
    return x->SiblingIndex() < y->SiblingIndex();
}

std::vector<Component*> ComponentIndex::Active(const std::type_info& type, Test test) {
    auto& answers = componentIndex->answers[type];
    answers.resize(componentIndex->kinds.size());
    std::vector<Component*> found;
    for (std::size_t i = 0; i < answers.size(); ++i) {
        const auto& members = componentIndex->kinds[i]->members;
        if (members.empty()) continue;
        // The members of a kind share one concrete type, so the first answers for all, and the
        // answer is kept for later queries. A kind without members was skipped above and stays
        // unanswered until a query finds one.
        if (!answers[i]) answers[i] = test(*members.front());
        if (!*answers[i]) continue;
        for (Component* component : members)
            if (component->Owner().IsActiveInHierarchy()) found.push_back(component);
    }
    std::sort(found.begin(), found.end(), [](const Component* a, const Component* b) { return IsEarlier(*a, *b); });
    return found;
}

Component* ComponentIndex::FirstActive(const std::type_info& type, Test test) {
    auto all = Active(type, test);
    return all.empty() ? nullptr : all.front();
}

}  // namespace engine
