/*
 * Plays small clips on a two-part doll and checks poses, events, fades and state changes at exact
 * times. Clips and state tables are JSON texts added to memory content, then loaded by name like
 * ordinary assets. ClipPlayer is driven clip by clip, while Animator picks its clips from a table
 * of states and transitions. Stepping a component directly advances it alone, whereas Engine::Step
 * runs a whole frame. Calls from clips and states are gathered in one list, so their order can be
 * compared.
 */
#include "../assets/MemoryContent.h"
#include "engine/Engine.h"
#include "engine/animation/AnimationCall.h"
#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Resources.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/scene/Transform.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Shared by the components and behaviours below, which have no link to the test object. SetUp
// empties it for a new test.
std::vector<std::string> heard;

// Receives the calls that clip events make by name; the registrations below connect the names Ring
// and Toll to these methods.
class Bell : public Component {
public:
    void Ring() { heard.push_back("ring"); }
    void Toll() { heard.push_back("toll"); }
    FIELDS(Bell)
};
REGISTER_TYPE(Bell)
ANIMATION_CALL(Bell, Ring)
ANIMATION_CALL(Bell, Toll)

/// Notes when its state is entered and left.
class Witness : public StateBehaviour {
public:
    std::string Name;
    void OnEnter(Animator&, float length) override {
        // The length is cut to a whole number, so a clip of one second reads as "in 1".
        heard.push_back(Name + " in " + std::to_string(static_cast<int>(length)));
    }
    void OnExit(Animator&, float) override { heard.push_back(Name + " out"); }
    void OnGroupEnter(Animator&) override { heard.push_back("group in"); }
    void OnGroupExit(Animator&) override { heard.push_back("group out"); }
    FIELDS(Witness, Name)
};
REGISTER_TYPE(Witness)

class AnimationTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Start({});
        heard.clear();
        Log::Message.Add([this](std::string_view text, std::string_view, LogLevel) { log.emplace_back(text); });
        // A track is named after the child it moves, with "" for the object itself, and a key is a
        // time followed by its values. Wave lists its event at 1 before the one at 0.25, so events
        // can't be assumed to be in order. Tail and both lids don't exist in the doll at first.
        MemoryContent::Add({
            {"clips/Rise.json", R"({"tracks": {"": {"at": [[0, 0, 0, 0], [1, 0, 10, 0]]}}})"},
            {"clips/Sink.json", R"({"tracks": {"": {"at": [[0, 0, 0, 0], [1, 0, -10, 0]]}}})"},
            {"clips/Wave.json",
             R"({"loops": true, "length": 1, "tracks": {"Arm": {"turn": [[0, 0, 0, 0], [0.5, 0, 0, 90], [1, 0, 0, 0]]}},
                "events": [{"at": 1, "call": "Toll"}, {"at": 0.25, "call": "Ring"}]})"},
            {"clips/Hide.json", R"({"tracks": {"Arm": {"active": [[0, true], [0.5, false]], "scale": [[0, 2, 2, 2]]},
                "Tail": {"scale": [[0, 1, 1, 1]]}}})"},
            {"clips/Silent.json", R"({"length": 1, "events": [{"at": 0, "call": "Shout"}]})"},
            {"clips/Low.json", R"({"use": "Wave", "tracks": {"Arm": {"turn": [[0, 7, 0, 0]], "at": [[2, 1, 0, 0]]}}})"},
            {"clips/Broken.json", R"({"tracks": {"": {"at": [[0, 1]]}}})"},
            {"clips/LidA.json", R"({"tracks": {"LidA": {"turn": [[0, 0, 0, 0], [1, 90, 0, 0]]}}})"},
            {"clips/LidB.json", R"({"tracks": {"LidB": {"turn": [[0, 0, 0, 0], [1, 90, 0, 0]]}}})"},
            {"animators/Round.json", R"({"Layers": [{"Start": "Up",
                "States": [{"Name": "Up", "Clip": "Rise", "Behaviours": {"Witness": {"Name": "up"}}}],
                "Transitions": [{"From": "Up", "To": "Up", "AtEnd": true}]}]})"},
            {"animators/Lids.json", R"({"Layers": [{"States": [{"Clip": "LidA"}]}, {"States": [{"Clip": "LidB"}]}]})"},
            {"animators/Box.json", R"({
                "Parameters": [{"Name": "Open", "Kind": "Trigger"}, {"Name": "Speed", "Kind": "Float", "Value": 1}],
                "Layers": [{"Start": "Idle",
                    "States": [
                        {"Name": "Idle", "Clip": "Wave", "Behaviours": {"Witness": {"Name": "idle"}}},
                        {"Name": "Open", "Clip": "Rise", "Group": "opened", "Behaviours": {"Witness": {"Name": "open"}}},
                        {"Name": "Rest", "Clip": "Sink", "Group": "opened"}],
                    "Transitions": [
                        {"To": "Open", "If": [{"Parameter": "Open"}], "Fade": 0.5},
                        {"From": "Open", "To": "Rest", "AtEnd": true},
                        {"From": "Rest", "To": "Idle", "If": [{"Parameter": "Speed", "Is": "Greater", "Value": 2}]}]}]})"},
        });
        object = &SceneObject::New("doll");
        arm = &SceneObject::New("Arm", *object).GetTransform();
        object->Add<Bell>();
    }
    void TearDown() override {
        // The listener added in SetUp refers to this test, so it is removed before the engine
        // stops and before the test object goes away.
        Log::Message.Clear();
        Engine::Stop();
    }
    static Asset<AnimationClip> Clip(const char* name) { return Resources::Load<AnimationClip>(name); }
    float Height() const { return object->GetTransform().Position().y; }

    SceneObject* object = nullptr;
    Transform* arm = nullptr;
    std::vector<std::string> log;
};

