/*
 * Runs the cloud save policy against a cloud kept in a folder and checks which saves and purchases
 * survive failing requests, restarts, account changes and a second phone. A test typically puts
 * another phone's save in the cloud, sets a fault, launches, plays seconds frame by frame and then
 * reads back what the account holds. The phone, its clock, its files and the cloud are shared
 * state, so the order of these steps matters: faults set before the other phone's upload would hit
 * that upload as well.
 */
#include "cloud/sync/CloudSavesHelper.h"

#include "cloud/CloudTest.h"
#include "cloud/data/GameSaveMetadata.h"
#include "cloud/screens/SaveSelectionScreen.h"
#include "cloud/sync/CloudSaveRules.h"
#include "engine/data/Files.h"
#include "engine/services/desktop/DesktopSignIn.h"
#include "engine/services/desktop/PhoneLog.h"
#include "framework/host/AppHostBuilder.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "ui/screens/UIScreenLayout.h"
#include "ui/services/ZephraTools.h"

#include <filesystem>

namespace cloud {
namespace {

using game::GameSaveData;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

/// The policy with the shipped settings, without the game around it. Saves are told apart by their level, and each has
/// a purchase of its own.
class CloudSavesHelperTest : public CloudTest {
protected:
    // The level tells whose save survived, the gems whether both purchases did: 2 * 1000 after a
    // merge, 1000 if one was lost, 3000 if one was counted twice.
    static constexpr int localLevel = 3, cloudLevel = 40, paidGems = 1000;

    CloudSavesHelperTest() { NewPhoneAndPlayer(); }

    // Also called inside loops, where it gives each round an empty folder. The engine is stopped
    // before its files are deleted, and Restart brings it up again. The answers counter is not
    // reset here.
    void NewPhoneAndPlayer() {
        engine::Engine::Stop();
        for (const auto& entry : std::filesystem::directory_iterator(folder)) std::filesystem::remove_all(entry);
        StopClock();
        Restart();
        Save().LevelNumber = localLevel;
        Buy(Save(), "on this phone");
    }
    /// As after a kill: the game's save isn't written here.
    void Restart() {
        // The time is carried over the start, so that it goes on across restarts instead of
        // depending on what Start does to the clock.
        const engine::DateTime now = engine::Clock::UtcNow();
        // Starting also ends the faults of the former run. Tests rely on this when they log in
        // right after Restart without Heal, and one that still needs a fault or a clock lead sets
        // it again.
        Start();
        engine::Clock::Set(now);
        engine::DesktopSignIn::Current().UserId = player;
        engine::SignIn::Current().Authenticate([](engine::SignInStatus) {});
        GameSaveData::Open();
        framework::AppHostBuilder builder;
        ui::AddZephraTools(builder);
        builder.Run();
        engine::Engine::Steps(5);
        // Cleared last, so that tests see only messages from after the start.
        logged.clear();
        told.clear();
    }
    // The transaction is recorded along with its gems. Both phones use different transaction
    // names, which lets a merge tell two purchases from one seen twice.
    static void Buy(GameSaveData& save, const std::string& transaction) {
        save.AddGrantedTransaction(transaction, "gems1");
        save.Change(game::Currency::Gems, paidGems, "test");
    }
    // Plays the other phone: builds a save apart from the running game's and uploads it through
    // the real service. The change is applied last, so it can override the time or replace the
    // metadata altogether, while the save itself stays readable.
    void PutInCloud(const std::function<void(engine::DataValue&)>& changeMetadata = {}) {
        GameSaveData save;
        save.LevelNumber = cloudLevel;
        Buy(save, "on another phone");
        GameSaveMetadata metadata = GameSaveMetadata::Create(save);
        metadata.CloudSaveTime = engine::Clock::UtcNow();
        engine::DataValue value = engine::WriteRecord(metadata);
        if (changeMetadata) changeMetadata(value);
        Await(SignIn(Config()).UploadGameSave(engine::WriteJson(engine::WriteRecord(save)), value));
        // The upload left its session on this phone. Without removing it, the next launch would
        // find a session instead of logging in.
        NakamaServiceData::Remove();
        Pass(600);
    }
    /// The other phone goes on with this phone's game.
    static void ShareGame(engine::DataValue& metadata) {
        // With the same instance id the save no longer counts as another game, so only its time
        // can lead to the question.
        metadata["CloudSaveInstanceId"] = Save().CloudSaveInstanceId();
    }
    /// The levels of the account's saves, oldest first. Each is downloaded.
    std::vector<int> LevelsInCloud() {
        // Reading back must not run into the test's own faults. They stay off afterwards, so a
        // test that needs them again has to set them again.
        Heal();
        NakamaService& phone = SignIn(Config());
        std::vector<int> levels;
        for (const auto& item : Await(phone.GetGameSavesRegistryAsync()))
            levels.push_back(Await(phone.DownloadGameSave<GameSaveData>(item.Id))->LevelNumber);
        return levels;
    }

