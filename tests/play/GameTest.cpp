/*
 * Plays one long session from the first scene through three levels, with a restart in the middle
 * of the second and a broken download before the third. StartGame starts the program, points the
 * publisher at the local server and only then loads the scene; PlayLevel carries a level from its
 * first sight to its closed result. For the download, ServeHalf and BreakConnection work as a pair
 * over one atomic flag: the first makes the server hold an answer halfway, the second lets it go.
 */
#include "engine/render/Drawing.h"
#include "engine/services/desktop/DesktopDevice.h"
#include "engine/services/desktop/DesktopPublisher.h"
#include "engine/ui/Text.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/packing/PackBox.h"
#include "play/Fingers.h"
#include "play/GameStart.h"
#include "play/ItemCarrier.h"
#include "support/ContentServer.h"
#include "support/ProgramTest.h"
#include "support/Waiting.h"

#include <atomic>

namespace game {
namespace {

using engine::Fingers;
using testing::IsEmpty;

/// Plays the game as a phone gets it, from its first scene on. What isn't installed comes from a server on this
/// machine.
class GameTest : public ProgramTest {
protected:
    GameTest() {
        display = engine::Display::OffScreen;
        content = server.ProgramFolder();
        isDevelopmentBuild = true;
    }
    // An answer still held by ServeHalf would wait as long as the flag is true, so it is released
    // here, while the server and the flag still exist.
    ~GameTest() override { BreakConnection(); }

    void StartGame() {
        Start();
        engine::DesktopPublisher::Current().ContentAddressText = server.Address();
        engine::Drawing::DrawOnDemand();
        engine::Content::LoadScene("Main");
        Fingers::Wait(0.5f);
        Fingers::Picture("game/0 splash");
        ASSERT_TRUE(WaitForStart());
    }
    /// The server takes its time, not that of the game.
    static bool IsSoon(const std::function<bool()>& isTrue) {
        return engine::StepUntil([&] {
            engine::Engine::Step(1.0f / 60);
            return isTrue();
        });
    }
    /// The next download comes only half, until the connection breaks.
    void ServeHalf() {
        // A body of 1000 bytes breaks after 500. The wait blocks only while the flag is true, and
        // nothing here sets it back to true, so after BreakConnection a later answer would break
        // without waiting.
        server.Spoil = [this](const auto&, engine::TestServer::Answer& answer) {
            answer.BreaksAfter = answer.Body.size() / 2;
            answer.BeforeBreak = [this] { isConnected.wait(true); };
        };
    }
    // The flag changes before the notification, because a woken waiter looks at the value again
    // and would go on waiting if it were still true. A second call, as from the destructor, does
    // no harm.
    void BreakConnection() {
        isConnected = false;
        isConnected.notify_all();
    }
    /// What covers the way has gone.
    static void Arrive(const std::string& picture) {
        Fingers::Wait(1.5f);
        Fingers::Picture(picture);
    }
    void PlayLevel(const std::string& room) {
        ASSERT_TRUE(Fingers::Sees("Level/" + room)) << room;
        Arrive("game/" + room);
        FinishLevel();
        ASSERT_TRUE(Fingers::Sees("Result/Panel"));
        Arrive("game/" + room + " result");
        CloseResult();
    }

    engine::ContentServer server;
    std::atomic<bool> isConnected = true;
};

TEST_F(GameTest, LeadsFromLevelToLevelAndGoesOnWhereItWasLeft) {
    StartGame();
    ASSERT_TRUE(Fingers::Sees("Home/Play"));
    Arrive("game/1 home");
    const int gems = GameSettings::Instance().StartingMoney;
    EXPECT_EQ(GameSaveData::Instance()->Get(Currency::Gems), gems);

    PlayFromHome();
    PlayLevel("Tea corner");
    ASSERT_TRUE(Fingers::Sees("Home/Play"));
    EXPECT_EQ(GameSaveData::Instance()->Get(Currency::Gems), gems + GameSettings::Instance().FirstLevelReward.Gems);
    EXPECT_EQ(GameSaveData::Instance()->LevelNumber, 2);
    EXPECT_FALSE(engine::DesktopPublisher::Current().HasShownRating) << "he hardly knows the game";

    Arrive("game/2 home");
    PlayFromHome();
    ASSERT_TRUE(Fingers::Sees("Level/Attic"));
    Arrive("game/3 second level");
    EXPECT_FALSE(Fingers::Find("Level/Complete")) << "there is something to do first";
    ItemCarrier::CarryTo(*Fingers::Find("Old toys/rag bear")->Get<Stuff>(), *engine::FindFirst<PackBox>());
    Fingers::Wait(1.5f);
    EXPECT_FALSE(Fingers::Find("rag bear")) << "it is in the box";

    // The phone ends the game, and the player comes back.
    engine::Engine::Pause(true);
    StartGame();
    ASSERT_TRUE(Fingers::Sees("Old toys/torn drum"));
    EXPECT_FALSE(Fingers::Find("rag bear")) << "it stays packed";
    PlayLevel("Attic");
    ASSERT_TRUE(SeesCity());
    EXPECT_TRUE(engine::DesktopPublisher::Current().HasShownRating);
    Arrive("game/4 city");

    // The next level has to be downloaded, and the way to it leads through a tunnel.
    ServeHalf();
    PlayFromCity();
    // Gives an empty string while the object isn't there, so that polling can begin before the
    // loading splash has come up.
    const auto textOf = [](const char* object) {
        const engine::SceneObject* found = Fingers::Find(object);
        return found ? found->Get<engine::Text>()->Value() : std::string();
    };
    // Half the body has come when the server stops, hence 50%. The flag is still true here, so the
    // answer stays held while the picture is taken.
    ASSERT_TRUE(IsSoon([&] { return textOf("LoadingSplash/Bar/Value") == "50%"; }));
    Fingers::Wait(0.3f);
    Fingers::Picture("game/5 download");
    // The network goes first, so that the device already reports no connection when the held
    // answer breaks.
    engine::DesktopDevice::Current().Network = engine::Reachability::None;
    BreakConnection();
    ASSERT_TRUE(IsSoon([&] { return textOf("LoadingSplash/Error/Words") == "Internet connection required."; }));
    Fingers::Wait(5);
    Fingers::Picture("game/6 no connection");
    EXPECT_EQ(server.RequestCount(), 1) << "nothing is tried meanwhile";

    // Left in place, the handler would cut the repeated download in half too.
    server.Spoil = {};
    engine::DesktopDevice::Current().Network = engine::Reachability::LocalNetwork;
    ASSERT_TRUE(IsSoon([&] { return Fingers::Find("Level/Kitchen") != nullptr; }));
    // The broken request and the one that replaced it.
    EXPECT_EQ(server.RequestCount(), 2);
    PlayLevel("Kitchen");
    EXPECT_THAT(logged, IsEmpty());
    EXPECT_THAT(told, testing::Contains(testing::HasSubstr("GameManager Init Completed.")));
}

}  // namespace
}  // namespace game
