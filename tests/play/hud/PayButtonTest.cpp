/*
 * Tests the button that takes a ticket, a video or a subscription as payment, and the pool that
 * hands out pins. The button is a copy placed in the game's HUD, and each completed use is noted
 * in a list as paid or not. Save and clock are set before Reopen, because the button picks its way
 * of payment as it appears.
 */
#include "engine/assets/Resources.h"
#include "engine/services/desktop/DesktopAdverts.h"
#include "engine/services/desktop/PhoneLog.h"
#include "engine/time/Clock.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/controls/ComplexButton.h"
#include "game/hud/pins/PinManager.h"
#include "play/PlayTest.h"

namespace game {
namespace {

using engine::Fingers;
using testing::ElementsAre;

class PayButtonTest : public PlayTest {
protected:
    PayButtonTest() {
        // Set before the restart, so that the new engine starts with it.
        display = engine::Display::Headless;
        Restart();
        StartGame();
        button = engine::Clone(*engine::Resources::Load<engine::SceneObject>("ui/ComplexButton"),
                               &GameHudManager::Instance()->Owner())
                     .Get<ComplexButton>();
        button->UseCompleted.Add([this](ComplexButton&, ButtonContainerBase&, bool isPaid) { paid.push_back(isPaid); });
    }
    // The names are set while the button is off, so that it comes back with them and looks at the
    // tickets anew.
    void Reopen() {
        button->Owner().SetActive(false);
        button->Initialize("test_video", "test_ticket");
        button->Owner().SetActive(true);
    }
    // Counts log lines that name both an offer and this video, to show when the video was put
    // forward and how often.
    static auto Offers() {
        return std::ranges::count_if(engine::PhoneLog::Lines(), [](const std::string& line) {
            return line.find("Offer") != std::string::npos && line.find("test_video") != std::string::npos;
        });
    }

    ComplexButton* button = nullptr;
    std::vector<bool> paid;
};

TEST_F(PayButtonTest, TheLastTicketGivesWayToTheVideo) {
    Save().Set(Currency::Tickets, 1, "test");
    Reopen();
    EXPECT_EQ(Offers(), 0);
    Tap("ComplexButton/Ticket");
    EXPECT_EQ(Save().Get(Currency::Tickets), 0);
    // Spending the ticket is enough to bring up the video, without another Reopen.
    EXPECT_EQ(Offers(), 1);
    for (const bool isWatched : {false, true}) {
        engine::DesktopAdverts::Current().AreWatched = isWatched;
        Tap("ComplexButton/Video");
        Fingers::Wait(2);
    }
    // In order: the ticket, the video closed early, the video watched to its end.
    EXPECT_THAT(paid, ElementsAre(true, false, true));
}

TEST_F(PayButtonTest, ASubscriberPaysNothingUntilTheSubscriptionEnds) {
    Save().Set(Currency::Tickets, 2, "test");
    // A fixed time puts the end of the subscription exactly ten seconds ahead. The first checks
    // fall within it, and the last two need it to have run out.
    engine::Clock::Set(engine::DateTime::FromUnixSeconds(2'000'000'000));
    Save().SubscriptionTimestamp = 2'000'000'010;
    IapServiceHelper::FetchSubsciptions();
    Fingers::Wait(2);
    Reopen();
    Tap("ComplexButton/Vip");
    EXPECT_THAT(paid, ElementsAre(true));
    EXPECT_EQ(Save().Get(Currency::Tickets), 2);
    EXPECT_FALSE(Fingers::Find("Widgets/Tickets")) << "subscribers need no ticket counter";
    EXPECT_TRUE(Fingers::Sees("ComplexButton/Ticket"));
    EXPECT_TRUE(Fingers::Sees("Widgets/Tickets"));
    // The clock is shared by the whole process, so the set time must not stay for later tests.
    engine::Clock::Reset();
}

TEST_F(PayButtonTest, APinHandedOutAgainHasForgottenItsFormerHolder) {
    PinManager& pins = GameManager::Instance()->PinManager();
    Pin& first = pins.GetUnusedPin();
    EXPECT_NE(&pins.GetUnusedPin(), &first);
    int clicks = 0;
    first.Clicked.Add([&](Pin&) { ++clicks; });
    first.ShowPin(Pin::PinType::Brush);
    first.OnClick({});
    first.HidePinWithAnimation();
    first.OnClick({});
    EXPECT_EQ(clicks, 1) << "a pin that is leaving takes no second tap";

    pins.FreePin(first);
    // The checks below mean something only if the same pin comes back, so anything else ends the
    // test here.
    ASSERT_EQ(&pins.GetUnusedPin(), &first);
    first.ShowPin(Pin::PinType::Trash);
    // Gives the hide animation begun before the pin was freed time to end, had it been left
    // running.
    Fingers::Wait(1);
    first.OnClick({});
    EXPECT_EQ(clicks, 1);
    EXPECT_TRUE(Fingers::Find("Body/Trash") && !Fingers::Find("Body/Brush")) << "the old hide doesn't take it away";
}

}  // namespace
}  // namespace game
