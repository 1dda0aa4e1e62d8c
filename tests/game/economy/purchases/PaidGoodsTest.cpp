/*
 * Takes an order of each sale through cancelling, deferral, restores and sudden ends of the game,
 * and checks that paid goods arrive exactly once and unpaid ones not at all. A test presses the
 * button, steers the store or copies the game's folder, and then compares what the player owns
 * before and after another start. The clock value and the folders outlive a launch and carry the
 * state from one run to the next. A kill is imitated by putting an earlier copy of the game's
 * folder back.
 */
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/services/Publisher.h"
#include "game/economy/EconomyTest.h"
#include "game/economy/store/StoreScreen.h"
#include "game/economy/store/vip/VipStoreScreen.h"
#include "ui/services/UserInputService.h"

#include <filesystem>
#include <ostream>

namespace game {
namespace {

namespace fs = std::filesystem;

struct Goods {
    int Gems = 0;
    int Tickets = 0;
    bool IsPremium = false;
    int VipDays = 0;

    bool operator==(const Goods&) const = default;
    friend std::ostream& operator<<(std::ostream& out, const Goods& goods) {
        return out << goods.Gems << " gems, " << goods.Tickets << " tickets, premium " << goods.IsPremium << ", "
                   << goods.VipDays << " VIP days";
    }
};

struct Sale {
    const char* Id;
    const char* Button;
    Goods Gives;
};

void PrintTo(const Sale& sale, std::ostream* stream) { *stream << sale.Id; }

const Sale sales[] = {{"gems2", "gems2/Buy", {.Gems = 3000}},
                      {"tickets1", "tickets1/Buy", {.Tickets = 10}},
                      {"noads", "NoAdsPack/Buy", {.Tickets = 30, .IsPremium = true}},
                      {"vipweek", "Week/Buy", {.Tickets = 5, .VipDays = 7}}};

/// Each test is one course of an order, and runs for each kind of product.
class PaidGoodsTest : public EconomyTest, public testing::WithParamInterface<Sale> {
protected:
    PaidGoodsTest() { Relaunch(); }

    void Relaunch() {
        // The member is read at each launch, so a changed day takes effect at the next start.
        Launch([this] { engine::Clock::Set(now); });
    }
    /// Opens the shop and presses the product's button. The store answers in the following frames.
    static void Order() {
        if (GetParam().Gives.VipDays > 0)
            VipStoreScreen::ShowOnce();
        else
            StoreScreen::ShowOnce();
        Wait(1);
        Press(GetParam().Button);
    }
    Goods Owned() const {
        // Days are counted from the order, not from the present, so a week granted again one day
        // later would show as 8 instead of 7. An expiry before the order gives a negative count,
        // which becomes 0 below.
        const int days = (IapServiceHelper::SubscriptionExpirationTime() - ordered).Days();
        return {Save().Get(Currency::Gems), Save().Get(Currency::Tickets), engine::Publisher::Current().IsPremium(),
                std::max(days, 0)};
    }
    /// The player has exactly these goods, now and after the next start, and the store holds nothing open.
    void ExpectForGood(const Goods& goods) {
        Wait(1);
        EXPECT_EQ(Owned(), goods);
        EXPECT_TRUE(ui::UserInputService::Instance()->IsEnabled());
        now = now.AddDays(1);  // a subscription that is granted again would end later
        Relaunch();
        EXPECT_EQ(Owned(), goods) << "after a restart";
        if (engine::Files::Exists("store.json"))
            EXPECT_THAT(engine::Files::ReadText("store.json"), testing::ContainsRegex("Unfinished\": ?\\{\\}"));
    }

    /// Remembers what is on disk at this moment.
    void Snapshot() const {
        // Files already copied are kept, so with several snapshots the first state of each file
        // wins.
        fs::copy(folder, snapshot.Path, fs::copy_options::recursive | fs::copy_options::skip_existing);
    }
    /// Starts again as if the game had been killed at the snapshot.
    void Kill() {
        // The engine stops first, so whatever it still writes to the folder is removed with it and
        // does not reach the next run.
        engine::Engine::Stop();
        fs::remove_all(folder);
        fs::copy(snapshot.Path, folder, fs::copy_options::recursive);
        Relaunch();
    }

