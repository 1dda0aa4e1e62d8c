/*
 * Checks how scenes and assets are loaded by key through Content, against a small content folder
 * that SetUp writes after the engine has started. Residents and completion callbacks append to one
 * shared list, which SetUp clears, so that a test can compare the order in which hooks and
 * callbacks came. Scene loads need frames, which the tests give them with Engine::Steps before
 * they look at the handles, whereas asset loads are read right away.
 */
#include "engine/assets/Content.h"

#include "engine/Engine.h"
#include "engine/assets/Resources.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Types.h"
#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "support/TempFolder.h"

#include <gmock/gmock.h>

namespace engine {

using testing::ElementsAre;

static std::vector<std::string> heard;

/// Tells what happens to the room it stands in.
class Resident : public Component {
    void OnEnable() override { heard.push_back("enable"); }
    void Start() override { heard.push_back("start"); }
    void OnDestroy() override { heard.push_back("destroy"); }
    FIELDS(Resident)
};
REGISTER_TYPE(Resident)

struct PriceList : AssetObject {
    int Price = 0;
    AssetRef Picture;
    FIELDS(PriceList, Price, Picture)
};
REGISTER_TYPE(PriceList)

class ContentTest : public testing::Test {
protected:
    void SetUp() override {
        heard.clear();
        Engine::Start({.ContentFolder = _folder.Path, .PersistentFolder = _folder.Path + "/device"});
        Files::WriteText(_folder.Path + "/scenes/Room.json", R"([{"name": "Room", "Resident": {}}])");
        Files::WriteText(_folder.Path + "/settings/Prices.json",
                         R"({"type": "PriceList", "Price": 7, "Picture": "shop/Gem#front"})");
        Engine::Step(0.1f);
    }
    void TearDown() override { Engine::Stop(); }

    TempFolder _folder;
};

TEST_F(ContentTest, ASceneIsFoundInAnySubfolderAndTwoOfOneNameAreAnError) {
    Files::WriteText(_folder.Path + "/scenes/levels/Attic.json", R"([{"name": "Attic"}])");
    Files::WriteText(_folder.Path + "/scenes/levels/Room.json", "[]");
    std::vector<std::string> errors;
    Log::Message.Add([&](std::string_view text, std::string_view, LogLevel) { errors.emplace_back(text); });
    // Two files now share the name "Room", so the second handle ends with an error. That differs
    // from a name that no file has, which makes LoadScene throw.
    Handle<Scene> attic = Content::LoadScene("Attic"), room = Content::LoadScene("Room");
    Engine::Steps(3);
    EXPECT_TRUE(attic.Result());
    EXPECT_TRUE(room.Error());
    EXPECT_THAT(errors, testing::Contains(testing::HasSubstr("scenes/Room.json and scenes/levels/Room.json")));
}

TEST_F(ContentTest, ASceneIsReportedBetweenItsFirstHooksAndEndsForAllWhoHoldIt) {
    Handle<Scene> room = Content::LoadScene("Room");
    std::int64_t asked = Time::Frame();
    room.OnCompleted([&] {
        heard.push_back("loaded");
        EXPECT_GT(Time::Frame(), asked);
        EXPECT_NE(room.Result()->OnRoots<Resident>(), nullptr);
    });
    Engine::Steps(3);
    EXPECT_THAT(heard, ElementsAre("enable", "loaded", "start"));

    Handle<Scene> second = Content::LoadScene("Room");
    // The scene is given back while it is still loading, and only this second copy may go: the
    // first handle has to stay valid.
    Handle<> end = Content::UnloadScene(second);  // waits for the load
    Engine::Steps(6);
    EXPECT_TRUE(end.IsDone());
    EXPECT_FALSE(second.IsValid());
    EXPECT_TRUE(room.IsValid());

    // Unloading past Content, straight through Scenes, must end the handle as well.
    Scenes::Unload(*room.Result());
    Engine::Steps(2);
    EXPECT_FALSE(room.IsValid());
    EXPECT_FALSE(room.Result());
    // The second copy adds "enable", "start" and "destroy", and the last "destroy" is the first
    // room's. "loaded" comes once, because only the first handle has a callback.
    EXPECT_THAT(heard, ElementsAre("enable", "loaded", "start", "enable", "start", "destroy", "destroy"));
    EXPECT_THROW(Content::LoadScene("Cellar"), InvalidKey);
}

TEST_F(ContentTest, AnAssetIsSharedUntilItIsReleased) {
    Handle<PriceList> prices = Content::LoadAsset<PriceList>("Prices"), same = Content::LoadAsset<PriceList>("Prices");
    ASSERT_TRUE(prices.Result());
    EXPECT_EQ(prices.Result()->Price, 7);
    EXPECT_EQ(prices.Result(), same.Result());
    // The stored text is split at the "#" into the key and the part.
    EXPECT_EQ(prices.Result()->Picture.Key(), "shop/Gem");
    EXPECT_EQ(prices.Result()->Picture.Part(), "front");

    // A Ref only watches. The list outlives the first release because the other handle still holds
    // it.
    Ref<PriceList> list = prices.Result();
    prices.Release();
    Resources::DropUnused();
    EXPECT_TRUE(list);
    same.Release();
    Resources::DropUnused();
    EXPECT_FALSE(list);

    AssetRef reference("Prices");
    EXPECT_FALSE(reference.Loaded());
    EXPECT_EQ(reference.Load<PriceList>().Result(), reference.Loaded());
    reference.Release();
    EXPECT_FALSE(reference.Loaded());
    // The wrong type gives an empty result and doesn't throw.
    EXPECT_FALSE(Content::LoadAsset<Scene>("Prices").Result());
}

TEST_F(ContentTest, SeveralKeysMeanAllOrTheFirstThatThereIs) {
    // "Cellar" doesn't exist, so the size is that of "Prices", which is already here and costs
    // nothing.
    EXPECT_EQ(Content::DownloadSize(ContentKey({"Cellar", "Prices"}, KeyMerge::FirstFound)), 0);
    EXPECT_EQ(Content::DownloadSize(std::vector<std::string>()), 0);
    EXPECT_EQ(Content::LoadAsset<PriceList>(ContentKey({"Cellar", "Prices"}, KeyMerge::FirstFound)).Result()->Price, 7);
}

}  // namespace engine
