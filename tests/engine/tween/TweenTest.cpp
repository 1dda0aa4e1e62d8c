/*
 * Steps tweens, delayed calls, easing curves and sequences by hand and checks the values they
 * write and the order of their callbacks. No engine is started: Step hands the same seconds to the
 * scaled and the unscaled clock, tweens write through a Lamp's setters, and callbacks leave words
 * in Words or the glow in Notes. Tweens live in static state shared by the tests, so TearDown
 * resets that before it destroys the lamps. SequenceTest adds Played, which notes the frame of
 * each word.
 */
#include "engine/tween/Tween.h"

#include "engine/core/Event.h"
#include "engine/core/StaticState.h"
#include "engine/tasks/Routine.h"
#include "engine/tween/Sequence.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>
#include <string>
#include <vector>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Lamp : public Object {
public:
    float Glow() const { return _glow; }
    void SetGlow(float glow) { _glow = glow; }
    int Watts() const { return _watts; }
    void SetWatts(int watts) { _watts = watts; }
    const Vector3& Place() const { return _place; }
    void SetPlace(const Vector3& place) { _place = place; }

    // Used as a callback, it keeps the glow of that moment and so shows whether the value was
    // written before the call.
    void Note() { Notes.push_back(_glow); }
    // Only marks the lamp; its memory goes with Object::FreeDestroyed.
    void Break() { MarkDestroyed(); }

    std::vector<float> Notes;

private:
    float _glow = 0;
    int _watts = 0;
    Vector3 _place;
};

class TweenTest : public testing::Test {
protected:
    // The tweens go first, so that none can reach a lamp that is gone. The Ref to a lamp broken by
    // its test is empty, so that one is not marked twice.
    void TearDown() override {
        ResetStaticState();
        for (Ref<Lamp>& lamp : _lamps)
            if (lamp) lamp->Break();
        Object::FreeDestroyed();
    }

    Lamp& NewLamp() {
        auto lamp = new Lamp;
        _lamps.emplace_back(lamp);
        return *lamp;
    }
    static Tween Glow(Lamp& lamp, float end, float seconds) {
        return Tweens::To<&Lamp::Glow, &Lamp::SetGlow>(lamp, end, seconds);
    }
    static void Step(float seconds) { Tweens::Step(seconds, seconds); }
    /// Puts a word into the log.
    auto Say(std::string word) {
        return [this, word] { Words.push_back(word); };
    }

private:
    std::vector<Ref<Lamp>> _lamps;

protected:
    // NewLamp adds to _lamps, so _lamps has to be declared before this member.
    Lamp& lamp = NewLamp();
    std::vector<std::string> Words;
};

TEST_F(TweenTest, ReadsItsStartWhenTheDelayIsOver) {
    // The glow is still 0 here, but the start is read when the delay is over and is then 10, the
    // first of the two notes.
    Glow(lamp, 20, 0.4f).SetDelay(0.1f).OnStart(&lamp, &Lamp::Note).OnComplete(&lamp, &Lamp::Note);
    lamp.SetGlow(10);
    Step(0.05f);
    EXPECT_THAT(lamp.Notes, IsEmpty());
    Step(0.25f);
    EXPECT_FLOAT_EQ(lamp.Glow(), 17.5f);  // half of the way's time, three quarters of the way: OutQuad
    Step(0.1f);
    Step(0.1f);
    EXPECT_EQ(lamp.Glow(), 20);
    Step(0.1f);
    EXPECT_THAT(lamp.Notes, ElementsAre(10, 20));
}

TEST_F(TweenTest, LastsAsLongAsItsFramesAddUp) {
    for (auto [duration, frame, count] :
         {std::tuple{0.3f, 0.1f, 3}, {1.0f, 1 / 60.0f, 60}, {1.0f, 1 / 30.0f, 30}, {0.7f, 0.07f, 10}}) {
        Tween tween = Glow(lamp, 5, duration);
        // Sums of such floats can miss the duration by a hair; still the tween must neither end a
        // frame early nor need one more.
        for (int i = 1; i < count; ++i) Step(frame);
        EXPECT_TRUE(tween.IsPlaying()) << duration;
        Step(frame);
        EXPECT_TRUE(tween.HasEnded()) << duration;
    }
}

