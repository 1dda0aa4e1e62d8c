/*
 * Checks when particle systems live, stop and emit. Each test has a system with a second one below
 * it and a counter of stop events on the upper one, and moves time on by steps of a tenth of a
 * second. The expected numbers follow from the half second of play and of life that Make sets.
 */
#include "engine/render/ParticleSystem.h"

#include "engine/Engine.h"
#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

class StopCounter : public Component {
public:
    int Stops = 0;

protected:
    void OnParticlesStopped() override { ++Stops; }
    FIELDS(StopCounter)
};
REGISTER_TYPE(StopCounter)

class ParticleTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Start({});
        system = &Make("Effect");
        below = &Make("Below", &system->Owner());
        counter = &system->Add<StopCounter>();
    }
    void TearDown() override { Engine::Stop(); }

    /// Half a second of play, and particles that live for another half.
    static ParticleSystem& Make(const std::string& name, SceneObject* parent = nullptr) {
        SceneObject& object = parent ? SceneObject::New(name, *parent) : SceneObject::New(name);
        // Kept inactive until everything is set, so that the system is first enabled with
        // PlaysOnEnable already off and doesn't start by itself.
        object.SetActive(false);
        ParticleSystem& system = object.Add<ParticleSystem>();
        system.PlaysOnEnable = false;
        system.Duration = 0.5f;
        system.StartLifetime = {0.5f, 0.5f};
        object.SetActive(true);
        return system;
    }

    ParticleSystem *system = nullptr, *below = nullptr;
    StopCounter* counter = nullptr;
};

TEST_F(ParticleTest, LivesFromPlayToTheLastParticleBelow) {
    // The upper system is done after about 1 second, but the last particles below live until 2.5.
    // After 1.2 seconds the whole is therefore still alive and no stop is reported; after 3.2 it
    // has ended, and the event came once.
    below->StartLifetime = {2, 2};
    EXPECT_FALSE(system->IsAlive());
    system->Play();
    EXPECT_TRUE(system->IsAlive());
    EXPECT_TRUE(below->IsPlaying());
    Engine::Steps(12, 0.1f);
    EXPECT_FALSE(system->IsPlaying());
    EXPECT_TRUE(system->IsAlive());
    EXPECT_EQ(counter->Stops, 0);
    Engine::Steps(20, 0.1f);
    EXPECT_FALSE(system->IsAlive());
    EXPECT_EQ(counter->Stops, 1);
}

TEST_F(ParticleTest, StoppingAnIdleOneIsNoEvent) {
    system->Stop();
    system->Clear();
    Engine::Steps(5, 0.1f);
    EXPECT_EQ(counter->Stops, 0);
}

TEST_F(ParticleTest, HidingItForgetsThePlay) {
    system->Play();
    Engine::Steps(3, 0.1f);
    // Ends the play without a stop event, and showing the object again doesn't resume it.
    system->Owner().SetActive(false);
    system->Owner().SetActive(true);
    EXPECT_FALSE(system->IsAlive());
    Engine::Steps(20, 0.1f);
    EXPECT_EQ(counter->Stops, 0);
}

TEST_F(ParticleTest, StandsStillWithGameTime) {
    system->Play();
    Time::SetScale(0);
    // Three seconds of frames, far beyond the half second of play, but none of it is game time.
    Engine::Steps(30, 0.1f);
    EXPECT_TRUE(system->IsPlaying());
}

TEST_F(ParticleTest, AFastStreamHasNoGapsAtALowFrameRate) {
    system->Rate = 100;
    system->StartSpeed = {10, 10};
    system->Play();
    Engine::Steps(1, 0.1f);
    // In one step of 0.1 seconds ten particles are born 0.01 seconds apart. At speed 10 they lie
    // 0.1 apart and span 0.9; born all at once they would lie in one spot.
    EXPECT_NEAR(system->Bounds().Size.z, 0.9f + 1.5f * system->StartSize.Max, 0.01f);
}

TEST_F(ParticleTest, EmitsWhatItsRateAndBurstsSay) {
    // A rate of 20 over half a second gives 10. Of the bursts, the one right at the end of play
    // still counts and the one at 0.9 doesn't: 3 + 4 + 5 = 12. A looping system starts rounds at
    // 0, 0.5 and 1 within the 1.2 seconds, so its burst of 3 comes three times.
    struct {
        float rate;
        std::vector<ParticleBurst> bursts;
        bool loops;
        std::size_t expected;
    } cases[] = {
        {20, {}, false, 10},
        {0, {{0, 3}, {0.25f, 4}, {0.5f, 5}, {0.9f, 100}}, false, 12},
        {0, {{0, 3}}, true, 9},
    };
    for (const auto& c : cases) {
        system->Rate = c.rate;
        system->Bursts = c.bursts;
        system->Loops = c.loops;
        // Long enough that no particle dies before it is counted.
        system->StartLifetime = {100, 100};
        system->Play();
        Engine::Steps(12, 0.1f);
        EXPECT_EQ(system->ParticleCount(), c.expected);
        system->Stop();
        // Particles that live this long would otherwise be counted in the next case.
        system->Clear();
    }
}

}  // namespace
}  // namespace engine
