/*
 * Records the hooks that components receive as "object.Hook" and compares their sequence with the
 * expected one. Every Probe hook goes through Called, which logs it and then runs the action a
 * test has set for that name, so tests can destroy, activate or throw from inside a hook. Make
 * builds objects that stay asleep until Load puts them into a scene and runs one step. Log and
 * actions are global, so the fixture empties them between tests.
 */
#include "engine/Engine.h"
#include "engine/core/Errors.h"
#include "engine/data/Types.h"
#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

#include <gmock/gmock.h>

#include <functional>
#include <map>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::vector<std::string> calls;
/// What a hook does besides being recorded: "a.Awake" on object "a".
std::map<std::string, std::function<void(Component&)>> actions;

class Probe : public Component {
protected:
    void Awake() override { Called("Awake"); }
    void OnEnable() override { Called("OnEnable"); }
    void OnDisable() override { Called("OnDisable"); }
    void Start() override { Called("Start"); }
    void Update() override { Called("Update"); }
    void LateUpdate() override { Called("LateUpdate"); }
    void OnDestroy() override { Called("OnDestroy"); }
    void OnApplicationPause(bool paused) override { Called(paused ? "Pause" : "Resume"); }
    void OnApplicationQuit() override { Called("Quit"); }

private:
    void Called(const std::string& hook) {
        // Logged before the action runs, so a hook that throws or destroys its own object still
        // appears.
        calls.push_back(Name() + "." + hook);
        if (auto action = actions.find(calls.back()); action != actions.end()) {
            // A copy keeps the function alive even if it changes the map while it runs.
            auto run = action->second;
            run(*this);
        }
    }
    FIELDS(Probe)
};
REGISTER_TYPE(Probe)

class EarlyProbe : public Probe {
public:
    // Lower orders are updated first, which puts this type ahead of Probe.
    static constexpr int UpdateOrder = -100;
    FIELDS(EarlyProbe)
};
REGISTER_TYPE(EarlyProbe)

class LifecycleTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Start({});
        Forget();
    }
    void TearDown() override {
        Engine::Stop();
        Forget();
        actions.clear();
    }

    static void Forget() { calls.clear(); }
    static std::vector<std::string> Take() { return std::exchange(calls, {}); }
    template <class T = Probe>
    static SceneObject& Make(const std::string& name, SceneObject* parent = nullptr) {
        // A template doesn't wake when the Probe is added, so a test can still deactivate it or
        // give it children before any hook runs.
        SceneObject& object = SceneObject::NewTemplate(name);
        object.Add<T>();
        if (parent) object.GetTransform().SetParent(&parent->GetTransform(), false);
        return object;
    }
    static void Load(std::vector<SceneObject*> roots) {
        Scenes::Add("Test", std::move(roots));
        Engine::Step(0.1f);
    }
};

TEST_F(LifecycleTest, AWholeSceneWakesBeforeAnythingStarts) {
    SceneObject& a = Make("a");
    Make("a1", &a);
    SceneObject& b = Make("b");
    b.SetActive(false);
    // Both active probes can be found during the very first Awake, before a1 has woken. The
    // inactive b isn't counted.
    actions["a.Awake"] = [](Component&) { EXPECT_EQ(FindAll<Probe>().size(), 2u); };
    Load({&a, &b});
    EXPECT_THAT(Take(), ElementsAre("a.Awake", "a.OnEnable", "a1.Awake", "a1.OnEnable", "a.Start", "a1.Start",
                                    "a.Update", "a1.Update", "a.LateUpdate", "a1.LateUpdate"));
    b.SetActive(true);
    EXPECT_THAT(Take(), ElementsAre("b.Awake", "b.OnEnable"));
}

TEST_F(LifecycleTest, AHookMayDestroyOrDeactivateWhatComesLater) {
    SceneObject& a = Make("a");
    SceneObject& gone = Make("gone", &a);
    SceneObject& later = Make("later", &a);
    // Runs before either child has had its turn: gone must never wake, and later must wait until
    // it is activated.
    actions["a.Awake"] = [&](Component&) {
        DestroyNow(&gone);
        later.SetActive(false);
    };
    Load({&a});
    EXPECT_THAT(Take(), ElementsAre("a.Awake", "a.OnEnable", "a.Start", "a.Update", "a.LateUpdate"));
    later.SetActive(true);
    EXPECT_THAT(Take(), ElementsAre("later.Awake", "later.OnEnable"));
}

TEST_F(LifecycleTest, AComponentMayEndItselfInAnyHook) {
    for (std::string hook : {"Awake", "OnEnable", "Start", "Update", "LateUpdate", "OnDisable", "OnDestroy"}) {
        actions = {{"x." + hook, [](Component& self) {
                        Ref<Component> me = &self;
                        DestroyNow(&self.Owner());
                        EXPECT_FALSE(self.Name().empty());  // its memory is still there
                    }}};
        SceneObject& x = Make("x");
        SceneObject& y = Make("y");
        Ref<SceneObject> object = &x;
        Load({&x, &y});
        // For the hooks up to LateUpdate the object has already ended itself. OnDisable and
        // OnDestroy haven't run yet, so this call sets them off, and the action then destroys the
        // object a second time from within.
        if (object) DestroyNow(object);
        EXPECT_FALSE(object) << hook;
        EXPECT_THAT(Take(), testing::Contains("y.LateUpdate")) << hook;
        // Makes room for the next round, which loads a scene of the same name.
        Scenes::Unload(*Scenes::Find("Test"));
        Engine::Step(0.1f);
    }
}

