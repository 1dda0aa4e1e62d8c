/*
 * Plays music, voices and effects through the sound manager and checks what comes out: the sounds
 * started, each with its mixer group, and the levels of the main mixer. Engine steps move time on,
 * so cross-fades, delays and playlists can be followed frame by frame. Reading the list of played
 * sounds empties it, so a check covers only what was started since the last one. The final test
 * compares the audio service with and without a manager in the scene.
 */
#include "engine/assets/Resources.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/SoundClip.h"
#include "engine/audio/Sounds.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "framework/device/AudioLibrary.h"
#include "framework/device/AudioService.h"
#include "framework/device/SoundBriselger.h"
#include "support/ProgramTest.h"

#include <algorithm>
#include <set>

namespace framework {
namespace {

namespace Engine = engine::Engine;
using engine::SoundClip;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

class SoundTest : public ProgramTest {
protected:
    // The manager is a component on the cloned object, so the clone has to exist before the
    // instance is asked for.
    SoundTest() {
        engine::Clone(*engine::Resources::Load<engine::SceneObject>("Sound"));
        sound = SoundBriselger::Instance();
    }
    static SoundClip* Clip(const char* name, float length = 1) {
        // The callback keeps its own copy of the length, as the clip may ask for its samples after
        // this method has returned.
        auto* clip = new SoundClip(length, [length] { return SoundClip::Samples(static_cast<std::size_t>(length)); });
        clip->SetName(name);
        return clip;
    }
    void Set(const char* fields) const { engine::MergeRecord(*sound, engine::ReadJson(fields)); }
    /// What was played since this was last asked: "clip > last part of the group".
    static std::vector<std::string> Played() {
        std::vector<std::string> played;
        // "Master/BGM/MusicAdd/First" becomes "First". For a group without a slash rfind gives
        // npos, and npos + 1 wraps to 0, which keeps the whole name.
        for (const auto& sound : engine::Sounds::TakePlayed())
            played.push_back(sound.Clip + " > " + sound.Group.substr(sound.Group.rfind('/') + 1));
        return played;
    }