    /// As the start-up does. A first launch logs in by itself.
    static void Launch() {
        // The configuration has to be filled in before the service runs with it, and the service
        // runs before the helper that uses it.
        NakamaServiceConfig config;
        CloudSavesHelper::Configure(config);
        NakamaService::Instance().Run(config);
        CloudSavesHelper::Run({});
    }
    static GameSaveData& Save() { return *GameSaveData::Instance(); }
    // Null while no such screen is open, which is why tests use it as a condition.
    static SaveSelectionScreen* Question() { return ui::UIScreenLayout::FindScreen<SaveSelectionScreen>(); }
    /// Frames of a second. Any question gets the answer.
    void Play(int seconds = 40, std::optional<bool> useCloudSave = {}) {
        for (int i = 0; i < seconds; ++i) {
            engine::Engine::Step(1);
            // Without a choice the question stays open for the test to look at. One that can't be
            // used yet is tried again in the next frame.
            if (!useCloudSave || !Question() || !Question()->IsInteractable()) continue;
            ++answers;
            Question()->CloseWith(*useCloudSave);
        }
    }
    /// Gives a purchase and the timer their chance to upload.
    void TryAllUploads() {
        CloudSavesHelper::UploadSave(CloudSaveTriggers::PurchaseIap, 5);
        Play(25);
        // A single frame of 900 seconds makes the timer due at once; the short frames after it
        // give the requests time to finish.
        engine::Engine::Step(15 * 60);
        Play(15);
    }