TEST_F(AnimationTest, AClipMovesExactlyWhatItNames) {
    EXPECT_EQ(Clip("Wave")->Length(), 1);
    EXPECT_EQ(Clip("Hide")->Length(), 0.5f);
    EXPECT_TRUE(Clip("Low")->Loops());
    // Low takes looping from Wave, but its own key at 2 makes it longer than Wave's 1. Its turn
    // track replaces the one in Wave instead of joining it, which leaves two tracks.
    EXPECT_EQ(Clip("Low")->Length(), 2);
    ASSERT_EQ(Clip("Low")->Tracks().size(), 2u);
    EXPECT_EQ(Clip("Low")->Tracks()[1].At(0.5f).x, 7) << "what stands beside \"use\" replaces it";
    EXPECT_FALSE(Clip("Broken"));
    EXPECT_THAT(log, ElementsAre(HasSubstr("clips/Broken.json: a key of \"\" is no list of 4 numbers")));
    log.clear();

    ClipPlayer& player = object->Add<ClipPlayer>();
    arm->SetLocalPosition({1, 2, 3});
    player.Play(Clip("Hide"));
    player.Step(0);  // no frame in the rest pose
    EXPECT_EQ(arm->LocalScale(), Vector3::One * 2);
    EXPECT_EQ(arm->LocalPosition(), (Vector3{1, 2, 3}));
    EXPECT_THAT(log, ElementsAre(HasSubstr("\"Tail\", which isn't here")));
    // Four steps reach 0.4, short of the key at 0.5; the next one reaches 0.51 and switches the
    // arm off. A switch jumps at its key, with nothing in between.
    Engine::Steps(4, 0.1f);
    EXPECT_TRUE(arm->Owner().IsActive());
    Engine::Step(0.11f);
    EXPECT_FALSE(arm->Owner().IsActive());
    arm->SetLocalScale(Vector3::One);
    Engine::Step(0.1f);
    EXPECT_EQ(arm->LocalScale(), Vector3::One * 2) << "it holds its last pose";
    player.SetEnabled(false);
    arm->SetLocalScale(Vector3::One);
    Engine::Step(0.1f);
    EXPECT_EQ(arm->LocalScale(), Vector3::One);
}

