/*
 * Builds small scenes from JSON and checks what number texts, a progress bar, a duplicated list
 * and the HUD show. A test finds its components in the described object, changes a value, advances
 * the engine by hand and reads the text or the number of objects back. The fixtures set the
 * culture and the settings assets before a test describes anything. The HUD tests go through the
 * static HudManager instance, so a HUD has to be described before they ask for it.
 */
#include "engine/assets/MemoryContent.h"
#include "engine/core/Errors.h"
#include "engine/data/Types.h"
#include "engine/materials/Material.h"
#include "engine/text/Culture.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "support/Described.h"
#include "support/ProgramTest.h"
#include "ui/controls/DuplicatesList.h"
#include "ui/controls/values/CurrencyControl.h"
#include "ui/controls/values/ProgressBar.h"
#include "ui/controls/values/UINumberValue.h"
#include "ui/screens/HudManager.h"

namespace ui {
namespace {

namespace Engine = engine::Engine;
using engine::Find;
using engine::MakeDescribed;
using testing::Contains;
using testing::ElementsAre;

class NumbersOnScreenTest : public ProgramTest {
protected:
    // Expected texts such as 1.5K and 1.2M hold a decimal point, so the culture is fixed before
    // any control formats a number.
    NumbersOnScreenTest() { engine::Culture::SetCurrent(*engine::Culture::Find("en-US")); }
};

TEST_F(NumbersOnScreenTest, ANumberCountsToItsTarget) {
    auto& counter = MakeDescribed(R"({"rect": {}, "Text": {"_value": "old"},
        "UIIntTextValue": {"_text": ".", "_prefix": "x", "_postfix": "!", "_formatterType": "AANotation"}})");
    auto& text = Find<engine::Text>(counter);
    auto& number = Find<UIIntTextValue>(counter);
    EXPECT_EQ(text.Value(), "old") << "until it has a value";
    number.SetValue(1550);
    // 1550 is 1.55 thousand and appears as 1.5K, with the prefix and postfix set around the
    // formatted number.
    EXPECT_EQ(text.Value(), "x1.5K!");

    // Without a formatter the text holds plain digits, which lets the value read below be compared
    // through std::to_string.
    number.SetFormatter(NumberFormatterType::None);
    number.AnimateTo(2000, 1);
    Engine::Step(0.5f);
    // The value is read from the control and only its bounds are checked, so the test doesn't
    // depend on the curve of the animation.
    const int halfway = number.Value();
    EXPECT_GT(halfway, 1550);
    EXPECT_EQ(text.Value(), "x" + std::to_string(halfway) + "!");
    // The first count still has half a second to run. The new one must start from the number
    // shown, so a hundredth of a second later it lies just below halfway, neither near 2000 nor at
    // 0 already.
    number.AnimateTo(0, 0.5f);
    Engine::Step(0.01f);
    EXPECT_LT(number.Value(), halfway);
    EXPECT_GT(number.Value(), 0) << "it goes on from what is shown";
    Engine::Step(0.5f);
    EXPECT_EQ(text.Value(), "x0!");

    number.AnimateTo(1000, 1);
    Engine::Step(0.1f);
    // Only a tenth of the count to 1000 has passed. If it were still running, the full second
    // stepped next would end it at 1000 and not at 900.
    number.SetValue(900);
    Engine::Step(1);
    EXPECT_EQ(text.Value(), "x900!") << "setting the number ends the count-up";
}

TEST_F(NumbersOnScreenTest, AProgressBarStaysInItsRange) {
    auto& object = MakeDescribed(R"({"rect": {}, "Text": {}, "ProgressBar": {"_text": "."}})");
    auto& bar = Find<ProgressBar>(object);
    // Values outside 0 to 1 are held at the ends, and the percentage is cut, not rounded: 0.999
    // gives 99%, so a bar that isn't full doesn't claim to be.
    for (auto [value, shown] : {std::pair{1.7f, "100%"}, {-0.2f, "0%"}, {0.999f, "99%"}, {0.5f, "50%"}}) {
        bar.SetValue(value);
        EXPECT_EQ(Find<engine::Text>(object).Value(), shown);
    }
    EXPECT_EQ(bar.Alpha(), 1) << "without a group";
}

// An empty component that gives the list something to copy and the test something to count.
struct Price : engine::Component {};
REGISTER_TYPE(Price)
struct Prices : DuplicatesList<Price> {};
REGISTER_TYPE(Prices)

TEST_F(NumbersOnScreenTest, AListMakesAndRemovesOnlyTheDifference) {
    auto& object = MakeDescribed(R"({"Prices": {"_items": ["Price"]}, "children": [{"name": "Price", "Price": {}}]})");
    auto& prices = Find<Prices>(object);
    auto shown = [&] {
        // The count is taken after a frame, not straight after Init, so that removed items have
        // had a step in which to go.
        Engine::Step(0.1f);
        return object.InChildren<Price>().size();
    };
    std::vector<int> order;
    auto note = [&](Price&, int index) { order.push_back(index); };
    prices.Init(4, note, true);
    // The three copies are reported first and item 0, the described child, last. What the callback
    // does to item 0 therefore can't end up in the copies.
    EXPECT_THAT(order, ElementsAre(1, 2, 3, 0));
    EXPECT_EQ(shown(), 4u);
    // The address is kept to prove that shrinking to two leaves the existing item in place instead
    // of building it anew.
    const Price* second = &prices[1];
    prices.Init(2);
    EXPECT_EQ(shown(), 2u);
    EXPECT_EQ(&prices[1], second);
    prices.Init(0);
    EXPECT_EQ(shown(), 0u);
    prices.Init(3);
    EXPECT_EQ(shown(), 3u) << "none has left something to copy";
}

class HudTest : public NumbersOnScreenTest {
protected:
    // Counters names these two settings as currency definitions, so they must exist before a HUD
    // is described.
    HudTest() { engine::MemoryContent::Add({{"settings/Gems.json", "{}"}, {"settings/Stars.json", "{}"}}); }

