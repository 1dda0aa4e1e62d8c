/*
 * Checks the sound code on three levels: what a SoundSource says about playing, which gains the
 * Mixer works out, and which samples a silent device renders. The tests move time on by hand with
 * Engine::Step and Render, so lengths can be counted in frames without a real sound card. Clips
 * that are made in the background are the exception, and the tests wait for them in real time. The
 * last tests look at the game's own sounds and at how written notes become samples.
 */
#include "../assets/MemoryContent.h"
#include "engine/Engine.h"
#include "engine/assets/Resources.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/SoundDevice.h"
#include "engine/audio/SoundSource.h"
#include "engine/audio/Sounds.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"

#include <gmock/gmock.h>

#include <atomic>
#include <cmath>
#include <thread>

namespace engine {
namespace {

using testing::IsEmpty;

// Twenty of these make a second.
constexpr float frame = 0.05f;

class SoundTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Start({});
        source = &SceneObject::New("speaker").Add<SoundSource>();
        second = new SoundClip(1, [] { return Tone(1); });
    }
    void TearDown() override { Engine::Stop(); }

    static SoundClip::Samples Tone(float seconds) {
        SoundClip::Samples samples(static_cast<std::size_t>(seconds * SoundClip::SampleRate));
        // Neighbouring samples differ by at most 0.05, the height 0.5 times the step 0.1, so a
        // click stands out clearly from the tone.
        for (std::size_t i = 0; i < samples.size(); ++i) samples[i] = 0.5f * std::sin(static_cast<float>(i) * 0.1f);
        return samples;
    }
    // The root of the mean square, which is about 0.35 for a full Tone. No samples count as
    // silence, which avoids a division by zero.
    static float LoudnessOf(const std::vector<float>& samples) {
        double sum = 0;
        for (float sample : samples) sum += sample * sample;
        return samples.empty() ? 0 : static_cast<float>(std::sqrt(sum / static_cast<double>(samples.size())));
    }

    SoundSource* source = nullptr;
    SoundClip* second = nullptr;
};

TEST_F(SoundTest, TheFramesDecideWhatHasEnded) {
    source->Play();
    EXPECT_FALSE(source->IsPlaying()) << "there is no clip";
    source->Clip = second;
    source->PlayOnce(second);
    EXPECT_FALSE(source->IsPlaying()) << "what plays over it doesn't count";
    // Sounds don't follow the game's time scale: they go on at a scale of 0.
    Time::SetScale(0);
    source->PlayDelayed(0.5f);
    EXPECT_TRUE(source->IsPlaying());
    // Half a second of delay and one of sound are 30 frames. The checks stand one frame before and
    // one after the end, so rounding doesn't matter.
    Engine::Steps(29, frame);
    EXPECT_TRUE(source->IsPlaying());
    Engine::Steps(2, frame);
    EXPECT_FALSE(source->IsPlaying());

    source->Loops = true;
    source->Play();
    // 50 frames are 2.5 passes, so the third pass ends 10 frames after the looping is switched
    // off.
    Engine::Steps(50, frame);
    EXPECT_TRUE(source->IsPlaying());
    source->Loops = false;  // it ends with the pass that it is in
    Engine::Steps(9, frame);
    EXPECT_TRUE(source->IsPlaying());
    Engine::Steps(2, frame);
    EXPECT_FALSE(source->IsPlaying());

    source->Play();
    source->Stop();
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    source->Owner().SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
    // PlayOnce, PlayDelayed and three calls of Play make five, since the very first Play had no
    // clip. Taking the list also empties it.
    EXPECT_EQ(Sounds::TakePlayed().size(), 5u);
    EXPECT_THAT(Sounds::TakePlayed(), IsEmpty());
}