    // Counts the answers given by Play. Tests that loop reset it themselves.
    int answers = 0;
};

// Fails one request per run, the first, then the second and so on, until a run ends before
// reaching the chosen one. If a run makes 12 requests, the 13th round is undisturbed and ends the
// loop. Whatever fails, a save may disappear from the cloud only if the player declined it.
TEST_F(CloudSavesHelperTest, NoFailingRequestLosesProgress) {
    for (const bool useCloudSave : {true, false})
        for (const Fault fault : {Fault::Refused, Fault::CutOff, Fault::Unanswered, Fault::Rubbish})
            for (int failing = 1;; ++failing) {
                SCOPED_TRACE(testing::Message() << useCloudSave << ", fault " << int(fault) << ", request " << failing);
                NewPhoneAndPlayer();
                PutInCloud();
                answers = 0;
                int requests = 0;
                // Set after PutInCloud, so that only the requests of this launch are counted.
                engine::FolderCloud::Current().FaultOf = [&](const engine::WebRequest&) {
                    return ++requests == failing ? fault : Fault::None;
                };
                Launch();
                Play(60, useCloudSave);
                const bool isUndisturbed = requests < failing;
                Heal();
                TryAllUploads();

                // Only an answer for the local save permits its level in the cloud. If the
                // question never came, the cloud save must still be there after the later uploads.
                const bool hasGivenUpCloudSave = answers == 1 && !useCloudSave;
                const std::vector<int> levels = LevelsInCloud();
                ASSERT_THAT(levels, testing::Not(IsEmpty()));
                EXPECT_THAT(levels, testing::Each(hasGivenUpCloudSave ? localLevel : cloudLevel));
                // In both cases the two saves have met, so the purchases of both must be there,
                // whichever level won.
                if (hasGivenUpCloudSave || Save().LevelNumber == cloudLevel)
                    EXPECT_EQ(Save().Get(game::Currency::Gems), 2 * paidGems);
                EXPECT_THAT(Save().LevelNumber, testing::AnyOf(localLevel, useCloudSave ? cloudLevel : localLevel));
                if (isUndisturbed) {
                    // At least eight requests must have had their turn to fail; otherwise the loop
                    // could pass because the launch did hardly anything.
                    EXPECT_GT(failing, 8);
                    EXPECT_EQ(Save().LevelNumber, useCloudSave ? cloudLevel : localLevel);
                    EXPECT_THAT(levels, ElementsAre(Save().LevelNumber));
                    EXPECT_THAT(logged, testing::Not(Contains(HasSubstr("Failed"))));
                    break;
                }
            }
}

TEST_F(CloudSavesHelperTest, ALoginAPurchaseAndTheTimerUpload) {
    // Set before Launch. The setting is below the minimum interval, so the checks further down
    // show the minimum at work: 175 seconds are too few, 190 are enough.
    game::GameSettings::Instance().CloudSaveSettings.Timer = 1;
    Launch();
    Play(20);
    EXPECT_THAT(LevelsInCloud(), ElementsAre(localLevel));
    EXPECT_TRUE(Save().IsCloudSaveActivated);

    int ended = 0;
    // The second call is skipped while the first is pending, yet its callback must run too, or the
    // loop below would never end.
    for (int i = 0; i < 2; ++i) CloudSavesHelper::UploadSave(CloudSaveTriggers::PurchaseIap, 5, [&] { ++ended; });
    EXPECT_THAT(told, Contains("Save uploading skipped. Previous operation is still in progress."));
    // Changed after the request for an upload but still expected in the cloud: the save is read
    // when the upload starts, not when it is asked for.
    Save().LevelNumber = 4;
    while (ended < 2) Play(1);
    EXPECT_THAT(LevelsInCloud(), ElementsAre(4));

    Save().LevelNumber = 5;
    Play(175);
    EXPECT_THAT(LevelsInCloud(), ElementsAre(4)) << "the timer takes three minutes at least";
    Play(15);
    EXPECT_THAT(LevelsInCloud(), ElementsAre(5));
    EXPECT_EQ(Await(CloudSavesHelper::CheckCloudSaveAsync({})), CheckCloudSaveResult::AsIs);
    EXPECT_THAT(logged, IsEmpty());
    // Neither the player's sign-in id nor the service's user id may get into the phone's log.
    for (const std::string& id : {player, NakamaService::Instance().UserId()})
        EXPECT_THAT(engine::PhoneLog::Lines(), testing::Not(Contains(HasSubstr(id)))) << "analytics";
}

TEST_F(CloudSavesHelperTest, ALoginThatFailedIsRepeatedInEachRunUntilThePlayerSignsOut) {
    Fail("", Fault::Down);
    Launch();
    Play(20);
    EXPECT_FALSE(Save().IsCloudSaveActivated);
    // Restart drops what is only in memory, so the state after the failed login has to be written
    // first.
    GameSaveData::Save();

    Restart();
    Launch();
    Play(20);
    EXPECT_TRUE(Save().IsCloudSaveActivated);
    EXPECT_THAT(LevelsInCloud(), ElementsAre(localLevel));

    GameSaveData::Save();
    engine::Engine::Stop();
    // With the preferences gone, the game's save alone must be enough to log in again.
    std::filesystem::remove(folder + "/preferences.json");
    Restart();
    Launch();
    Play(20);
    EXPECT_TRUE(NakamaService::Instance().SessionReady());

    // The logout gets no answer and the game restarts at once, without a Save here. Signing out
    // must therefore be stored on the phone without waiting for the server.
    Fail("/logout", Fault::Unanswered);
    CloudSavesHelper::DisableCloudSaves({});
    Restart();
    Launch();
    Play(20);
    EXPECT_FALSE(NakamaService::Instance().HasSession() || Save().IsCloudSaveActivated);
}

// A save is already on disk although no login was ever tried. A launch that took an existing save
// as a sign of a finished first start would never log in.
TEST_F(CloudSavesHelperTest, AFirstStartThatWasCutShortIsFollowedByALogin) {
    Restart();
    GameSaveData::Save();
    Restart();
    Launch();
    Play(20);
    EXPECT_TRUE(NakamaService::Instance().SessionReady());
}

TEST_F(CloudSavesHelperTest, ALoginUploadsEvenIfTheAccountIsReadLater) {
    // Only the first request for the account fails: std::exchange returns false once and true from
    // then on. Other addresses don't use up the fault.
    engine::FolderCloud::Current().FaultOf = [isLate = false](const engine::WebRequest& request) mutable {
        return request.Address == "/v2/account" && !std::exchange(isLate, true) ? Fault::Down : Fault::None;
    };
    Launch();
    Play(60);
    EXPECT_THAT(LevelsInCloud(), ElementsAre(localLevel));
}

// The other save arrives after the check at login, so no question comes up. The upload replaces it
// but has to take over its purchase first.
TEST_F(CloudSavesHelperTest, AnUploadKeepsWhatWasBoughtOnAnotherPhone) {
    Launch();
    Play(20);
    PutInCloud();
    TryAllUploads();
    EXPECT_THAT(LevelsInCloud(), ElementsAre(localLevel));
    EXPECT_EQ(Save().Get(game::Currency::Gems), 2 * paidGems);
}

// Breaks off an upload at each of its requests in turn. With lost = 2, the first request is
// answered, the second is cut off and the later ones get no answer. The phone can't know whether
// its save arrived, so its id must already be stored when the upload is sent.
TEST_F(CloudSavesHelperTest, AnInterruptedUploadIsNotTakenForAnotherPhones) {
    for (int lost = 1;; ++lost) {
        SCOPED_TRACE(lost);
        NewPhoneAndPlayer();
        Launch();
        Play(20);
        GameSaveData::Save();
        Pass(300);
        int requests = 0;
        engine::FolderCloud::Current().FaultOf = [&](const engine::WebRequest&) {
            return ++requests < lost ? Fault::None : requests == lost ? Fault::CutOff : Fault::Unanswered;
        };
        CloudSavesHelper::UploadSave({});
        Play(10);
        // Taken before the next launch, whose requests are not part of the upload.
        const bool isUndisturbed = requests < lost;
        Restart();
        Launch();
        Play(20);
        ASSERT_TRUE(NakamaService::Instance().SessionReady());
        EXPECT_FALSE(Question());
        if (isUndisturbed) break;
    }
}

// The upload to the second account gives this phone's save a later time. Judged by that time
// alone, the other phone's save in the first account would look old, and no question would come up
// on return.
TEST_F(CloudSavesHelperTest, AnUploadToAnotherAccountHidesNoLaterSave) {
    Launch();
    Play(20);
    PutInCloud(&ShareGame);
    for (const std::string& id : {std::string("another-player"), player}) {
        CloudSavesHelper::DisableCloudSaves({});
        engine::DesktopSignIn::Current().UserId = id;
        CloudSavesHelper::EnableCloudSaves({});
        Play(20);
    }
    EXPECT_TRUE(Question());
}

TEST_F(CloudSavesHelperTest, ChangingBetweenTwoAccountsAsksNothing) {
    Launch();
    Play(20);
    for (const std::string& id : {std::string("another-player"), player, std::string("another-player")}) {
        CloudSavesHelper::DisableCloudSaves({});
        engine::DesktopSignIn::Current().UserId = id;
        CloudSavesHelper::EnableCloudSaves({});
        Play(20);
        // Without a session there would be no question either, so the login has to be checked
        // first.
        ASSERT_TRUE(NakamaService::Instance().SessionReady());
        EXPECT_FALSE(Question()) << id;
    }
}

// The id of an upload is stored even if the upload fails. Each start tries at least at login and
// by UploadSave, so without forgetting, the list would grow with each refused try.
TEST_F(CloudSavesHelperTest, IdsOfRefusedUploadsAreForgotten) {
    for (int start = 0; start < 4; ++start) {
        Restart();
        engine::FolderCloud::Current().FaultOf = [](const engine::WebRequest& request) {
            return request.Method == "PUT" ? Fault::Down : Fault::None;
        };
        Launch();
        Play(20);
        CloudSavesHelper::UploadSave({});
        Play(20);
    }
    std::size_t count = 0;
    for (const auto& [account, ids] : Save().KnownCloudSaves) count += ids.size();
    EXPECT_EQ(count, 1);
}

// The failed upload comes later than the other phone's save. Its time must not make the local save
// look like the newer one after a restart.
TEST_F(CloudSavesHelperTest, AFailedUploadHidesNoLaterSave) {
    Launch();
    Play(20);
    Pass(600);
    PutInCloud(&ShareGame);
    Fail("/storage", Fault::Down);
    CloudSavesHelper::UploadSave({});
    Play(20);
    Restart();
    Launch();
    Play(20);
    EXPECT_TRUE(Question());
}

// With no ids stored, the phone can't recognise its own upload by id. The instance id and the time
// have to do: the local time is ahead, so the cloud save isn't later. The second round follows one
// more failed upload.
TEST_F(CloudSavesHelperTest, AnUpdatedGameWithoutIdsOfItsUploadsAsksNothing) {
    Launch();
    Play(20);
    Save().KnownCloudSaves.clear();
    Save().CloudSaveTime = engine::Clock::UtcNow().AddSeconds(600);  // of an upload that failed
    GameSaveData::Save();
    for (int start = 0; start < 2; ++start) {
        Pass(1200);
        Restart();
        Launch();
        Play(20);
        ASSERT_TRUE(NakamaService::Instance().SessionReady());
        EXPECT_FALSE(Question());
        Fail("/storage", Fault::Down);
        CloudSavesHelper::UploadSave({});
        Play(20);
    }
}

// Both saves have the same game and the same time, so the time can't show that there is anything
// to merge. The purchase must be found all the same.
TEST_F(CloudSavesHelperTest, PurchasesOfTwoPhonesThatUploadAtTheSameTimeAreKept) {
    Launch();
    Play(20);
    PutInCloud([](engine::DataValue& metadata) {
        ShareGame(metadata);
        metadata["CloudSaveTime"] = engine::WriteRecord(Save())["CloudSaveTime"];  // after a clock was wrong
    });
    Restart();
    Launch();
    Play(40, false);
    TryAllUploads();
    EXPECT_THAT(LevelsInCloud(), ElementsAre(localLevel));
    EXPECT_EQ(Save().Get(game::Currency::Gems), 2 * paidGems);
}

TEST_F(CloudSavesHelperTest, AWrongClockHidesNoLaterSave) {
    const engine::TimeSpan day = engine::TimeSpan::FromDays(1);
    engine::Clock::Advance(day);  // of the other phone
    const engine::DateTime otherTime = engine::Clock::UtcNow();
    PutInCloud();
    // The other save's time is now almost a day ahead of this phone's clock.
    engine::Clock::Advance(-day);
    engine::FolderCloud::Current().ClockLead = day;
    Launch();
    Play(60, true);
    const auto registry = Await(SignIn(Config()).GetGameSavesRegistryAsync());
    // The upload after the choice must not take its time from the phone's clock alone. 60 seconds
    // more always fall in a later minute, which is what the rule for asking compares.
    EXPECT_GE(CloudSaveRules::NewestSave(registry)->CloudSaveTime, otherTime.AddSeconds(60));

    Fail("/storage", Fault::Unanswered);
    CloudSavesHelper::UploadSave({});
    Play(20);
    Restart();
    engine::FolderCloud::Current().ClockLead = day;
    Launch();
    Play(20);
    ASSERT_TRUE(NakamaService::Instance().SessionReady());
    EXPECT_FALSE(Question()) << "about this phone's own upload";
}

TEST_F(CloudSavesHelperTest, TwoPhonesThatUploadInStepComeToAnEnd) {
    // The other phone writes the same just before.
    int writes = 0;
    // The request is taken by value, so the changes make a second save out of the copy while the
    // original goes on untouched. Answer writes the copy straight to the folder, without coming
    // back through FaultOf.
    engine::FolderCloud::Current().FaultOf = [&](engine::WebRequest request) {
        if (request.Method != "PUT" || request.Address != "/v2/storage") return Fault::None;
        ++writes;
        // The 7 skips the search text itself, and 36 is the length of a UUID as text. Changing the
        // first character wherever the id occurs gives a different id that is still consistent
        // within the request.
        const std::string id = request.Body.substr(request.Body.find(R"("key":")") + 7, 36);
        for (std::size_t at = 0; (at = request.Body.find(id, at)) != std::string::npos; ++at) request.Body[at] = 'x';
        engine::FolderCloud::Answer(engine::FolderCloud::Current().Folder(), request);
        return Fault::None;
    };
    Launch();
    Play(100);
    EXPECT_EQ(writes, 4) << "two uploads of a block and a header";
}

// The question is already open when its save is replaced. The chosen download then finds nothing,
// so the new save needs a question of its own, which makes two answers.
TEST_F(CloudSavesHelperTest, AChosenSaveThatAnotherPhoneReplacesIsComparedAgain) {
    // Just before the download reads its header, or its block.
    for (const char* object : {"-header", "-block-0"}) {
        SCOPED_TRACE(object);
        NewPhoneAndPlayer();
        PutInCloud();
        Launch();
        Play();
        ASSERT_TRUE(Question());
        const std::string former = Await(SignIn(Config()).GetGameSavesRegistryAsync()).back().Id;
        PutInCloud();
        engine::FolderCloud::Current().FaultOf = [&](engine::WebRequest request) {
            if (request.Method != "POST" || request.Body.find(former + object) == std::string::npos) return Fault::None;
            // Nakama deletes storage objects by a PUT to /v2/storage/delete. The copied read
            // request is turned into that and carried out first; the real read then finds the
            // objects gone.
            request.Method = "PUT";
            request.Address += "/delete";
            request.Body = R"({"object_ids": [{"collection": "Game Saves", "key": ")" + former +
                           R"(-header"}, {"collection": "Game Saves", "key": ")" + former + R"(-block-0"}]})";
            engine::FolderCloud::Answer(engine::FolderCloud::Current().Folder(), request);
            return Fault::None;
        };
        answers = 0;
        Play(60, true);
        EXPECT_EQ(answers, 2);
        EXPECT_EQ(Save().LevelNumber, cloudLevel);
    }
}