    engine::Ref<SoundBriselger> sound;
};

TEST_F(SoundTest, MusicChangesFromOneSourceToTheOther) {
    SoundClip *home = Clip("home"), *city = Clip("city");
    sound->PlayMusic(home);
    // Three seconds are more than the clip's one, and still it counts as playing when it is asked
    // for again.
    Engine::Steps(30, 0.1f);
    sound->PlayMusic(home);
    EXPECT_THAT(Played(), ElementsAre("home > First")) << "it goes on undisturbed";
    sound->PlayMusic(city);
    EXPECT_THAT(Played(), ElementsAre("city > Second"));
    sound->StopMusic();
    EXPECT_FALSE(sound->IsMusicPlaying());
    sound->PlayMusic(city);
    EXPECT_THAT(Played(), ElementsAre("city > First")) << "after a stop it begins again";
}

TEST_F(SoundTest, APlaylistGoesOnWhileItIsHeard) {
    sound->PlayMusic(Clip("home", 60));  // goes on unheard after the cross-fade
    // Drops the entry of "home", so that the first one read below belongs to the playlist.
    Played();
    std::vector<std::string> paths = {"Click", "Toggle"};
    sound->PlayMusic(paths);
    Engine::Steps(40, 0.1f);
    auto played = Played();
    // In 4 s the list of two has to run through and begin again, so the third entry is the first
    // track once more.
    ASSERT_GE(played.size(), 3u);
    EXPECT_TRUE(played[0].starts_with("Click"));
    EXPECT_TRUE(played[1].starts_with("Toggle"));
    EXPECT_TRUE(played[2].starts_with("Click"));

    sound->SetMuteMusic(true);
    Engine::Steps(40, 0.1f);
    // A muted playlist starts no further track, and it takes up again within 0.2 s of being
    // unmuted.
    EXPECT_TRUE(Played().empty());
    sound->SetMuteMusic(false);
    Engine::Steps(2, 0.1f);
    EXPECT_FALSE(Played().empty());
}

TEST_F(SoundTest, ARandomPlaylistNeverRepeatsATrackAtOnce) {
    Set(R"({"_playlistPlayingOrder": "Random"})");
    sound->PlayMusic("", {"Click", "Toggle"});
    EXPECT_TRUE(Played().empty()) << "without a first track there is no list";
    sound->PlayMusic("Whoosh", {"Click", "Toggle"});
    Engine::Steps(200, 0.1f);
    auto played = Played();
    // Cuts "Click > First" down to "Click". With the group left in, a track repeated on the other
    // source would not be noticed.
    for (auto& track : played) track.resize(track.find(' '));
    EXPECT_GT(played.size(), 20u);
    EXPECT_EQ(std::ranges::adjacent_find(played), played.end());
    EXPECT_EQ(std::set(played.begin(), played.end()).size(), 3u);
}

TEST_F(SoundTest, MusicIsMuffledWhileItShallBe) {
    const engine::Mixer& mixer = *engine::Mixer::Main();
    sound->SetTransitionTime(0.5f);
    sound->PlayMusic(Clip("home", 60));
    Engine::Steps(10, 0.1f);
    for (bool isMuffled : {true, false}) {
        sound->SetLowpass(isMuffled);
        // One second is twice the transition time, so the change is complete when the levels are
        // read.
        Engine::Steps(10, 0.1f);
        EXPECT_EQ(mixer.LevelOf("Master/BGM").Muffled > 0.5f, isMuffled);
        EXPECT_GT(mixer.LevelOf("Master/BGM/MusicAdd/First").Gain, 0.5f) << "the one that plays is heard";
    }
}

TEST_F(SoundTest, AVoiceSpeaksAfterItsDelayOverQuieterMusic) {
    const auto music = [] { return engine::Mixer::Main()->LevelOf("Master/BGM/MusicAdd/First").Gain; };
    sound->PlayMusic(Clip("home", 60));
    Engine::Steps(20, 0.1f);
    const float before = music();
    sound->PlayVoice(Clip("Welcome!", 2), 0.5f);
    Engine::Steps(3, 0.1f);
    // Only 0.3 s of the delay of 0.5 s have gone by, so the music is untouched. After ten more
    // steps, at 1.3 s, the voice of 2 s is speaking.
    EXPECT_EQ(music(), before);
    Engine::Steps(10, 0.1f);
    EXPECT_LT(music(), before * 0.6f);
    sound->StopVoice();
    Engine::Steps(10, 0.1f);
    EXPECT_NEAR(music(), before, 0.01f);
}

TEST_F(SoundTest, OneEffectSoundsOnlySoOften) {
    SoundClip* drop = Clip("drop");
    for (int i = 0; i < 5; ++i) sound->PlaySfx(drop);
    EXPECT_EQ(Played().size(), 3u);
    sound->PlaySfx(Clip("other"), DuckType::AllSources);
    EXPECT_THAT(Played(), ElementsAre("other > FadeAll"));
    engine::Time::SetScale(0);  // as in a level's pause
    // The limit must wear off although the scaled time stands still, so it cannot be counted in
    // that time.
    Engine::Steps(4, 0.1f);
    sound->PlaySfx(drop);
    EXPECT_THAT(Played(), ElementsAre("drop > Effects"));
    // A null clip must neither throw nor add to the six sounds counted below.
    sound->PlaySfx(nullptr);

    Set(R"({"_maxSameSoundsCount": 0, "_limitedSfxs": ["rain"]})");
    // Each round makes new clips, so the limit has to go by name and not by object: five of "rain"
    // and one of "thunder" make six.
    for (int i = 0; i < 5; ++i) {
        sound->PlaySfx(Clip("rain"));
        sound->PlaySfx(Clip("thunder"));
    }
    EXPECT_EQ(Played().size(), 6u) << "one at least, and those of the list as often as they like";
}

TEST_F(SoundTest, VolumesGoToTheMixerUnlessMuted) {
    engine::Mixer& mixer = *engine::Mixer::Main();
    // The decibels are 100 * volume - 80, with the volume held between 0 and 1: 0.8 gives 0, and
    // 1.5 counts as 1 and gives 20.
    for (auto [volume, decibels, heard] : {std::array{0.8f, 0.0f, 0.8f}, {1, 20, 1}, {1.5f, 20, 1}, {-1, -80, 0}}) {
        sound->SetBgmVolume(volume);
        EXPECT_NEAR(mixer.GetFloat("BgmVolume"), decibels, 0.001f);
        EXPECT_NEAR(sound->BgmVolume(), heard, 0.001f);
    }
    sound->SetMuteMusic(true);
    sound->SetBgmVolume(0.5f);
    // A volume set while muted is kept but held back. Unmuting sends it on, 0.5 as -30.
    EXPECT_EQ(mixer.GetFloat("BgmVolume"), -80);
    sound->SetMuteMusic(false);
    EXPECT_NEAR(mixer.GetFloat("BgmVolume"), -30, 0.001f);
}

TEST_F(SoundTest, TheServiceIsSilentWithoutASoundManager) {
    EXPECT_TRUE(AudioLibrary::Instance().DefaultButtonClick);
    {
        ServiceContainer services;
        AudioService::ConfigureDefault(services);
        services.GetService<IAudioService>()->PlaySfx(Clip("hello"));
        EXPECT_THAT(Played(), ElementsAre("hello > Effects"));
    }
    engine::DestroyNow(&sound->Owner());
    ServiceContainer services;
    AudioService::ConfigureDefault(services);
    auto silent = services.GetService<IAudioService>();
    silent->PlaySfx(Clip("anybody?"));
    // Without a manager nothing is played, but the setting is still remembered.
    silent->SetMuteSfx(true);
    EXPECT_TRUE(silent->MuteSfx());
    EXPECT_TRUE(Played().empty());
}

}  // namespace
}  // namespace framework
