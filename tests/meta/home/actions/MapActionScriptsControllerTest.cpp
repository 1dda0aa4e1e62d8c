/*
 * Checks the queue that runs the action scripts of the map one after another, and the creation of
 * scripts from ids. Scripts, callbacks and the queue's start and stop events all write into one
 * journal, so a test states the whole order of events as a list. A script goes into the queue,
 * runs as a routine while the engine steps, is reported to its callback and is then destroyed. The
 * last two tests turn to the repository, where an id leads to a script class, a component or a
 * resource.
 */
#include "meta/home/actions/MapActionScriptsController.h"

#include "engine/core/Errors.h"
#include "engine/data/Types.h"
#include "engine/scene/Scene.h"
#include "meta/home/actions/MapActionScriptsRepository.h"
#include "meta/home/actions/steps/ProgressionStepDefaultAction.h"
#include "meta/home/actions/steps/RepairObjectAction.h"
#include "support/ProgramTest.h"

namespace home {
namespace {

using engine::Routine;
using engine::Engine::Steps;
using testing::ElementsAre;
using Journal = std::vector<std::string>;

/// Takes 0.5 s, and writes down when it runs and when it is destroyed.
class NotingScript final : public IMapActionScript {
public:
    // The journal is kept by reference and is written to even in the destructor, so it has to
    // outlive the script.
    NotingScript(std::string name, Journal& journal) : _name(std::move(name)), _journal(journal) {}
    ~NotingScript() override { _journal.push_back("~" + _name); }
    bool IsComplete() const override { return false; }
    Routine Run() override {
        _journal.push_back(_name);
        co_yield engine::Seconds{0.5f};
        // Thrown after the wait, so the error comes up in the middle of a running routine and not
        // in the call that enqueued the script.
        if (_name == "faulty") throw engine::InvalidOperation("the script has failed");
    }

private:
    std::string _name;
    Journal& _journal;
};

// A script that lives on a scene object. Its routine is empty and ends at once.
class ComponentScript final : public engine::Component, public IMapActionScript {
public:
    bool IsComplete() const override { return true; }
    Routine Run() override { return {}; }
    FIELDS(ComponentScript)
};
// The test below looks the type up with Types::Find and dereferences the result.
REGISTER_TYPE(ComponentScript)

class MapActionScriptsControllerTest : public ProgramTest {
protected:
    MapActionScriptsControllerTest() {
        queue.StartPlaying.Add([this] { journal.emplace_back("start"); });
        queue.StopPlaying.Add([this] { journal.emplace_back("stop"); });
    }
    // The members of this class are gone before the base destructor runs. Scripts still in the
    // queue write to the journal when they are destroyed, so the engine has to stop here.
    ~MapActionScriptsControllerTest() override { engine::Engine::Stop(); }  // while the journal exists

    std::shared_ptr<IMapActionScript> Script(std::string name) {
        return std::make_shared<NotingScript>(std::move(name), journal);
    }
    MapActionScriptsController::Callback Report() {
        return [this](IMapActionScript&) { journal.emplace_back("reported"); };
    }