// The cloud save couldn't be looked at during login. An upload without a new check would replace
// it unasked, so the question must come first, as soon as the timer is due.
TEST_F(CloudSavesHelperTest, AFailedCheckIsRepeatedWhenAnUploadIsDue) {
    PutInCloud();
    Fail("/storage/", Fault::Down);
    Launch();
    Play(20);
    Heal();
    EXPECT_FALSE(Question());
    engine::Engine::Step(15 * 60);
    Play(20, false);
    EXPECT_EQ(answers, 1);
    EXPECT_THAT(LevelsInCloud(), ElementsAre(localLevel));
}

TEST_F(CloudSavesHelperTest, AnEveningOfTroubleEndsWithTheNewestSaveInTheCloud) {
    for (const Fault fault : {Fault::CutOff, Fault::Unanswered, Fault::Down, Fault::Refused})
        for (int sent = 0; sent < 10; sent += 4) {
            SCOPED_TRACE(testing::Message() << "fault " << int(fault) << ", first at request " << 10 - sent);
            NewPhoneAndPlayer();
            Launch();
            Play(20);
            // The counter starts at 0, 4 or 8, which puts the first fault at request 10, 6 or 2
            // and the next ones ten requests apart.
            engine::FolderCloud::Current().FaultOf = [=, requests = sent](const engine::WebRequest&) mutable {
                return ++requests % 10 == 0 ? fault : Fault::None;
            };
            // The level rises until minute 260 and then stays for 40 minutes, time enough for a
            // failed upload to be repeated.
            constexpr int minutes = 5 * 60, lastLevelAt = minutes - 40;
            for (int minute = 0; minute <= minutes; ++minute) {
                if (minute <= lastLevelAt) Save().LevelNumber = minute;
                // One frame of 30 seconds and 30 frames of one make up a minute. Pass goes along
                // with each Step to keep the clock in line with the frames.
                engine::Engine::Step(30);
                Pass(30);
                for (int second = 0; second < 30; ++second) {
                    engine::Engine::Step(1);
                    Pass(1);
                }
            }
            EXPECT_EQ(LevelsInCloud().back(), lastLevelAt);
        }
}