    const engine::DateTime ordered = engine::DateTime::FromUnixSeconds(1'900'000'000);
    engine::DateTime now = ordered;
    const engine::TempFolder snapshot;
};

TEST_P(PaidGoodsTest, Bought) {
    Order();
    ExpectForGood(GetParam().Gives);
}

TEST_P(PaidGoodsTest, Cancelled) {
    Store().Failure = engine::PurchaseFailure::UserCancelled;
    Order();
    ExpectForGood({});
}

TEST_P(PaidGoodsTest, DeferredAndPaidInTheSameRun) {
    Store().AreDeferred = true;
    Order();
    Wait(1);
    EXPECT_EQ(Owned(), Goods{});
    Store().ReportUnfinished();
    ExpectForGood(GetParam().Gives);
}

TEST_P(PaidGoodsTest, DeferredAndPaidWhileTheGameIsClosed) {
    Store().AreDeferred = true;
    Order();
    Wait(1);
    Relaunch();
    ExpectForGood(GetParam().Gives);
}

TEST_P(PaidGoodsTest, TappedAgainWhileTheStoreStillHoldsTheFirstOrder) {
    Store().AreDeferred = true;
    Order();
    Wait(1);
    // The second tap fails as a duplicate, and the goods of the first order must still come once.
    Store().Failure = engine::PurchaseFailure::DuplicateTransaction;
    Order();
    Wait(1);
    Store().ReportUnfinished();
    ExpectForGood(GetParam().Gives);
}

TEST_P(PaidGoodsTest, ReportedDuringARestore) {
    Store().AreDeferred = true;
    Order();
    Wait(1);
    IapServiceHelper::RestorePurchases();
    // Follows without a wait, so that the report arrives before the restore has been given time to
    // finish.
    Store().ReportUnfinished();
    ExpectForGood(GetParam().Gives);
}

TEST_P(PaidGoodsTest, ReportedDuringARestoreThatFails) {
    Store().AreDeferred = true;
    Order();
    Wait(1);
    Store().CanRestore = false;
    IapServiceHelper::RestorePurchases();
    Store().ReportUnfinished();
    ExpectForGood(GetParam().Gives);
}

TEST_P(PaidGoodsTest, BoughtAndRestoredTwice) {
    Order();
    for (int i = 0; i < 2; ++i) {
        Wait(1);
        IapServiceHelper::RestorePurchases();
    }
    ExpectForGood(GetParam().Gives);
}

TEST_P(PaidGoodsTest, TheShopIsGoneBeforeTheStoreAnswers) {
    Order();
    // The goods must be granted without the screen that sold them.
    for (ui::BaseUIScreen* screen : ui::UIScreenLayout::Screens()) engine::DestroyNow(&screen->Owner());
    ExpectForGood(GetParam().Gives);
}

TEST_P(PaidGoodsTest, KilledBeforePaying) {
    Order();
    // Taken right after the press, without waiting for the store's answer, so the copy holds no
    // payment.
    Snapshot();
    Kill();
    ExpectForGood({});
}

TEST_P(PaidGoodsTest, KilledAfterPayingBeforeTheGrant) {
    Store().AreDeferred = true;  // leaves the payment with the store, which reports it as paid at the next start
    Order();
    Wait(1);
    Snapshot();
    Kill();
    ExpectForGood(GetParam().Gives);
}

TEST_P(PaidGoodsTest, KilledAfterTheGrantBeforeTheStoreHearsOfIt) {
    // The copy is made when the service announces the purchase, with the goods granted and the
    // order still open at the store. The start after the kill has to close that order without
    // granting it again.
    IapService::Instance().PurchaseProductComplete.Add([this](const auto&) { Snapshot(); });
    Order();
    Wait(1);
    now = now.AddDays(1);
    Kill();
    ExpectForGood(GetParam().Gives);
}

TEST_P(PaidGoodsTest, KilledAfterTheStoreHeardOfIt) {
    Order();
    Wait(1);
    Snapshot();
    Kill();
    ExpectForGood(GetParam().Gives);
}

TEST_P(PaidGoodsTest, TheSaveCannotBeWrittenAndTheGameIsKilled) {
    // A directory with something in it stands where the save belongs, so the file cannot be
    // written there. It is taken away before the snapshot, which therefore has no save, and the
    // goods must come from the order that the store kept open.
    fs::remove(folder + "/gamesave.json");
    fs::create_directories(folder + "/gamesave.json/in the way");
    Order();
    Wait(1);
    fs::remove_all(folder + "/gamesave.json");
    Snapshot();
    Kill();
    ExpectForGood(GetParam().Gives);
}

// The ids become parts of test names, so they have to be unique and made of letters, digits or
// underscores.
INSTANTIATE_TEST_SUITE_P(, PaidGoodsTest, testing::ValuesIn(sales), [](const auto& test) { return test.param.Id; });

}  // namespace
}  // namespace game
