/*
 * Runs application starts built with AppHostBuilder and checks what happened, and in which order,
 * by the names the steps leave behind. Actions made by Step and Slow, and the splash, append to
 * one shared list, while engine frames are stepped by hand to let the waiting steps proceed. Build
 * and Run only set a start going, so a test has to step enough frames before it looks at the list
 * or the log. Further tests cover scenes, modules, cancellation, the single host and the lookup of
 * services through it.
 */
#include "framework/host/AppHostBuilder.h"

#include "engine/core/Errors.h"
#include "engine/scene/Scene.h"
#include "framework/services/ServiceSingleton.h"
#include "support/ProgramTest.h"

#include <algorithm>

namespace framework {
namespace {

namespace Engine = engine::Engine;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

// Yields count times and calls then after the last one, so a name is in the list only when its
// waiting is over. Both parameters are taken by value because the coroutine outlives the call that
// started it.
engine::Task<> TakeFrames(int count, std::function<void()> then) {
    while (count-- > 0) co_await engine::Yield();
    then();
}

class AppHostTest : public ProgramTest {
protected:
    // Writes into the list of the test through a reference, so the list has to outlive the splash.
    struct Splash : IAppSplash {
        explicit Splash(std::vector<std::string>& steps) : Steps(steps) {}
        engine::Task<> ShowAsync(engine::CancellationToken) override { return TakeFrames(1, Step("show")); }
        engine::Task<> HideAsync(engine::CancellationToken) override { return TakeFrames(1, Step("hide")); }
        std::function<void()> Step(const char* name) {
            return [this, name] { Steps.emplace_back(name); };
        }
        std::vector<std::string>& Steps;
    };

    // The name is copied into the action, which runs long after this call has returned, but the
    // fixture is held by pointer.
    std::function<void()> Step(std::string name) {
        return [this, name] { steps.push_back(name); };
    }
    /// One that takes its time.
    AppHostBuilder::WaitingAction Slow(std::string name) {
        // Three frames pass before the name is written. If the host did not wait for one step to
        // end, a quick step behind a slow one would get into the list first.
        return [step = Step(std::move(name))](const engine::CancellationToken&) { return TakeFrames(3, step); };
    }