TEST_F(AnimationTest, EventsComeOnceInEveryPass) {
    ClipPlayer& player = object->Add<ClipPlayer>();
    player.Play(Clip("Wave"));
    // Twenty steps of 0.125 make 2.5 seconds: rings at 0.25, 1.25 and 2.25, tolls at 1 and 2. Toll
    // sits on the seam between two passes and mustn't be told twice.
    for (int i = 0; i < 20; ++i) player.Step(0.125f);
    EXPECT_THAT(heard, ElementsAre("ring", "toll", "ring", "toll", "ring"));
    heard.clear();
    // From 2.5 to 4.25 the step crosses 3, 3.25, 4 and 4.25, so one long frame still delivers four
    // calls in order, including the one at the very time it reaches.
    player.Step(1.75f);  // a long frame
    EXPECT_THAT(heard, ElementsAre("toll", "ring", "toll", "ring"));
    heard.clear();
    player.Play(Clip("Rise"), 0);
    // Moving the time skips the ring at 0.25 without calling it. The next step goes to 0.75 and
    // meets nothing, and the one after it reaches the toll at 1.
    player.Play(Clip("Wave"), 0).SetTime(0.5f);
    player.Step(0.25f);
    EXPECT_THAT(heard, IsEmpty());
    player.Step(0.25f);
    EXPECT_THAT(heard, ElementsAre("toll"));
    log.clear();
    player.Play(Clip("Silent"), 0);
    player.Step(0.1f);
    EXPECT_THAT(log, ElementsAre(HasSubstr("\"Shout\", which no component here has")));
}

TEST_F(AnimationTest, ClipsCrossFadeAtAFixedSpeed) {
    ClipPlayer& player = object->Add<ClipPlayer>();
    ClipState& rise = player.Play(Clip("Rise"), 1);
    player.Step(1);
    EXPECT_FLOAT_EQ(Height(), 10);
    ClipState& sink = player.Play(Clip("Sink"), 1);
    player.Step(0.5f);
    EXPECT_FLOAT_EQ(sink.Weight(), 0.5f);
    EXPECT_FLOAT_EQ(rise.Weight(), 0.5f);
    player.Step(0);
    EXPECT_NEAR(Height(), 2.5f, 0.01f);  // half of 10 and half of -5
    player.Play(Clip("Rise"), 1);        // it has ended: from its beginning, but with the weight that it has
    EXPECT_EQ(rise.Time(), 0);
    // Weights change at a fixed speed of 1 per fade time. Rise already has 0.5, so half a second
    // of a one-second fade completes it.
    player.Step(0.5f);
    EXPECT_FLOAT_EQ(rise.Weight(), 1);
    EXPECT_EQ(sink.Weight(), 0);
    player.Play(Clip("Sink"), 0);
    player.Step(0);
    EXPECT_EQ(Height(), 0);
}

TEST_F(AnimationTest, TheEndIsToldOncePerPlayAndNeverOfAClipThatFadesOut) {
    ClipPlayer& player = object->Add<ClipPlayer>();
    int ends = 0;
    // Playing the next clip from inside the callback for the last one must work. The function
    // holds itself by reference and so has to outlive the playing.
    std::function<void()> again = [&] {
        ++ends;
        player.Play(Clip("Rise")).OnEnd(object, again);
    };
    again();
    for (int i = 0; i < 35; ++i) Engine::Step(0.1f);
    // One direct call plus the ends at 1, 2 and 3 seconds within the 3.5 that pass.
    EXPECT_EQ(ends, 4) << "a list of one clip replays it for ever";

    int waves = 0;
    // Playing another clip drops the callback of the one before it, so ends stays at 4. The same
    // holds further down for Wave, when Rise follows at once, and a null clip has no end to tell.
    player.Play(Clip("Wave")).OnEnd(object, [&waves] { ++waves; });
    for (int i = 0; i < 35; ++i) Engine::Step(0.1f);
    EXPECT_EQ(ends, 4);
    EXPECT_EQ(waves, 1) << "it loops, but was played once";
    player.Play(Clip("Wave")).OnEnd(object, [&waves] { ++waves; });
    player.Play(Clip("Rise"));
    for (int i = 0; i < 35; ++i) Engine::Step(0.1f);
    EXPECT_EQ(waves, 1);
    player.Play(nullptr).OnEnd(object, [&waves] { ++waves; });
    Engine::Step(0.1f);
    EXPECT_EQ(waves, 1);
}