    Journal journal;
    MapActionScriptsController& queue = engine::SceneObject::New("Queue").Add<MapActionScriptsController>();
};

// An urgent script goes to the very front, so of two the later one runs first: y before x, and
// both before b. The running script a still finishes.
TEST_F(MapActionScriptsControllerTest, UrgentScriptsGoAheadButInterruptNothing) {
    queue.EnqueueActionScript(Script("a"), Report());
    queue.EnqueueActionScript(Script("b"));
    queue.RunActionScriptASAP(Script("x"));
    queue.RunActionScriptASAP(Script("y"));
    // The first script starts within the enqueuing call, before any engine step.
    EXPECT_THAT(journal, ElementsAre("start", "a"));
    Steps(180);
    // The callback comes before the queue lets go of the script, so the reference it gets is still
    // valid.
    EXPECT_THAT(journal, ElementsAre("start", "a", "reported", "~a", "y", "~y", "x", "~x", "b", "~b", "stop"));
}

TEST_F(MapActionScriptsControllerTest, AShortGapBetweenScriptsDoesNotStopThePlaying) {
    queue.EnqueueActionScript(Script("a"));
    // Enough steps for the half second of a, but too few for the queue to announce its stop. The
    // script b therefore joins the same playing, and the journal has no second start before it.
    Steps(36);
    queue.EnqueueActionScript(Script("b"));
    Steps(40);
    EXPECT_TRUE(queue.IsPlaying());
    // Still playing shortly after the end of b, the queue gives up within these steps. The script
    // c then begins a new playing with its own start.
    Steps(6);
    EXPECT_FALSE(queue.IsPlaying());
    queue.EnqueueActionScript(Script("c"));
    EXPECT_THAT(journal, ElementsAre("start", "a", "~a", "b", "~b", "stop", "start", "c"));
}

// A script that throws is still reported and destroyed, and a callback that throws doesn't keep
// its script alive. Either error is logged, and the queue goes on to its regular stop.
TEST_F(MapActionScriptsControllerTest, TheQueueEndsWhenAScriptOrItsCallbackThrows) {
    queue.EnqueueActionScript(Script("faulty"), Report());
    queue.EnqueueActionScript(Script("b"),
                              [](IMapActionScript&) { throw engine::InvalidOperation("so has the host"); });
    Steps(120);
    EXPECT_THAT(journal, ElementsAre("start", "faulty", "reported", "~faulty", "b", "~b", "stop"));
    EXPECT_THAT(logged,
                ElementsAre(testing::HasSubstr("the script has failed"), testing::HasSubstr("so has the host")));
}

TEST_F(MapActionScriptsControllerTest, ScriptsGoSilentlyWithTheirScene) {
    queue.EnqueueActionScript(Script("a"), Report());
    queue.EnqueueActionScript(Script("b"), Report());
    // Destroying the owner releases the running and the waiting script. There is no report and no
    // stop, and b never runs. The order of the two destructions is left open.
    engine::DestroyNow(&queue.Owner());
    Steps(120);
    EXPECT_THAT(journal, testing::UnorderedElementsAre("start", "a", "~a", "~b"));
}

TEST_F(MapActionScriptsControllerTest, AnIdThatDoesNotFitGivesTheDefaultScript) {
    // Progression steps always need a script, so unlike CreateActionScript, which may return null,
    // this function falls back to a default one.
    const auto create = MapActionScriptsController::CreateProgressionStepAction;
    EXPECT_TRUE(std::dynamic_pointer_cast<RepairObjectAction>(create("RepairObjectAction")));
    // R01_OpenZone is a registered id, as the next test shows when it fails to add it again, and
    // yet it gives the default here.
    for (const char* id : {"", "H03_FromANewerBuild", "R01_OpenZone"})
        EXPECT_TRUE(std::dynamic_pointer_cast<ProgressionStepDefaultAction>(create(id))) << id;
}

TEST_F(MapActionScriptsControllerTest, AComponentScriptTakesItsObjectWithIt) {
    using namespace MapActionScriptsRepository;
    const engine::TypeInfo& type = *engine::Types::Find(typeid(ComponentScript));
    AddEntity(std::make_shared<EngineComponentActionEntity>("Component", type));
    AddEntity(std::make_shared<EngineResourceActionEntity>("NoTemplate", "no/Such"));
    AddEntity(std::make_shared<EngineResourceActionEntity>("NoScript", "home/Taxi"));
    // Ids are unique: an entity can't replace one that is there already.
    EXPECT_THROW(AddEntity(std::make_shared<EngineComponentActionEntity>("R01_OpenZone", type)), engine::ArgumentError);
    EXPECT_FALSE(MapActionScriptsController::CreateActionScript("NoTemplate"));
    EXPECT_FALSE(MapActionScriptsController::CreateActionScript("NoScript"));

    queue.EnqueueActionScript(MapActionScriptsController::CreateActionScript("Component"), Report());
    // The Ref turns false once its component is destroyed, which shows at the end that the queue
    // removed the script from the scene.
    const engine::Ref<ComponentScript> script = engine::FindFirst<ComponentScript>();
    ASSERT_TRUE(script);
    Steps(3);
    EXPECT_THAT(journal, ElementsAre("start", "reported"));
    EXPECT_FALSE(script);
}

}  // namespace
}  // namespace home