    // Describes a HUD with two currency definitions and the given number of counters, so only a
    // count of 2 matches.
    static std::string Counters(int count) {
        std::string controls, counters;
        for (int i = 0; i < count; ++i) {
            std::string name = "Counter" + std::to_string(i);
            controls += (i ? ", \"" : "\"") + name + "\"";
            // Each counter begins with a comma because the shadow always precedes it in the list
            // of children.
            counters += R"(, {"name": ")" + name + R"(", "rect": {}, "Image": {}, "UIIntTextValue": {"_text": "Value"},
                "CurrencyControl": {"_icon": ".", "_value": ".", "_root": "."},
                "children": [{"name": "Value", "rect": {}, "Text": {"_value": "?"}}]})";
        }
        return R"({"rect": {}, "HudManager": {"_shadow": "Shadow", "_currencyDefinitions": ["Gems", "Stars"],
            "_currencyControls": [)" +
               controls + R"(]}, "children": [
            {"name": "Shadow", "rect": {}, "Image": {"enabled": false}, "UIShadow": {"_shadow": "."}})" +
               counters + "]}";
    }
};

TEST_F(HudTest, HasACounterForEachCurrency) {
    // One counter for two definitions is reported in the log, and the counter's text stays at the
    // designed "?".
    auto& first = MakeDescribed(Counters(1));
    EXPECT_THAT(logged,
                Contains(testing::StartsWith("HUD Manager: Wrong currencies setup. Each definition should be paired")));
    EXPECT_EQ(Find<engine::Text>(first, "Counter0/Value").Value(), "?");
    DestroyNow(&first);

    auto& hud = MakeDescribed(Counters(2));
    auto& stars = HudManager::Instance()->GetCurrencyControl(1);
    EXPECT_EQ(HudManager::Instance()->GetCurrencyDefinition(1).Name(), "Stars");
    EXPECT_THROW(HudManager::Instance()->GetCurrencyControl(2), engine::OutOfRange);
    EXPECT_THROW(HudManager::Instance()->GetCurrencyDefinition(-1), engine::OutOfRange);
    auto& text = Find<engine::Text>(hud, "Counter1/Value");
    EXPECT_EQ(text.Value(), "0");
    stars.SetValueTo(7, 0);
    EXPECT_EQ(text.Value(), "7");
    // With a duration the text keeps 7 until the engine steps, while a duration of 0 shows the
    // number within the call.
    stars.SetValueTo(9, 0.5f);
    EXPECT_EQ(text.Value(), "7");
    Engine::Step(0.5f);
    EXPECT_EQ(text.Value(), "9");
    for (const auto& [amount, shown] : {std::pair{999'999, "999999"}, {1'250'000, "1.2M"}}) {
        stars.SetValueTo(amount, 0);
        EXPECT_EQ(text.Value(), shown);
    }
}

TEST_F(HudTest, TheShadowCoversAChangeOfScreens) {
    auto& hud = MakeDescribed(Counters(2));
    auto& image = Find<engine::Image>(hud, "Shadow");
    std::vector<std::string> steps;
    // The second argument is a wait before the shadow appears: after 0.1 of its 0.2 seconds the
    // image is still disabled.
    HudManager::Instance()->ShowTransitShadow([&] { steps.emplace_back("dark"); }, 0.2f);
    Engine::Step(0.1f);
    EXPECT_FALSE(image.IsEnabled());
    // After 0.8 seconds in all the fade is complete, but the callback only comes with the step to
    // 0.9.
    Engine::Steps(7, 0.1f);
    EXPECT_TRUE(image.IsEnabled());
    EXPECT_FLOAT_EQ(image.Material()->GetFloat("_Fade"), 1);
    EXPECT_TRUE(steps.empty()) << "it is dark, but not for long enough";
    Engine::Step(0.1f);
    EXPECT_THAT(steps, ElementsAre("dark"));

    HudManager::Instance()->HideTransitShadow([&] { steps.emplace_back("light"); });
    Engine::Steps(5, 0.1f);
    EXPECT_TRUE(image.IsEnabled());
    // Showing again while the shadow is still lifting must neither lose the pending "light"
    // callback nor let the end of the old fade disable the image.
    HudManager::Instance()->ShowTransitShadow();
    Engine::Step(0.05f);
    EXPECT_THAT(steps, ElementsAre("dark", "light"));
    EXPECT_TRUE(image.IsEnabled()) << "the next screen wants it already";

    HudManager::Instance()->HideTransitShadow();
    Engine::Steps(10, 0.1f);
    // Hiding after 0.1 of the 0.3 seconds still lets the "dark" callback run, so whoever waits for
    // it can go on.
    HudManager::Instance()->ShowTransitShadow([&] { steps.emplace_back("dark"); }, 0.3f);
    Engine::Step(0.1f);
    HudManager::Instance()->HideTransitShadow();
    Engine::Steps(20, 0.1f);
    EXPECT_THAT(steps, ElementsAre("dark", "light", "dark"));
    EXPECT_FALSE(image.IsEnabled()) << "it was hidden before the delay had passed";
}

}  // namespace
}  // namespace ui