TEST_F(LifecycleTest, WhatAHookThrowsStopsNobodyElse) {
    SceneObject& a = Make("a");
    SceneObject& b = Make("b");
    // The exception ends only this one call: b still starts, and a itself goes on to its Update.
    actions["a.Start"] = [](Component&) { throw std::runtime_error("broken"); };
    Load({&a, &b});
    EXPECT_THAT(Take(), ElementsAre("a.Awake", "a.OnEnable", "b.Awake", "b.OnEnable", "a.Start", "b.Start", "a.Update",
                                    "b.Update", "a.LateUpdate", "b.LateUpdate"));
}

TEST_F(LifecycleTest, UpdatesFollowTheTypesOrderThenThatOfEnabling) {
    SceneObject& a = Make("a");
    SceneObject& camera = Make<EarlyProbe>("camera");
    Load({&a, &camera});
    a.Get<Probe>()->SetEnabled(false);
    SceneObject& b = Make("b");
    Load({&b});
    // Enabling again puts a behind b, although a was made and loaded first.
    a.Get<Probe>()->SetEnabled(true);
    // This step is dropped from the log so that the comparison sees one whole frame after the
    // changes.
    Engine::Step(0.1f);
    Forget();
    Engine::Step(0.1f);
    EXPECT_THAT(Take(), ElementsAre("camera.Update", "b.Update", "a.Update", "camera.LateUpdate", "b.LateUpdate",
                                    "a.LateUpdate"));
}

TEST_F(LifecycleTest, EnabledDuringAStepMissesItAndStartsFirst) {
    SceneObject& a = Make("a");
    SceneObject& b = Make("b");
    b.SetActive(false);
    // b wakes at once, inside the Update of a, but gets no Start, Update or LateUpdate in this
    // step. Its Start opens the next one, ahead of all updates.
    actions["a.Update"] = [&](Component&) { b.SetActive(true); };
    Load({&a, &b});
    EXPECT_THAT(Take(),
                ElementsAre("a.Awake", "a.OnEnable", "a.Start", "a.Update", "b.Awake", "b.OnEnable", "a.LateUpdate"));
    actions.clear();
    Engine::Step(0.1f);
    EXPECT_THAT(Take(), ElementsAre("b.Start", "a.Update", "b.Update", "a.LateUpdate", "b.LateUpdate"));
}

TEST_F(LifecycleTest, DestroyWaitsForTheEndOfTheFrameAndEndsATreeTogether) {
    SceneObject& a = Make("a");
    SceneObject& a1 = Make("a1", &a);
    Load({&a});
    Forget();
    Ref<SceneObject> child = &a1;
    // OnDisable goes through the whole tree before the first OnDestroy, and references to the
    // child hold until then.
    actions["a.OnDestroy"] = [&](Component&) { EXPECT_TRUE(child); };
    Destroy(&a);
    // Asking twice must not end the object twice; each hook is expected once below.
    Destroy(&a);
    EXPECT_EQ(a1.Parent(), &a);
    Engine::Step(0.1f);
    EXPECT_THAT(Take(), ElementsAre("a.Update", "a1.Update", "a.LateUpdate", "a1.LateUpdate", "a.OnDisable",
                                    "a1.OnDisable", "a.OnDestroy", "a1.OnDestroy"));
    EXPECT_FALSE(child);
    EXPECT_THROW(child->Name(), MissingReference);
}

TEST_F(LifecycleTest, NeverActiveMeansNoOnDestroy) {
    SceneObject& hidden = Make("hidden");
    // Deactivated before loading, so Awake never runs, and without it none of the closing hooks do
    // either.
    hidden.SetActive(false);
    Load({&hidden});
    DestroyNow(&hidden);
    EXPECT_THAT(Take(), IsEmpty());
}

TEST_F(LifecycleTest, PauseAndQuitReachInactiveAndPersistentOnes) {
    SceneObject& a = Make("a");
    SceneObject& kept = Make("kept");
    Load({&a, &kept});
    Scenes::Persist(kept);
    a.SetActive(false);
    // The unloaded scene's objects last until a later step, so a still hears of the pause. By the
    // time of Quit it is gone, while kept has outlived its scene.
    Scenes::Unload(*Scenes::Find("Test"));
    Forget();
    Engine::Pause(true);
    EXPECT_THAT(Take(), ElementsAre("a.Pause", "kept.Pause"));
    Engine::Step(0.1f);  // nothing runs during a pause
    EXPECT_THAT(Take(), IsEmpty());
    Engine::Pause(false);
    Engine::Step(0.1f);
    Forget();
    // Only asks for the end: the next step still runs a full frame, then sends Quit, OnDisable and
    // OnDestroy.
    Engine::Quit();
    Engine::Step(0.1f);
    EXPECT_THAT(Take(), ElementsAre("kept.Update", "kept.LateUpdate", "kept.Quit", "kept.OnDisable", "kept.OnDestroy"));
    EXPECT_FALSE(Engine::IsRunning());
}

}  // namespace
}  // namespace engine