TEST_F(TweenTest, MovesEveryKindOfValue) {
    int score = 0;
    Tweens::To<&Lamp::Watts, &Lamp::SetWatts>(lamp, 2'147'483'647, 1).SetEase(Ease::Linear);
    Tweens::To<&Lamp::Place, &Lamp::SetPlace>(lamp, {2, 4, 6}, 1).SetEase(Ease::Linear);
    Tweens::To(&lamp, [&] { return score; }, [&](int value) { score = value; }, 3, 1).SetEase(Ease::Linear);
    Step(0.5f);
    // Half is 1,073,741,823.5 and is rounded up, like the score's 1.5. The end must come out
    // exact, though a float cannot hold 2,147,483,647.
    EXPECT_EQ(lamp.Watts(), 1'073'741'824);
    EXPECT_EQ(lamp.Place(), Vector3(1, 2, 3));
    EXPECT_EQ(score, 2);
    Step(0.5f);
    EXPECT_EQ(lamp.Watts(), 2'147'483'647);
    EXPECT_EQ(score, 3);
}

TEST_F(TweenTest, FromIsWrittenAtOnce) {
    lamp.SetGlow(8);
    // The end, 8, is read before From writes its 0. One of the 1.5 s is delay, which leaves half
    // of the way: 4.
    Glow(lamp, lamp.Glow(), 1).From(0).SetDelay(1).SetEase(Ease::Linear);
    EXPECT_EQ(lamp.Glow(), 0);
    Step(1.5f);
    EXPECT_EQ(lamp.Glow(), 4);
}

TEST_F(TweenTest, LaterTweensWinAndEarlierOnesGoOn) {
    Glow(lamp, 100, 1).SetEase(Ease::Linear);
    Glow(lamp, 0, 0.5f).SetEase(Ease::Linear);
    Step(0.25f);
    EXPECT_FLOAT_EQ(lamp.Glow(), 12.5f);  // half of the way from 25, which the first one had just written
    Step(0.25f);
    EXPECT_EQ(lamp.Glow(), 0);
    Step(0.25f);
    // The first tween counts from its own start and time, so the zero written by the second does
    // not matter: 0.75 of 100.
    EXPECT_EQ(lamp.Glow(), 75);
}

TEST_F(TweenTest, StopsByIdAndByTarget) {
    Lamp& other = NewLamp();
    Glow(lamp, 1, 1).OnComplete(Say("by target"));
    Glow(other, 1, 1).SetId(lamp).OnComplete(Say("by id"));
    Glow(lamp, 1, 1).SetTarget(other).OnComplete(Say("another's"));
    Glow(other, 1, 1).SetId("shine").OnComplete(Say("by name"));
    Tweens::Wait(1).OnComplete(Say("nobody's"));
    Tweens::Kill(static_cast<Lamp*>(nullptr));
    // Matches targets and ids alike. The third tween writes to this lamp too, but its target is
    // another, so it goes on.
    Tweens::Kill(lamp);
    Tweens::Pause(std::string("shine"));
    Step(5);
    EXPECT_THAT(Words, ElementsAre("another's", "nobody's"));
    // Names are compared by their letters: a std::string paused it, a literal wakes it.
    Tweens::Resume("shine");
    Step(1);
    EXPECT_THAT(Words, ElementsAre("another's", "nobody's", "by name"));
}

TEST_F(TweenTest, EndsSilentlyWithItsObjects) {
    Lamp &target = NewLamp(), &owner = NewLamp();
    Tween first = Glow(target, 1, 1).OnComplete(Say("target"));
    Tweens::Wait(1).LinkTo(&owner).OnComplete(Say("link"));
    Tweens::To(&owner, [&] { return owner.Glow(); }, [&](float glow) { owner.SetGlow(glow); }, 1, 1).Pause();
    // This tween moves another lamp and goes on; only the callback bound to the owner falls away.
    Glow(lamp, 1, 1).OnComplete(&owner, Say("owner")).OnComplete(Say("in any case"));
    Step(0.5f);
    target.Break();
    owner.Break();
    // The memory is gone before the next step, so a tween has to check its object before it calls
    // a getter or setter.
    Object::FreeDestroyed();
    EXPECT_TRUE(first.HasEnded());
    Step(1);
    EXPECT_THAT(Words, ElementsAre("in any case"));
}

TEST_F(TweenTest, FinishWritesTheEndAndCompletesInsideTheCall) {
    Tween tween = Glow(lamp, 5, 1).SetDelay(3).OnComplete(&lamp, &Lamp::Note);
    tween.Finish();
    EXPECT_THAT(lamp.Notes, ElementsAre(5));
    lamp.SetGlow(1);
    // An ended tween that is not kept ignores Finish and Restart: the 1 stays and no second note
    // comes.
    tween.Finish();
    tween.Restart();
    Step(9);
    EXPECT_EQ(lamp.Glow(), 1);
    EXPECT_EQ(lamp.Notes.size(), 1u);

    Tween endless = Glow(lamp, 0, 1).SetLoops(-1, Looping::BackAndForth);
    Step(1.5f);
    // An endless tween ends with the cycle it is in. After 1.5 s that is the way back from 0 to 1.
    endless.Finish();
    EXPECT_TRUE(endless.HasEnded());
    EXPECT_EQ(lamp.Glow(), 1);
}

TEST_F(TweenTest, RepeatsFromTheStartOrBackAndForth) {
    lamp.SetGlow(1);
    Lamp& other = NewLamp();
    Glow(lamp, 2, 1).SetEase(Ease::InQuad).SetLoops(2).OnComplete(Say("restart"));
    Glow(other, 1, 1).SetEase(Ease::InQuad).SetLoops(2, Looping::BackAndForth).OnComplete(Say("back"));
    std::vector<float> glows, others;
    for (int i = 0; i < 4; ++i) {
        Step(0.5f);
        glows.push_back(lamp.Glow());
        others.push_back(other.Glow());
    }
    // InQuad gives 0.25 at half-time. After one second the restarting tween already shows the
    // start of its next cycle, 1 and not 2; the other retraces its curve, so half-way back is 0.25
    // again.
    EXPECT_THAT(glows, ElementsAre(1.25f, 1, 1.25f, 2));
    EXPECT_THAT(others, ElementsAre(0.25f, 1, 0.25f, 0));
    EXPECT_THAT(Words, ElementsAre("restart", "back"));
}

TEST_F(TweenTest, CallbacksMayDoAnythingToTheirOwnTween) {
    Tween killed, paused, restarted, holder;
    // Once killed, the tween calls nothing more, not even the callbacks behind the one that is
    // running.
    killed = Glow(lamp, 1, 1).OnUpdate([&] { killed.Kill(); }).OnUpdate(Say("after kill")).OnComplete(Say("killed"));
    paused = Glow(lamp, 1, 1).OnStart([&] { paused.Pause(); }).OnUpdate(Say("paused"));
    int rounds = 0;
    // Restarts itself after the first and the second round, so it ends with the third, at i = 2.
    restarted = Glow(lamp, 9, 1).OnComplete([&] {
        if (++rounds < 3) restarted.Restart();
    });
    // A callback that holds its own tween must not keep it for ever, and may add to it while it runs.
    holder = Tweens::Wait(1);
    holder.OnComplete([holder, this]() mutable { holder.OnComplete(Say("added")).OnComplete(Say("last")); });
    for (int i = 0; i < 5; ++i) {
        Step(1);
        EXPECT_EQ(restarted.HasEnded(), i >= 2);
    }
    EXPECT_THAT(Words, ElementsAre("added", "last"));
    EXPECT_TRUE(killed.HasEnded());
    paused.Resume();
    Step(0.5f);
    EXPECT_THAT(Words, ElementsAre("added", "last", "paused"));
}

TEST_F(TweenTest, WhatIsMadeInTheStepWaitsForTheNextFrame) {
    // Due 0.1 s into a step of 0.5, but the 0.4 left over are not passed on to the new tween.
    DelayedCall(0.1f, [&] { Glow(lamp, 1, 1).SetEase(Ease::Linear); });
    Step(0.5f);
    EXPECT_EQ(lamp.Glow(), 0);
    Step(0.5f);
    EXPECT_EQ(lamp.Glow(), 0.5f);
}

TEST_F(TweenTest, AKeptOneStartsAgainFromThePresentValue) {
    Tween slide = Glow(lamp, 1, 0.1f).Keep().OnComplete(&lamp, &Lamp::Note);
    Step(0.1f);
    lamp.SetGlow(10);
    Step(0.1f);
    EXPECT_EQ(lamp.Glow(), 10);
    slide.Retarget(20, 1);
    // Stops the new way before it has moved; a kept tween can be retargeted even after this.
    Tweens::Kill(lamp);
    Step(1);
    EXPECT_EQ(lamp.Glow(), 10);
    slide.Retarget(30, 1);
    slide.SetEase(Ease::Linear);
    Step(0.5f);
    EXPECT_EQ(lamp.Glow(), 20);
    // Writes the start, 10, at once and not in the next step.
    slide.Restart();
    EXPECT_EQ(lamp.Glow(), 10);
    Step(1);
    EXPECT_THAT(lamp.Notes, ElementsAre(1, 30));
    lamp.Break();
    // Keeping a tween does not help once its object is broken: nothing starts any more.
    slide.Retarget(1, 1);
    EXPECT_TRUE(slide.HasEnded());
}

TEST_F(TweenTest, FollowsItsClock) {
    Lamp& other = NewLamp();
    Glow(lamp, 1, 1).SetEase(Ease::Linear);
    Glow(other, 1, 1).SetEase(Ease::Linear).SetUnscaled();
    Tweens::Step(0, 0.5f);
    EXPECT_EQ(lamp.Glow(), 0);
    EXPECT_EQ(other.Glow(), 0.5f);
}

TEST_F(TweenTest, GoesOnWhenTheGameThrows) {
    // The setter throws when it is called and so does the first callback, yet the tween runs its
    // time, and the callbacks and tweens behind it get their turn. The third step shows that no
    // word comes twice.
    Tweens::To(
        &lamp, [] { return 0.0f; }, [](float) { throw std::runtime_error("broken setter"); }, 1, 1)
        .OnComplete([] { throw std::runtime_error("broken callback"); })
        .OnComplete(Say("next callback"));
    Glow(lamp, 1, 1).OnComplete(Say("next tween"));
    for (int i = 0; i < 3; ++i) Step(0.5f);
    EXPECT_THAT(Words, ElementsAre("next callback", "next tween"));
}

TEST_F(TweenTest, ARoutineWaitsForItsEnd) {
    Tween killed = Glow(lamp, 1, 1);
    // The lambda is gone after this call, so the tweens come in as parameters, which live on in
    // the coroutine's frame.
    Routine routine = [](Tween first, Tween second) -> Routine {
        co_yield first;
        co_yield second;
    }(killed, Glow(lamp, 1, 0.5f));
    // A yielded tween turns into an Until whose condition holds once the tween has ended, be it by
    // Kill or by time.
    auto isWaiting = [&] { return !std::get<Until>(routine.Current()).Condition(); };
    routine.Advance();
    EXPECT_TRUE(isWaiting());
    killed.Kill();
    EXPECT_FALSE(isWaiting());
    routine.Advance();
    EXPECT_TRUE(isWaiting());
    Step(0.5f);
    EXPECT_FALSE(isWaiting());
}

TEST_F(TweenTest, DelayedCallsComeInTheOrderOfTheirMaking) {
    Lamp& owner = NewLamp();
    DelayedCall(0.3f, Say("late"));
    DelayedCall(0.1f, Say("early"));
    DelayedCall(0.1f, &owner, Say("nobody there"));
    // With no time to wait, the call is made inside DelayedCall.
    DelayedCall(0, Say("at once"));
    EXPECT_THAT(Words, ElementsAre("at once"));
    owner.Break();
    Step(1);
    // One step covers both times, and then the order of making decides: the call due at 0.3 comes
    // before that of 0.1.
    EXPECT_THAT(Words, ElementsAre("at once", "late", "early"));
}

TEST(Ease, KeepsToItsFormula) {
    // Default gives 0.75 at half-time, as OutQuad does. Back and elastic curves leave the range
    // from 0 to 1 on their way, but the loop below holds each code to 0 at the start and 1 at the
    // end.
    struct {
        Ease Ease;
        float At, Value;
    } cases[] = {{Ease::Default, 0.5f, 0.75f},
                 {Ease::Linear, 0.3f, 0.3f},
                 {Ease::InSine, 0.5f, 0.292893f},
                 {Ease::OutSine, 0.5f, 0.707107f},
                 {Ease::InOutQuad, 0.25f, 0.125f},
                 {Ease::InCubic, 0.5f, 0.125f},
                 {Ease::OutQuart, 0.5f, 0.9375f},
                 {Ease::InOutQuint, 0.75f, 0.984375f},
                 {Ease::OutExpo, 0.5f, 0.96875f},
                 {Ease::InCirc, 0.6f, 0.2f},
                 {Ease::OutElastic, 0.5f, 1.015625f},
                 {Ease::InBack, 0.5f, -0.0876975f},
                 {Ease::InOutBack, 0.25f, -0.0996818f},
                 {Ease::OutBounce, 0.5f, 0.765625f},
                 {Ease::InFlash, 0.3f, 0.3f}};
    for (const auto& [ease, at, value] : cases) EXPECT_NEAR(Eased(ease, at), value, 1e-5f) << NameOf(ease);
    for (int code = 0; code <= 35; ++code) {
        EXPECT_NEAR(Eased(Ease(code), 0), 0, 1e-5f) << NameOf(Ease(code));
        EXPECT_NEAR(Eased(Ease(code), 1), 1, 1e-5f) << NameOf(Ease(code));
    }
    EXPECT_EQ(FromName<Ease>("OutBack"), Ease(27));
}

class SequenceTest : public TweenTest {
protected:
    /// Plays to the end in frames of that length and returns when each word came, in tenths of a second.
    std::vector<std::string> Played(Sequence sequence, float frame = 0.1f) {
        // The number behind a word is that of its frame, so it means tenths of a second only with
        // the default length. Words said earlier are dropped, and a sequence that does not end is
        // left after 99 frames.
        Words.clear();
        for (int i = 1; !sequence.HasEnded() && i < 100; ++i) {
            std::size_t known = Words.size();
            Step(frame);
            for (; known < Words.size(); ++known) Words[known] += " " + std::to_string(i);
        }
        return Words;
    }
};

TEST_F(SequenceTest, PlaysItsStepsInTheirOrder) {
    Lamp& other = NewLamp();
    // Append goes behind what is there, Join beside the last step. The first glow ends at 0.2 and
    // the wait at 0.3; the delay moves "off" to 0.4 and the end to 0.6. CallAt counts from the
    // start of the sequence, so 0.45 falls into frame 5.
    auto sequence = Sequence::New()
                        .Append(Glow(lamp, 1, 0.2f).OnStart(Say("on")).OnComplete(Say("lit")))
                        .Join(Glow(other, 1, 0.1f).OnComplete(Say("other lit")))
                        .Wait(0.1f)
                        .Call(Say("called"))
                        .Append(Glow(lamp, 0, 0.2f).SetDelay(0.1f).OnStart(Say("off")))
                        .CallAt(0.45f, Say("late"))
                        .OnComplete(Say("done"));
    EXPECT_THAT(Played(sequence), ElementsAre("on 1", "other lit 1", "lit 2", "called 3", "off 4", "late 5", "done 6"));
    EXPECT_EQ(lamp.Glow(), 0);
}

TEST_F(SequenceTest, ALongFrameIsLikeManyShortOnes) {
    auto make = [&] {
        lamp.SetGlow(0);
        auto inner =
            Sequence::New().Wait(0.15f).Call(Say("inner")).Wait(0.1f).SetLoops(3).OnComplete(Say("inner done"));
        return Sequence::New()
            .Append(Glow(lamp, 4, 0.3f).OnComplete(&lamp, &Lamp::Note))
            .Join(inner)
            .CallAt(0.2f, Say("between"))
            .Append(Glow(lamp, 8, 0.3f).OnStart(&lamp, &Lamp::Note))
            .Call(Say("end"))
            .SetLoops(2)
            .OnComplete(Say("done"));
    };
    std::vector<std::string> expected;
    std::vector<float> notes;
    // The finest frames set what the others must match. A cycle lasts 0.75 for the inner loops and
    // 0.3 for the last glow, both cycles 2.1 s: some 2100 steps of 0.001, or a single one of 50.
    for (float frame : {0.001f, 0.033f, 0.1f, 0.7f, 50.0f}) {
        auto sequence = make();
        Words.clear();
        lamp.Notes.clear();
        for (int i = 0; i < 5000 && !sequence.HasEnded(); ++i) Step(frame);
        EXPECT_TRUE(sequence.HasEnded());
        EXPECT_EQ(lamp.Glow(), 8);
        if (expected.empty()) expected = Words, notes = lamp.Notes;
        EXPECT_EQ(Words, expected) << frame;
        EXPECT_EQ(lamp.Notes, notes) << frame;
    }
    // A cycle says "inner" three times and "inner done", "between" and "end" once each; "done" is
    // the odd one.
    EXPECT_EQ(expected.size(), 2 * 6 + 1u);
    EXPECT_THAT(notes, ElementsAre(4, 4, 4));  // a step reads its start once, not in every cycle
}

TEST_F(SequenceTest, CarriesLeftOverTimeIntoTheNextCycle) {
    auto cycles = [&] { return Sequence::New().Call(Say("tick")).Wait(0.2f).SetLoops(3).OnComplete(Say("done")); };
    // Ticks are due at 0, 0.2 and 0.4 and the end at 0.6, so frames of 0.3 catch two ticks in the
    // first.
    EXPECT_THAT(Played(cycles()), ElementsAre("tick 1", "tick 2", "tick 4", "done 6"));
    EXPECT_THAT(Played(cycles(), 0.3f), ElementsAre("tick 1", "tick 1", "tick 2", "done 2"));
    EXPECT_THAT(Played(cycles().SetDelay(0.4f), 0.3f), ElementsAre("tick 2", "tick 2", "tick 3", "done 4"));
}

TEST_F(SequenceTest, NeedsNoLength) {
    EXPECT_THAT(Played(Sequence::New().OnComplete(Say("empty"))), ElementsAre("empty 1"));
    EXPECT_THAT(Played(Sequence::New().Call(Say("now")).SetLoops(2)), ElementsAre("now 1", "now 1"));
    // A cycle without length uses up no time, so an endless one has to stop after one cycle a
    // step, or Step would not return.
    auto endless = Sequence::New().Call(Say("frame")).SetLoops(-1);
    Words.clear();
    for (int i = 0; i < 3; ++i) Step(0.1f);
    EXPECT_THAT(Words, ElementsAre("frame", "frame", "frame"));
    endless.Kill();
}

TEST_F(SequenceTest, WaitsInThePauseForTheRestOfTheMoment) {
    Sequence sequence = Sequence::New();
    sequence.Wait(0.1f).Call([&] { sequence.Pause(); }).Call(Say("same moment")).Wait(0.2f).Call(Say("later"));
    // The pause at 0.1 holds back even the call right behind it, and the 4.9 s left of this step
    // are dropped: "later" still needs its 0.2 s after Resume.
    Step(5);
    EXPECT_THAT(Words, IsEmpty());
    sequence.Resume();
    Step(0.1f);
    EXPECT_THAT(Words, ElementsAre("same moment"));
    Step(0.2f);
    EXPECT_THAT(Words, ElementsAre("same moment", "later"));
}

TEST_F(SequenceTest, OnlyTheOuterOneCounts) {
    Lamp& broken = NewLamp();
    Tween step = Glow(lamp, 1, 0.1f).SetId("step").SetUnscaled();
    auto sequence =
        Sequence::New().Append(step).Append(Glow(broken, 1, 0.1f).OnComplete(Say("broken"))).Call(Say("end"));
    // A step belongs to its sequence: its own handle, its id and its choice of clock have no
    // effect any more.
    step.Kill();
    step.Pause();
    Tweens::Kill("step");
    // This lamp's step falls silent but keeps its place in time, so "end" still comes at 0.2.
    broken.Break();
    Tweens::Step(0, 1);
    EXPECT_EQ(lamp.Glow(), 0);
    EXPECT_THAT(Played(sequence), ElementsAre("end 2"));
    EXPECT_EQ(lamp.Glow(), 1);
    EXPECT_TRUE(step.HasEnded());
}

TEST_F(SequenceTest, MayEndInsideItsOwnCallbacks) {
    Lamp& owner = NewLamp();
    auto sequence = Sequence::New();
    // The owner goes while the inner sequence runs, and the link ends the whole at once: neither
    // the next inner call nor the outer one is made.
    sequence.Append(Sequence::New().Call([&] { owner.Break(); }).Call(Say("inner"))).Call(Say("outer")).LinkTo(&owner);
    Sequence killed = Sequence::New();
    killed.Call([&] { Tweens::Kill("all"); }).Call(Say("killed")).OnComplete(Say("killed")).SetId("all");
    Step(1);
    Step(1);
    EXPECT_THAT(Words, IsEmpty());
    EXPECT_TRUE(sequence.HasEnded() && killed.HasEnded());
}

TEST_F(SequenceTest, AnEaseWarpsTheWholeTimeline) {
    auto sequence = Sequence::New()
                        .Append(Glow(lamp, 1, 0.5f).SetEase(Ease::Linear))
                        .Call(Say("half"))
                        .Wait(0.5f)
                        .SetEase(Ease::InQuad)
                        .OnComplete(Say("done"));
    // The ease turns half of the time into a quarter of the timeline, 0.25 s, which is half of the
    // glow's way. "half" lies at 0.5 and needs a time of 0.707, so it comes at 0.8 s, the third
    // frame from here.
    Step(0.5f);
    EXPECT_FLOAT_EQ(lamp.Glow(), 0.5f);
    EXPECT_THAT(Played(sequence), ElementsAre("half 3", "done 5"));
}

TEST_F(SequenceTest, RunsBackwards) {
    Lamp& other = NewLamp();
    auto sequence = Sequence::New()
                        .Call(Say("start"))
                        .Append(Glow(lamp, 1, 0.2f).SetEase(Ease::Linear))
                        .Call(Say("middle"))
                        .Append(Glow(other, 1, 0.2f).SetEase(Ease::Linear))
                        .SetLoops(3, Looping::BackAndForth);
    // Cycles last 0.4. On the way back "middle" comes at 0.6 and "start" at 0.8, where the third
    // cycle begins; that turn says "start" once, not twice.
    EXPECT_THAT(Played(sequence), ElementsAre("start 1", "middle 2", "middle 6", "start 8", "middle 10"));
    EXPECT_EQ(lamp.Glow() + other.Glow(), 2);
    auto there =
        Sequence::New().Append(Glow(lamp, 3, 0.2f)).Append(Glow(lamp, 5, 0.2f)).SetLoops(2, Looping::BackAndForth);
    // On the way back, 0.15 s before the end: the second step is undone, and the first stands
    // between its 3 and the 1 it began with.
    Step(0.65f);
    EXPECT_GT(lamp.Glow(), 1);
    EXPECT_LT(lamp.Glow(), 3);
    Step(0.2f);
    EXPECT_EQ(lamp.Glow(), 1);
}

TEST_F(SequenceTest, MayEndWithAnEndlessStep) {
    auto pulse = Sequence::New().Append(Glow(lamp, 1, 0.1f)).Append(Glow(lamp, 0, 0.1f)).SetLoops(-1);
    auto sequence = Sequence::New().Wait(0.1f).Append(pulse).OnComplete(Say("done"));
    // After the wait, 100.1 s are 500 pulses of 0.2 and half of another, where the glow is 1.
    Step(100.2f);
    EXPECT_EQ(lamp.Glow(), 1);
    EXPECT_THAT(Words, IsEmpty());
    // Completes the pulse that is running, back to 0, and then the sequence itself.
    sequence.Finish();
    EXPECT_EQ(lamp.Glow(), 0);
    EXPECT_THAT(Words, ElementsAre("done"));
}

/// Whatever callbacks do to whatever tweens, all of it ends.
TEST_F(SequenceTest, SurvivesEverything) {
    // An error in a callback does not leave Step, so the log has to tell of it.
    int exceptions = 0;
    EventToken listener =
        Log::Message.Add([&](auto, auto, LogLevel level) { exceptions += level == LogLevel::Exception; });
    // A fixed seed, so that each run of the same program draws the same numbers.
    std::mt19937 random(4);
    auto below = [&](int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); };
    std::vector<Tween> all;
    std::vector<Ref<Lamp>> lamps;
    // meddle and make call each other, so make is declared here, captured by reference and filled
    // in below.
    std::function<Tween(int)> make;
    auto meddle = [&] {
        // A round makes five tweens before its first frame, so the list is not empty here; a count
        // of 0 would divide by zero in below.
        Tween any = all[static_cast<std::size_t>(below(static_cast<int>(all.size())))];
        switch (below(10)) {
            case 0: any.Kill(); break;
            case 1: any.Pause(); break;
            case 2: any.Resume(); break;
            case 3: any.Restart(); break;
            case 4: any.Finish(); break;
            case 5: any.Retarget(below(9), 0.1f); break;
            case 6: Tweens::Kill(lamps[static_cast<std::size_t>(below(4))]); break;
            case 7:
                if (below(8) == 0 && lamps.back()) lamps.back()->Break();
                break;
            case 8: any.OnComplete([] {}); break;
            default:
                // Tweens made here can bring callbacks that make more, so the list needs a limit.
                if (all.size() < 3000) make(2);
        }
    };
    // Depth falls by one with each nested sequence, and at 0 a simple tween is made, so the
    // recursion ends. Steps go into the list too, which lets meddle reach inside sequences.
    make = [&](int depth) -> Tween {
        Tween made;
        if (depth == 0 || below(3) == 0) {
            Ref<Lamp> lamp = lamps[static_cast<std::size_t>(below(static_cast<int>(lamps.size())))];
            if (lamp)
                made = Glow(*lamp, static_cast<float>(below(9)), static_cast<float>(below(4)) * 0.05f);
            else
                made = Tweens::Wait(0.1f);
        } else {
            auto sequence = Sequence::New();
            for (int i = below(5); i > 0; --i) {
                if (below(3) == 0)
                    sequence.Call(meddle);
                else if (below(2) == 0)
                    sequence.Append(make(depth - 1));
                else
                    sequence.Join(make(depth - 1));
            }
            made = sequence;
        }
        made.SetEase(Ease(below(36))).SetDelay(static_cast<float>(below(3)) * 0.03f);
        made.SetLoops(1 + below(3), below(2) == 0 ? Looping::Restart : Looping::BackAndForth);
        if (below(3) == 0) made.OnUpdate(meddle);
        if (below(3) == 0) made.OnComplete(meddle);
        if (below(4) == 0) made.Keep();
        all.push_back(made);
        return made;
    };
    for (int round = 0; round < 40; ++round) {
        lamps.clear();
        for (int i = 0; i < 4; ++i) lamps.emplace_back(&NewLamp());
        all.clear();
        for (int i = 0; i < 5; ++i) make(3);
        for (int frame = 0; frame < 50; ++frame) Step(static_cast<float>(below(10)) * 0.03f);
        for (const Ref<Lamp>& lamp : lamps) {
            // The lamps go one by one, each freed before the step, so a tween that still used one
            // would touch freed memory.
            if (lamp) lamp->Break();
            Object::FreeDestroyed();
            Step(0.1f);
        }
    }
    // The listener counts in a local variable and has to go before that does.
    Log::Message.Remove(listener);
    EXPECT_EQ(exceptions, 0);
}

}  // namespace
}  // namespace engine