TEST_F(AnimationTest, AnUntouchedAnimatorCountsAsFinished) {
    Animator& animator = object->Add<Animator>();
    // Anything above 1 means finished, so code that waits for an end doesn't hang on an animator
    // that has played nothing.
    EXPECT_EQ(animator.NormalizedTime(), 2);
    animator.SetTable(Resources::Load<StateTable>("Lids"));
    EXPECT_EQ(animator.NormalizedTime(), 2);
    SceneObject& a = SceneObject::New("LidA", *object);
    SceneObject& b = SceneObject::New("LidB", *object);
    animator.SetEnabled(false);
    // Play takes effect at once on a disabled animator, but its time stands still until it is
    // enabled.
    animator.Play("LidA");
    EXPECT_EQ(animator.NormalizedTime(), 0);
    Engine::Step(0.1f);
    EXPECT_EQ(animator.NormalizedTime(), 0);
    animator.SetEnabled(true);
    for (int i = 0; i < 11; ++i) Engine::Step(0.1f);
    EXPECT_GT(animator.NormalizedTime(), 1);
    // The states in this table have no names, so they are found by their clips. Layer -1 lets the
    // animator look for the layer itself, here the second, and the final 1 starts the state at its
    // end. The first layer keeps its pose meanwhile.
    animator.Play("LidB", -1, 1);  // the open pose
    EXPECT_EQ(animator.NormalizedTime(1), 1);
    Engine::Step(0.1f);
    EXPECT_GT(animator.NormalizedTime(1), 1);
    for (SceneObject* lid : {&a, &b}) EXPECT_NEAR(lid->GetTransform().LocalEulerAngles().x, 90, 0.1f);
    log.clear();
    animator.Play("LidC");
    EXPECT_THAT(log, ElementsAre(HasSubstr("no state \"LidC\"")));
    EXPECT_EQ(animator.Clip(), Clip("LidA"));
}

TEST_F(AnimationTest, AStateCanLeadBackToItself) {
    Animator& animator = object->Add<Animator>();
    animator.SetTable(Resources::Load<StateTable>("Round"));
    // The seventh step reaches 1.05 and restarts the state from 0; two more steps give 0.3. The
    // state is entered again before its former pass is left, so "in" is heard twice before "out".
    Engine::Steps(9, 0.15f);
    EXPECT_NEAR(animator.NormalizedTime(), 0.3f, 0.01f);
    EXPECT_THAT(heard, ElementsAre("up in 1", "up in 1", "up out"));
}

TEST_F(AnimationTest, TransitionsWaitForTheirConditions) {
    Animator& animator = object->Add<Animator>();
    animator.SetTable(Resources::Load<StateTable>("Box"));
    Engine::Step(0.1f);
    EXPECT_THAT(heard, ElementsAre("idle in 1"));
    // The start state was entered without a Play or a transition, and so still counts as finished.
    EXPECT_EQ(animator.NormalizedTime(), 2);
    heard.clear();
    animator.SetTrigger("Open");
    Engine::Step(0.1f);
    EXPECT_TRUE(animator.InTransition());
    EXPECT_FALSE(animator.GetBool("Open"));
    EXPECT_EQ(animator.Clip(), Clip("Wave")) << "the one that is being left";
    // The group is entered before its state. Idle isn't heard leaving yet, because it is still
    // fading out.
    EXPECT_THAT(heard, ElementsAre("group in", "open in 1"));
    for (int i = 0; i < 6; ++i) Engine::Step(0.1f);
    EXPECT_FALSE(animator.InTransition());
    EXPECT_EQ(animator.Clip(), Clip("Rise"));

    const float time = animator.NormalizedTime();
    animator.SetTrigger(StableHash("Open"));  // it is open already: used up without a restart
    Engine::Step(0.1f);
    EXPECT_GT(animator.NormalizedTime(), time);
    EXPECT_FALSE(animator.GetBool("Open"));
    heard.clear();
    // Open ends within these steps and leads to Rest. Both belong to the same group, so the group
    // isn't left and nothing but the state itself is heard.
    for (int i = 0; i < 5; ++i) Engine::Step(0.1f);
    EXPECT_EQ(animator.Clip(), Clip("Sink"));
    EXPECT_THAT(heard, ElementsAre("open out"));
    animator.SetFloat("Speed", 3);
    Engine::Step(0.1f);
    EXPECT_EQ(animator.Clip(), Clip("Wave"));
    // Play leaves the telling to the next step, which is why the list can be cleared after it.
    // Without a fade the old state goes first, and a step of 0 is enough to carry out the change.
    animator.Play("Open");
    heard.clear();
    animator.Step(0);
    EXPECT_THAT(heard, ElementsAre("idle out", "group in", "open in 1"));
}

}  // namespace
}  // namespace engine