TEST_F(SoundTest, TheMixerKeepsWhatTheGameSetAndCrossesMusicWithoutAGap) {
    const Asset<Mixer> mixer = Resources::Load<Mixer>("AudioMixer");
    ASSERT_TRUE(mixer);
    const std::string first = "Master/BGM/MusicAdd/First", other = "Master/BGM/MusicAdd/Second";
    EXPECT_EQ(mixer->LevelOf(first).Gain, 1);
    EXPECT_EQ(mixer->LevelOf(other).Gain, 0);
    EXPECT_EQ(mixer->LevelOf("").Gain, 1);
    EXPECT_EQ(mixer->LevelOf("Elsewhere").Gain, 1);

    mixer->TransitionTo("Music2", 1);
    for (int i = 0; i < 10; ++i) {
        const float a = mixer->LevelOf(first).Gain, b = mixer->LevelOf(other).Gain;
        // The squares add up to 1 all the way, which keeps the loudness even. Where both gains are
        // equal, each is about 0.707, not 0.5.
        EXPECT_NEAR(a * a + b * b, 1, 0.001f);
        mixer->Step(0.1f, {});
    }
    EXPECT_NEAR(mixer->LevelOf(first).Gain, 0, 0.001f);
    EXPECT_NEAR(mixer->LevelOf(other).Gain, 1, 0.001f);

    mixer->SetFloat("BgmVolume", -100);
    // Values below -80 are raised to -80, which counts as silence: the gain is then exactly 0 and
    // not the 0.0001 that the formula for decibels gives.
    EXPECT_EQ(mixer->GetFloat("BgmVolume"), -80);
    mixer->TransitionTo("Music1Lowpass", 0);
    EXPECT_EQ(mixer->LevelOf(first).Gain, 0) << "muted is muted";
    EXPECT_GT(mixer->LevelOf(first).Muffled, 0.5f);
    mixer->SetFloat("BgmVolume", 20);
    // 20 decibels are a factor of 10.
    EXPECT_NEAR(mixer->LevelOf(first).Gain, 10, 0.01f);
    EXPECT_EQ(mixer->GetFloat("SfxVolume"), 0);
    // Unknown names must simply pass without an exception.
    mixer->SetFloat("Unknown", 3);
    mixer->TransitionTo("Unknown", 3);
}

TEST_F(SoundTest, SomeSoundsLowerOthersWhileTheyLast) {
    const Mixer* mixer = Mixer::Main();
    const auto music = [mixer] { return mixer->LevelOf("Master/BGM/MusicAdd/First").Gain; };
    source->Clip = second;
    source->Group = "Master/SFX/FadeBgm";
    source->Play();
    Engine::Steps(4, frame);
    EXPECT_NEAR(music(), 0.5f, 0.01f);  // 6 decibels
    EXPECT_EQ(mixer->LevelOf("Master/SFX/Effects").Gain, 1);
    // These two seconds cover the rest of the clip and the music's way back.
    Engine::Steps(40, frame);
    EXPECT_EQ(music(), 1);

    Mixer::Main()->SetFloat("SfxVolume", -80);
    source->Play();
    Engine::Steps(4, frame);
    EXPECT_EQ(music(), 1) << "nobody hears a muted one";
}

TEST_F(SoundTest, AStoppedSoundFadesOutWithoutAClick) {
    SoundDevice* device = Sounds::UseSilentDevice();
    ASSERT_TRUE(device);
    source->Clip = second;
    source->Play();
    // Steps the game and renders the same span of time, so what is heard keeps up with the frames.
    const auto listen = [device](int frames) {
        std::vector<float> heard;
        for (int i = 0; i < frames; ++i) {
            Engine::Step(0.016f);
            const std::vector<float> rendered = device->Render(0.016f);
            heard.insert(heard.end(), rendered.begin(), rendered.end());
        }
        return heard;
    };
    const auto largestJump = [](const std::vector<float>& samples) {
        float largest = 0;
        for (std::size_t i = 1; i < samples.size(); ++i)
            largest = std::max(largest, std::abs(samples[i] - samples[i - 1]));
        return largest;
    };
    std::vector<float> heard = listen(13);
    const float before = largestJump(heard);
    EXPECT_GT(before, 0);
    source->Stop();
    const std::vector<float> after = listen(10);
    // Joined to what came before, so that the seam where the sound was stopped is measured, too.
    heard.insert(heard.end(), after.begin(), after.end());
    EXPECT_LT(largestJump(heard), before * 1.5f);
    // The ten frames above, 0.16 seconds, were enough for the whole fade.
    EXPECT_EQ(LoudnessOf(listen(1)), 0);
}