// Metadata that is null, has a wrong type, an unreadable version or a newer one. Play would
// decline any question, and the local save would then replace the cloud's, so the surviving level
// shows that nothing was asked or uploaded.
TEST_F(CloudSavesHelperTest, ACloudSaveThatCannotBeJudgedIsLeftAlone) {
    const std::function<void(engine::DataValue&)> changes[] = {
        [](engine::DataValue& metadata) { metadata = nullptr; },
        [](engine::DataValue& metadata) { metadata["LevelNumber"] = "many"; },
        [](engine::DataValue& metadata) { metadata["GameVersion"] = "latest"; },
        [](engine::DataValue& metadata) { metadata["GameVersion"] = "v99.0.0.0"; }};
    for (const auto& change : changes) {
        NewPhoneAndPlayer();
        PutInCloud(change);
        Launch();
        Play(20, false);
        ASSERT_TRUE(NakamaService::Instance().SessionReady());
        TryAllUploads();
        EXPECT_THAT(LevelsInCloud(), ElementsAre(cloudLevel));
    }
}

// Here the metadata is intact, so the player can decide; only the block is missing or unreadable.
// Its purchases can't be taken over, which is logged but must not keep the local save from being
// uploaded.
TEST_F(CloudSavesHelperTest, ADamagedCloudSaveCanBeDeclined) {
    for (const bool isMissing : {true, false}) {
        SCOPED_TRACE(isMissing);
        NewPhoneAndPlayer();
        PutInCloud();
        NakamaService& phone = SignIn(Config());
        const auto session = Await(phone.GetRequiredSession());
        const std::string collection = NakamaService::GameSavesCollection;
        const std::string block =
            GameSaveBlock::GetBlockStorageKey(Await(phone.GetGameSavesRegistryAsync()).back().Id, 0);
        if (isMissing)
            Await(phone.RemoveStorageObjectAsync(session, collection, block));
        else
            Await(phone.SetStorageObjectAsync(session, collection, block, R"({"LevelNumber": "many"})"));
        NakamaServiceData::Remove();
        Launch();
        Play(40, false);
        EXPECT_THAT(logged, Contains(HasSubstr("Failed to read another cloud save.")));
        EXPECT_THAT(LevelsInCloud(), ElementsAre(localLevel));
    }
}