    AppHostBuilder builder;
    std::vector<std::string> steps;
};

TEST_F(AppHostTest, StartsTheHighestLayerFirstAndOneStepAtATime) {
    // The actions are added out of order on purpose. The layer decides first; within one layer the
    // configure actions come before the run actions, and equals keep the order they were added in.
    // So "common configure", added late, still precedes "common run".
    builder.SetApplicationSplash(std::make_shared<Splash>(steps))
        .AddRunAction("", Step("common run"))
        .AddRunAction("", Slow("environment"), AppHostLayer::Environment)
        .AddConfigureAction("", Slow("core"), AppHostLayer::Core)
        .AddRunAction("", Step("modules"), AppHostLayer::CommonServiceModules)
        .AddConfigureAction("", Slow("common configure"))
        .AddRunAction("", Step("common run 2"));
    builder.Run();
    // The waiting takes 1 frame for the splash to show, 3 for each of the three slow steps and 1
    // to hide, 11 in all, which leaves some to spare.
    Engine::Steps(20);
    EXPECT_THAT(steps, ElementsAre("show", "core", "environment", "modules", "common configure", "common run",
                                   "common run 2", "hide"));
}

TEST_F(AppHostTest, AFailureEndsTheStartWithANameInTheLog) {
    builder.SetApplicationSplash(std::make_shared<Splash>(steps))
        .AddRunAction("first", Step("first"))
        .AddRunAction("store", [] { throw engine::InvalidOperation("no shelf"); })
        .AddRunAction("next", Step("next"), AppHostLayer::Application);
    // The exception does not come out of Run or the steps; it ends in the log together with the
    // name of the action, which is why actions have names. The later layer is not begun and the
    // splash is not hidden.
    builder.Run();
    Engine::Steps(20);
    EXPECT_THAT(steps, ElementsAre("show", "first")) << "the splash stays";
    EXPECT_THAT(logged, Contains(HasSubstr("'store'")));
    EXPECT_THAT(logged, Contains(HasSubstr("no shelf")));
}

TEST_F(AppHostTest, SaysWhenTheStartHasEndedHoweverThatWas) {
    for (bool isFaulty : {false, true}) {
        // Each round needs a fresh program, since a second host is refused while one is there.
        Start();
        AppHostBuilder next;
        next.AddRunAction("", Slow("run")).AddRunAction("", [isFaulty] {
            if (isFaulty) throw engine::InvalidOperation("no shelf");
        });
        // The callback is called after a failed start as well, and by then the host can already be
        // reached as the instance.
        next.Run([this](AppHost& host) { steps.emplace_back(&host == AppHost::Instance() ? "launched" : "which?"); });
        Engine::Steps(10);
        // Takes the names out, so that the second round begins with an empty list.
        EXPECT_THAT(std::exchange(steps, {}), ElementsAre("run", "launched"));
        // The flag is compared as a number: no such line after a good start, exactly one after a
        // failed one.
        EXPECT_EQ(std::ranges::count_if(logged, [](auto& line) { return line.find("no shelf") != line.npos; }),
                  isFaulty);
    }
}

TEST_F(AppHostTest, BringsInAFurtherSceneOnce) {
    // The second request is not an error: it leaves a line in the log and the start goes on. The
    // step in the Application layer shows that the scene is there before that layer runs.
    builder.LoadScene("PracticeRoom")
        .LoadScene("PracticeRoom")
        .AddRunAction(
            "", [this] { steps.push_back(engine::Scenes::Find("PracticeRoom") ? "there" : "missing"); },
            AppHostLayer::Application);
    builder.Run();
    Engine::Steps(10);
    EXPECT_THAT(steps, ElementsAre("there"));
    EXPECT_THAT(logged, Contains("Scene 'PracticeRoom' is already loaded."));
}

TEST_F(AppHostTest, LeavesTheScenesOfWhoeverOpenedSeveralAlone) {
    // With two scenes open before the start, a plain LoadScene is passed over. Only the request
    // that has true as its second argument still brings in its scene.
    for (const char* name : {"First", "Second"}) engine::Scenes::Add(name, {});
    Engine::Step(0);
    builder.LoadScene("DemoSorting").LoadScene("PracticeRoom", true).Run();
    Engine::Steps(10);
    EXPECT_FALSE(engine::Scenes::Find("DemoSorting"));
    EXPECT_TRUE(engine::Scenes::Find("PracticeRoom"));
}

TEST_F(AppHostTest, IsCancelledBetweenTwoSteps) {
    engine::CancellationSource source;
    source.Cancel();
    builder.AddRunAction("", Step("first")).AddRunAction("", Step("second"));
    // Calls RunAsync itself, because the test needs both the token and the task. The token is
    // cancelled beforehand, yet the first step runs: it is looked at between steps, not before the
    // first.
    auto run = builder.Build()->RunAsync(source.Token());
    Engine::Steps(5);
    EXPECT_TRUE(run.IsCancelled());
    EXPECT_THAT(steps, ElementsAre("first"));
}

TEST_F(AppHostTest, AModuleBringsItsStepsOnce) {
    struct Module : IAppHostModule {
        explicit Module(std::function<void()> step) : Step(std::move(step)) {}
        void AttachToAppHostBuilder(AppHostBuilder& builder) override { builder.AddRunAction("module", Step); }
        std::function<void()> Step;
    };
    const auto module = std::make_shared<Module>(Step("module"));
    builder.AddModule(nullptr).AddModule(module);
    // The same module object a second time is refused at once, while the null module before it was
    // simply passed over.
    EXPECT_THROW(builder.AddModule(module), engine::InvalidOperation);
    builder.Run();
    Engine::Steps(5);
    EXPECT_THAT(steps, ElementsAre("module"));
}

TEST_F(AppHostTest, ThereIsOne) {
    EXPECT_THROW(AppHost::Services(), engine::InvalidOperation);
    builder.Run();
    AppHostBuilder second;
    // The second host fails before its splash is shown, so the list stays empty. The error lies in
    // the task and comes out when its result is asked for.
    auto run = second.SetApplicationSplash(std::make_shared<Splash>(steps)).Build()->RunAsync({});
    Engine::Steps(5);
    EXPECT_THROW(run.Result(), engine::InvalidOperation);
    EXPECT_THAT(steps, ElementsAre());
}

struct IBell {
    virtual ~IBell() = default;
};
struct Bell : IBell {};

TEST_F(AppHostTest, ServicesAreFoundOnceTheyAreThere) {
    builder.Run();
    // Neither the null here nor the failure on the next line is remembered; both lookups succeed
    // once a service is bound.
    EXPECT_EQ(ServiceNullableSingleton<IBell>::Instance(), nullptr);
    EXPECT_THROW(ServiceSingleton<IBell>::Instance(), engine::InvalidOperation);
    AppHost::Services().CreateService<Bell>().BindTo<IBell>().AsSingleton();
    IBell* bell = ServiceNullableSingleton<IBell>::Instance();
    EXPECT_NE(bell, nullptr);
    // A newer service now does the job. ServiceSingleton finds it, as its only earlier lookup
    // failed, but ServiceNullableSingleton already holds the first bell and stays with it.
    AppHost::Services().CreateService(std::make_shared<IBell>()).BindTo<IBell>().AsSingleton();
    EXPECT_EQ(&ServiceSingleton<IBell>::Instance(), AppHost::Services().GetService<IBell>().get());
    EXPECT_EQ(ServiceNullableSingleton<IBell>::Instance(), bell) << "what was found is kept";
    EXPECT_EQ(AppHost::Services().GetRequiredService<AppHost>().get(), AppHost::Instance());
}

}  // namespace
}  // namespace framework
