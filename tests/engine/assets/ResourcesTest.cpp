/*
 * Checks how long loaded resources live and where settings get their values. The files come from
 * MemoryContent, an Asset keeps its resource alive and a Ref only watches it, so the tests drop
 * their Assets, call DropUnused and look at what the Refs still see. Settings are compared with
 * and without a file behind them.
 */
#include "engine/assets/Resources.h"

#include "MemoryContent.h"
#include "engine/Engine.h"
#include "engine/data/Types.h"
#include "engine/scene/Component.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

struct BalanceBase : AssetObject {
    int StartMoney = 5;
    SETTINGS(BalanceBase, StartMoney)
};
struct Balance : BalanceBase {
    std::vector<int> Prices{1, 2};
    Asset<Balance> Easier;
    Asset<TextFile> Story;
    SETTINGS(Balance, Prices, Easier, Story)
};
REGISTER_TYPE(Balance)

struct Badge : Component {
    Asset<TextFile> Label;
    FIELDS(Badge, Label)
};
REGISTER_TYPE(Badge)

class ResourcesTest : public testing::Test {
protected:
    void SetUp() override { Engine::Start({}); }
    void TearDown() override { Engine::Stop(); }
};

TEST_F(ResourcesTest, LiveAsLongAsTheyAreUsed) {
    MemoryContent::Add({{"texts/story.txt", "Once"}, {"templates/Badge.json", R"({"Badge": {"Label": "story"}})"}});
    Asset<TextFile> story = Resources::Load<TextFile>("story");
    EXPECT_EQ(story->Text(), "Once");
    EXPECT_EQ(story->Name(), "story");
    EXPECT_EQ(Resources::Load<TextFile>("story.txt")->Text(), "Once");
    EXPECT_FALSE(Resources::Load<TextFile>("other"));
    EXPECT_FALSE(Resources::Load<TextFile>("../texts/story"));

    Asset<Badge> badge = Resources::Load<Badge>("Badge");
    Ref<SceneObject> badgeObject = &badge->Owner();
    Ref<TextFile> weak = story.Get();
    story = nullptr;
    Resources::DropUnused();
    EXPECT_EQ(Resources::Load<TextFile>("story"), weak.Get()) << "the template still uses it";
    EXPECT_EQ(badge->Label, weak.Get());

    badge = nullptr;
    Resources::DropUnused();
    EXPECT_FALSE(badgeObject);
    // The template that held the text went in the pass above, so the text gets a frame and another
    // pass before it has to be gone.
    Engine::Step(0);
    Resources::DropUnused();
    EXPECT_FALSE(weak);
    EXPECT_TRUE(Resources::Load<TextFile>("story")) << "it can be loaded again";
}

TEST_F(ResourcesTest, AReleasedOneIsGoneForAll) {
    MemoryContent::Add({{"texts/story.txt", "Once"}});
    Asset<TextFile> story = Resources::Load<TextFile>("story");
    Resources::Release(story.Get());
    // Release empties even an Asset that still holds the resource.
    EXPECT_FALSE(story);
    EXPECT_TRUE(Resources::Load<TextFile>("story"));
}

TEST_F(ResourcesTest, SettingsComeFromTheirFileOrTheCode) {
    EXPECT_FALSE(TrySettings<Balance>());
    // The keys differ from the member names: "_startMoney" fills StartMoney. The second file has
    // to name its type, as its own name doesn't tell it.
    MemoryContent::Add(
        {{"settings/Balance.json", R"({"_startMoney": 7, "_prices": [3], "_easier": "easy", "_story": "story"})"},
         {"settings/easy.json", R"({"type": "Balance", "_startMoney": 100})"},
         {"texts/story.txt", "Once"}});
    Balance& balance = Settings<Balance>();
    EXPECT_EQ(balance.StartMoney, 7);
    // The list from the file replaces the default {1, 2} and isn't added to it.
    EXPECT_EQ(balance.Prices, (std::vector{3}));
    EXPECT_EQ(balance.Easier->StartMoney, 100);
    EXPECT_EQ(balance.Story->Text(), "Once");
    Resources::DropUnused();
    EXPECT_EQ(&Settings<BalanceBase>(), &balance) << "asked for by its base, and kept";

    Balance& copy = Clone(balance);
    copy.StartMoney = 1;
    // The copy has its own numbers but shares the assets that it refers to.
    EXPECT_EQ(copy.Easier, balance.Easier);
    EXPECT_EQ(balance.StartMoney, 7);

    Engine::Start({});
    // The restart has dropped the files, so the defaults of the code hold. Only Balance is
    // registered, and asking for its base first must still give the one object that Balance gives.
    EXPECT_EQ(Settings<BalanceBase>().StartMoney, 5);
    EXPECT_EQ(&Settings<Balance>(), &Settings<BalanceBase>());
}

}  // namespace
}  // namespace engine