TEST_F(SoundTest, AClipThatTakesLongToMakeIsStillHeardToItsEnd) {
    ASSERT_TRUE(Sounds::UseSilentDevice());
    // The clip is made on another thread, so the flag is atomic, and it is shared so that it lives
    // as long as the function that reads it.
    const auto isMade = std::make_shared<std::atomic<bool>>(false);
    source->Clip = new SoundClip(5, [isMade] {
        while (!*isMade) std::this_thread::yield();
        return Tone(5);
    });
    source->Play();
    Engine::Steps(60, frame);
    *isMade = true;
    // Waits five seconds or a little more. Steps of 0 let the engine go on without moving the
    // sound's time.
    for (int i = 0; i < 1000 && !source->Clip->IsReady(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        Engine::Step(0);
    }
    // With the 60 frames from before, 7.5 seconds have gone by since Play, more than the clip's 5.
    // It still plays because its time counts from when it was ready: 4.5 seconds here, 5.5 after
    // the next steps.
    Engine::Steps(90, frame);
    EXPECT_TRUE(source->IsPlaying());
    Engine::Steps(20, frame);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTest, TheSoundCardPlaysWhatItIsTold) {
    const auto device = SoundDevice::OpenSilent();
    ASSERT_TRUE(device);
    const SoundDevice::Voice voice = device->Start(*second);
    device->Set(voice, 1, 0, false);
    // After each change one piece is rendered and thrown away, so that only the settled sound is
    // measured.
    device->Render(0.1f);
    const float full = LoudnessOf(device->Render(0.1f));
    EXPECT_GT(full, 0.1f);
    device->Set(voice, 0.5f, 0, false);
    device->Render(0.1f);
    EXPECT_NEAR(LoudnessOf(device->Render(0.1f)), full / 2, full / 50);
    device->Set(voice, 1, 1, false);
    device->Render(0.1f);
    EXPECT_LT(LoudnessOf(device->Render(0.1f)), full * 0.99f);
    device->Set(voice, 1, 0, false);
    // With the 0.6 seconds rendered so far this goes past the end of the clip, which lasts one
    // second.
    device->Render(1);
    EXPECT_EQ(LoudnessOf(device->Render(0.1f)), 0) << "it is over";
    device->Stop(voice);
}

TEST_F(SoundTest, EverySoundOfTheGameIsSoftAndWhole) {
    const auto files = ContentFiles::Below("sounds");
    EXPECT_GE(files.size(), 9u);
    for (const std::string& file : files) {
        // Cuts off "sounds/" with its 7 letters and ".json" with its 5: "sounds/Note.json" becomes
        // "Note".
        const auto clip = Resources::Load<SoundClip>(file.substr(7, file.size() - 12));
        ASSERT_TRUE(clip) << file;
        const SoundClip::Samples samples = clip->Synthesize();
        EXPECT_NEAR(static_cast<float>(samples.size()) / SoundClip::SampleRate, clip->Length(), 0.01f) << file;
        float loudest = 0, jump = std::abs(samples.front() - samples.back());  // where it is repeated
        for (std::size_t i = 0; i < samples.size(); ++i) {
            loudest = std::max(loudest, std::abs(samples[i]));
            if (i > 0) jump = std::max(jump, std::abs(samples[i] - samples[i - 1]));
        }
        EXPECT_GT(loudest, 0.3f) << file;
        EXPECT_LT(loudest, 0.7f) << file;
        EXPECT_LT(jump, 0.15f) << file << " clicks";
        EXPECT_GT(LoudnessOf(samples), 0.05f) << file;
        EXPECT_LT(LoudnessOf(samples), 0.15f) << file;
    }
}

TEST_F(SoundTest, NotesAreReadOrNamed) {
    // The number after a colon is the length in beats, a dot is a rest and a plus joins notes into
    // a chord. The song's first part has 1 + 2 + 7 = 10 beats of 0.5 seconds, and with the release
    // of 0.25 that makes 5.25. The shorter second part adds nothing. "Note" has one beat: 0.5 +
    // 0.25 = 0.75.
    MemoryContent::Add({{"instruments/Flute.json", R"({"Tones": [{}], "Release": 0.25})"},
                        {"sounds/Song.json", R"({"beat": 0.5, "parts": [
                            {"on": "Flute", "notes": ["A4 .:2", "Bb3+C#5:7"]}, {"on": "Flute", "notes": ["C4"]}]})"},
                        {"sounds/Note.json", R"({"beat": 0.5, "parts": [{"on": "Flute", "notes": ["A4"]}]})"},
                        {"sounds/Wrong.json", R"({"parts": [{"on": "Flute", "notes": ["A4 H4"]}]})"}});
    EXPECT_EQ(Resources::Load<SoundClip>("Note")->Length(), 0.75f);
    // "H4" is no note, and one wrong note costs the whole clip.
    EXPECT_FALSE(Resources::Load<SoundClip>("Wrong"));
    const auto song = Resources::Load<SoundClip>("Song");
    EXPECT_EQ(song->Length(), 5.25f);
    EXPECT_FALSE(song->IsReady());
    for (int i = 0; i < 1000 && !song->IsReady(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        Engine::Step(0.01f);
    }
    EXPECT_TRUE(song->IsReady());

    // The pitch is that of the note: 440 times a second up and down.
    const SoundClip::Pcm& samples = Resources::Load<SoundClip>("Note")->Made();
    int crossings = 0;
    // Only the first 0.375 seconds are counted, while the note is still held. Each period crosses
    // zero twice, so 440 periods a second give about 330 crossings, and the tolerance of 4 allows
    // for 3 more or fewer.
    for (std::size_t i = 1; i < samples.size() / 2; ++i) crossings += (samples[i] > 0) != (samples[i - 1] > 0);
    EXPECT_NEAR(static_cast<float>(crossings) / 2 / 0.375f, 440, 4);
}

}  // namespace
}  // namespace engine
