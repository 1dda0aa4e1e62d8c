#include "engine/animation/Animator.h"
#include "engine/assets/SceneFile.h"
#include "engine/core/Errors.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "framework/extensions/AnimatorBehaviours.h"
#include "framework/extensions/Chance.h"
#include "framework/extensions/Grid.h"
#include "framework/extensions/HashedString.h"
#include "framework/extensions/Nearby.h"
#include "framework/extensions/Surfaces.h"
#include "support/ProgramTest.h"

#include <array>
#include <set>

namespace framework {
namespace {

using engine::Vector3;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

TEST(Grid, SizesAreWholeCellsAndAtLeastOne) {
    for (auto [size, rounded, up] : {std::array{0.1f, 0.5f, 0.5f}, {1.25f, 1, 1.5f}, {1.75f, 2, 2}, {1.01f, 1, 1.5f}}) {
        EXPECT_EQ(RoundSizeForGrid({size, size, size}, 0.5f, true, false, true), (Vector3{rounded, size, rounded}));
        EXPECT_EQ(CeilSizeForGrid({size, size, size}, 0.5f), (Vector3{up, up, up}));
    }
}

TEST(HashedString, EmptyNamesAreNeverEqual) {
    EXPECT_TRUE(HashedString("mug") == HashedString("mug"));
    EXPECT_FALSE(HashedString("mug") == HashedString("jug"));
    EXPECT_FALSE(HashedString() == HashedString());
}

TEST(Surfaces, TheNearestPointOfALineIsNeverBeyondItsEnds) {
    Vector3 a{0, 0, 0}, b{2, 0, 0};
    for (auto [point, nearest] :
         {std::pair{Vector3{1, 5, 0}, Vector3{1, 0, 0}}, {Vector3{9, 1, 0}, b}, {Vector3{-1, 0, 3}, a}})
        EXPECT_EQ(ClosestPointOnLineSegment(a, b, point), nearest);
    EXPECT_EQ(ClosestPointOnLineSegment(b, b, a), b);
}

TEST(Surfaces, CornersOnOnePointShareTheirNormal) {
    Vector3 corner{1, 1, 1};
    auto normals = SmoothNormals({corner, corner, {0, 1, 0}}, {Vector3::Up, Vector3::Right, Vector3::Up});
    EXPECT_EQ(normals[0], (Vector3{1, 1, 0}.Normalized()));
    EXPECT_EQ(normals[1], normals[0]);
    EXPECT_EQ(normals[2], Vector3::Up);
}

TEST(Chance, Draws) {
    engine::Random::Seed(7);
    int hits = 0;
    for (int i = 0; i < 1000; ++i) {
        EXPECT_TRUE(Probability(99));
        EXPECT_FALSE(Probability(0));
        hits += Probability(50);
    }
    EXPECT_NEAR(hits, 505, 60);

    std::vector<int> cards = {1, 2, 3, 4, 5}, none;
    Shuffle(cards);
    Shuffle(none);
    EXPECT_THAT(cards, UnorderedElementsAre(1, 2, 3, 4, 5));
    EXPECT_THAT(cards, testing::Contains(GetRandom(cards)));
}

class SceneHelpersTest : public ProgramTest {
protected:
    static void Load(const char* scene) {
        engine::Scenes::Add("Test", engine::MakeObjects(engine::ReadJson(scene), "test"));
        engine::Engine::Step(0.1f);
    }
    static engine::Transform& Place(const char* name) {
        for (engine::SceneObject* root : engine::Scenes::Find("Test")->Roots())
            if (root->Name() == name) return root->GetTransform();
        throw engine::KeyNotFound(name);
    }
};

TEST_F(SceneHelpersTest, FindWhatIsNear) {
    Load(R"([{"name": "Shelf", "Animator": {}, "children": [{"name": "Board", "at": [3, 0, 0], "BoxCollider": {}}]},
             {"name": "Box", "at": [-1, 0, 0], "Animator": {}, "BoxCollider": {}},
             {"name": "Ball", "at": [0.7, 0, 0], "SphereCollider": {}}])");
    auto nearest = GetClosest<engine::Animator>({1, 0, 0}, 5);
    EXPECT_EQ(nearest.Found->Name(), "Box");
    EXPECT_EQ(nearest.Point, (Vector3{-0.5f, 0, 0}));
    EXPECT_EQ((GetClosest<engine::Animator>({1.5f, 0, 0}, 5, true).Found->Name()), "Shelf");
    EXPECT_EQ((GetClosest<engine::Animator>({1.5f, 0, 0}, 5, true, &Place("Shelf")).Found->Name()), "Box");
    EXPECT_FALSE(GetClosest<engine::Animator>({1, 0, 0}, 1));
    EXPECT_EQ(GetAllInBounds<engine::Collider>({{0, 0, 0}, {10, 1, 1}}).size(), 3u);
    EXPECT_EQ(GetAllInBounds<engine::Collider>({{0, 0, 0}, {10, 1, 1}}, &Place("Shelf")).size(), 2u);
}

TEST_F(SceneHelpersTest, AnAlignerMakesARow) {
    Load(R"([{"name": "Post", "active": true},
             {"name": "Fence", "Aligner": {"ItemTemplate": "Post", "Multiplications": 3, "Margin": 2}}])");
    std::vector<float> places;
    for (engine::Transform* post : Place("Fence").Children()) places.push_back(post->LocalPosition().x);
    EXPECT_THAT(places, ElementsAre(-2, 0, 2));
}

TEST_F(SceneHelpersTest, ARandomizerTakesTheFirstConditionThatHolds) {
    AnimatorRandomizer randomizer;
    engine::MergeRecord(randomizer, engine::ReadJson(R"({"_conditions": [
        {"_conditionParameter": "IsTired", "_selectorParameter": "Yawn", "_totalVariants": 1},
        {"_selectorParameter": "Wave", "_totalVariants": 3}]})"));
    auto& animator = engine::SceneObject::New("Cat").Add<engine::Animator>();
    animator.SetInt("Yawn", 9);
    std::set<int> waves;
    for (int i = 0; i < 100; ++i) {
        randomizer.OnEnter(animator, 1);
        waves.insert(animator.GetInt("Wave"));
    }
    EXPECT_THAT(waves, ElementsAre(0, 1, 2));
    EXPECT_EQ(animator.GetInt("Yawn"), 9);
    animator.SetBool("IsTired", true);
    randomizer.OnEnter(animator, 1);
    EXPECT_EQ(animator.GetInt("Yawn"), 0);
}

}  // namespace
}  // namespace framework