TEST_F(CloudSavesHelperTest, AnUploadMeantForOneAccountDoesNotReachTheNext) {
    PutInCloud();
    engine::DesktopSignIn::Current().UserId = "the-former-player";
    Launch();
    Play();
    // Still waiting when the account changes. The next account has an open question, so neither
    // this upload nor the later triggers may write to it before the player answers.
    CloudSavesHelper::UploadSave(CloudSaveTriggers::PurchaseIap, 20);
    CloudSavesHelper::DisableCloudSaves({});
    engine::DesktopSignIn::Current().UserId = player;
    CloudSavesHelper::EnableCloudSaves({});
    Play();
    ASSERT_TRUE(Question());
    TryAllUploads();
    EXPECT_THAT(LevelsInCloud(), ElementsAre(cloudLevel));
}

// The launch's check is still waiting for an answer when the second one starts. Both have to end
// with the same single answer.
TEST_F(CloudSavesHelperTest, TwoChecksAtOnceAskOnce) {
    PutInCloud();
    Launch();
    Play();
    const auto second = CloudSavesHelper::CheckCloudSaveAsync({});
    Play(40, false);
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(Await(second), CheckCloudSaveResult::UsedLocalSave);
}

TEST_F(CloudSavesHelperTest, AChosenSaveThatCannotBeStoredChangesNothing) {
    PutInCloud();
    Launch();
    // A folder with something in it takes the place of the temporary file, so the chosen save
    // can't be written. The game must then keep its own state, and later uploads must not replace
    // the save that the player chose.
    engine::Files::MakeFolder(folder + "/gamesave.tmp.json/in the way");
    Play(40, true);
    EXPECT_THAT(logged, Contains(HasSubstr("Failed to store")));
    EXPECT_EQ(Save().LevelNumber, localLevel);
    TryAllUploads();
    EXPECT_THAT(LevelsInCloud(), ElementsAre(cloudLevel));
}

}  // namespace
}  // namespace cloud
