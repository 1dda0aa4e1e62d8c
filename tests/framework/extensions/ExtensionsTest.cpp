/*
 * Tries small helpers, first those that need no scene, such as grid sizes, mapping, hashes, chance
 * and geometry, mostly with inputs beside their expected results. The others run on a scene
 * written as JSON: Load adds it as "Test" and runs one frame, and Place finds a root object in it
 * by name. Tests then move, switch or step these objects and look at where things are or what was
 * reported. Where chance plays a part, ranges, sets or a wide margin are compared rather than
 * single draws.
 */
#include "engine/animation/Animator.h"
#include "engine/assets/MemoryContent.h"
#include "engine/assets/Resources.h"
#include "engine/assets/SceneFile.h"
#include "engine/core/Errors.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/maths/Random.h"
#include "engine/models/Shapes.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "framework/extensions/AnimatorBehaviours.h"
#include "framework/extensions/Area.h"
#include "framework/extensions/Chance.h"
#include "framework/extensions/Grid.h"
#include "framework/extensions/HashedString.h"
#include "framework/extensions/Nearby.h"
#include "framework/extensions/SceneSearch.h"
#include "framework/extensions/StatusEventSender.h"
#include "framework/extensions/Surfaces.h"
#include "framework/extensions/Values.h"
#include "support/ProgramTest.h"

#include <array>
#include <set>

namespace framework {
namespace {

using engine::Vector3;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

TEST(Grid, SizesAreWholeCellsAndAtLeastOne) {
    // Cells are 0.5 wide. A size of 0.1 rounds to no cell and is raised to one. 1.25 is 2.5 cells,
    // and the half goes to the even 2, which gives 1 and not 1.5. 1.01 is just over two cells, so
    // rounding up makes it 1.5.
    for (auto [size, rounded, up] : {std::array{0.1f, 0.5f, 0.5f}, {1.25f, 1, 1.5f}, {1.75f, 2, 2}, {1.01f, 1, 1.5f}}) {
        // The three flags choose the axes to round. The one for y is false, so that size comes
        // back unchanged.
        EXPECT_EQ(RoundSizeForGrid({size, size, size}, 0.5f, true, false, true), (Vector3{rounded, size, rounded}));
        EXPECT_EQ(CeilSizeForGrid({size, size, size}, 0.5f), (Vector3{up, up, up}));
    }
}

TEST(Values, AreMappedAlsoBeyondTheEnds) {
    // The value 3 lies twice the source range beyond its start, so it maps to 20 and is not held
    // at 10. A target may run backwards, as from 1 to -1. An empty source range gives 0 here,
    // where a plain division would give NaN.
    for (auto [value, sourceFrom, sourceTo, destFrom, destTo, mapped] :
         {std::array<float, 6>{5, 0, 10, 0, 100, 50}, {15, 10, 20, 1, -1, 0}, {3, 1, 2, 0, 10, 20}, {0, 0, 0, 0, 9, 0}})
        EXPECT_EQ(Map(value, sourceFrom, sourceTo, destFrom, destTo), mapped);
    std::array<int, 3> squares;
    EXPECT_THAT(FillWith(squares, [](int i) { return i * i; }), ElementsAre(0, 1, 4));
}

TEST(HashedString, EmptyNamesAreNeverEqual) {
    EXPECT_TRUE(HashedString("mug") == HashedString("mug"));
    EXPECT_FALSE(HashedString("mug") == HashedString("jug"));
    // A name that was never set matches nothing, not even another unset one. Code that looks for
    // equal names therefore cannot pair two empty ones by accident.
    EXPECT_FALSE(HashedString() == HashedString());
}

TEST(Surfaces, TheNearestPointOfALineIsNeverBeyondItsEnds) {
    Vector3 a{0, 0, 0}, b{2, 0, 0};
    // The first point falls between the ends and keeps its x of 1. The second lies past b and the
    // third before a, so they get the ends themselves.
    for (auto [point, nearest] :
         {std::pair{Vector3{1, 5, 0}, Vector3{1, 0, 0}}, {Vector3{9, 1, 0}, b}, {Vector3{-1, 0, 3}, a}})
        EXPECT_EQ(ClosestPointOnLineSegment(a, b, point), nearest);
    // A line of no length has no direction to project on, so its one point is the answer.
    EXPECT_EQ(ClosestPointOnLineSegment(b, b, a), b);
}

TEST(Surfaces, CornersOnOnePointShareTheirNormal) {
    Vector3 corner{1, 1, 1};
    auto normals = SmoothNormals({corner, corner, {0, 1, 0}}, {Vector3::Up, Vector3::Right, Vector3::Up});
    // Up and Right add to (1, 1, 0), which is then brought to length 1. The third corner shares
    // its place with no other and keeps its normal.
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
    // A chance of 50 is expected 505 times in 1000, which is 50 in 99 and not 50 in 100. This
    // agrees with 99 being certain above. The margin of 60 leaves room for the luck of the draw.
    EXPECT_NEAR(hits, 505, 60);

    std::vector<int> cards = {1, 2, 3, 4, 5}, none;
    Shuffle(cards);
    // An empty list must pass through without a draw from it.
    Shuffle(none);
    EXPECT_THAT(cards, UnorderedElementsAre(1, 2, 3, 4, 5));
    for (int i = 0; i < 20; ++i) {
        int index;
        const int& card = GetRandom(cards, index);
        // Comparing addresses proves that the result is the element in the list, not a copy, and
        // that the index set by the call belongs to it.
        EXPECT_EQ(&card, &cards.at(static_cast<std::size_t>(index)));
    }
    EXPECT_THAT(cards, testing::Contains(RandomOrDefault(cards)));
    EXPECT_EQ(RandomOrDefault(none), 0);

    // The flag draws one number for all three axes. Without it each axis gets its own.
    const Vector3 even = RandomVector3(2, 3, true), odd = RandomVector3(2, 3);
    EXPECT_EQ(even, Vector3::One * even.x);
    EXPECT_FALSE(odd == Vector3::One * odd.x);
    for (int axis = 0; axis < 3; ++axis) EXPECT_TRUE(odd[axis] >= 2 && odd[axis] <= 3);
}

class SceneHelpersTest : public ProgramTest {
protected:
    // The frame run after adding gives the components their first step, so a test sees them at
    // work and not just loaded.
    static void Load(const char* scene) {
        engine::Scenes::Add("Test", engine::MakeObjects(engine::ReadJson(scene), "test"));
        engine::Engine::Step(0.1f);
    }
    // Looks at root objects only. A child such as "Board" is not found and leads to the exception.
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
    // Ball is nearer but has no Animator. Board has none of its own either, only its parent Shelf
    // has one, and that does not count without the flag. Box remains, with its face at x = -0.5.
    auto nearest = GetClosest<engine::Animator>({1, 0, 0}, 5);
    EXPECT_EQ(nearest.Found->Name(), "Box");
    EXPECT_EQ(nearest.Point, (Vector3{-0.5f, 0, 0}));
    // The flag lets a collider count for a component on its parent. From x = 1.5 the face of Board
    // at 2.5 is 1 away and that of Box is 2 away, so Shelf wins.
    EXPECT_EQ((GetClosest<engine::Animator>({1.5f, 0, 0}, 5, true).Found->Name()), "Shelf");
    // Leaving out Shelf leaves out its child Board too, and Box is next.
    EXPECT_EQ((GetClosest<engine::Animator>({1.5f, 0, 0}, 5, true, &Place("Shelf")).Found->Name()), "Box");
    // Box is 1.5 away from x = 1, beyond the radius of 1.
    EXPECT_FALSE(GetClosest<engine::Animator>({1, 0, 0}, 1));
    EXPECT_EQ((GetClosest<engine::Animator>(*Place("Box").Get<engine::Collider>(), 1).Point), (Vector3{-1, -0.5f, 0}));
    EXPECT_EQ(GetAllInBounds<engine::Collider>({{0, 0, 0}, {10, 1, 1}}).size(), 3u);
    EXPECT_EQ(GetAllInBounds<engine::Collider>({{0, 0, 0}, {10, 1, 1}}, &Place("Shelf")).size(), 2u);
}

TEST_F(SceneHelpersTest, FindWhatSleepsInAScene) {
    engine::Scenes::Add("Attic",
                        engine::MakeObjects(engine::ReadJson(R"([{"name": "Trunk", "SphereCollider": {}}])"), ""));
    Load(R"([{"name": "Bed"},
             {"name": "House", "active": false, "children": [{"name": "Cat", "BoxCollider": {}, "Animator": {}}]},
             {"name": "Lawn", "children": [{"name": "Dog", "BoxCollider": {}}, {"name": "Bird", "BoxCollider": {}}]}])");
    const engine::Scene& garden = *engine::Scenes::Find("Test");
    EXPECT_EQ(FindObjectInScene<engine::Collider>(garden)->Name(), "Dog");
    // Cat comes before Dog in the order of the tree, but its parent House is inactive. It is found
    // only when sleeping objects are asked for.
    EXPECT_EQ(FindObjectInScene<engine::Collider>(garden, true)->Name(), "Cat");
    EXPECT_EQ(FindObjectsInScene<engine::Collider>(garden).size(), 2u);
    EXPECT_EQ(FindObjectsInScene<engine::Collider>(garden, true).size(), 3u);
    // Attic was added before Test, so its Trunk comes first. The one Animator is under the
    // inactive House and stays unfound.
    EXPECT_EQ(FindObjectInOpenScenes<engine::Collider>()->Name(), "Trunk");
    EXPECT_FALSE(FindObjectInOpenScenes<engine::Animator>());

    LogError("It barks", FindObjectInScene<engine::Collider>(garden)->Owner());
    // The message gets the path of the object added, from the scene through the parents, so that
    // the reader can find it.
    EXPECT_THAT(logged, ElementsAre(testing::StartsWith("It barks: Test/Lawn/Dog")));
}

TEST_F(SceneHelpersTest, ABowlHoldsNothingInItsHollow) {
    // Half of the bowl's cross-section, as distance from the axis and height. Floor and wall are
    // 0.2 thick, which leaves a hollow of radius 0.8 that is open at the top.
    const engine::OutlinePoint outline[] = {{{0, 0}}, {{1, 0}}, {{1, 1}}, {{0.8f, 1}}, {{0.8f, 0.2f}}, {{0, 0.2f}}};
    engine::Form form = engine::Lathe(outline, 0.01f);
    engine::Mesh& bowl = engine::Mesh::New("Bowl");
    bowl.SetVertices(form.Vertices);
    bowl.SetTriangles(form.Indices);
    auto& table = engine::SceneObject::New("Table");
    auto& object = engine::SceneObject::New("Bowl", table);
    object.GetTransform().SetPosition({0, 6000, 0});
    auto& mesh = object.Add<engine::MeshCollider>();
    mesh.SetMesh(&bowl);
    auto& ball = object.Add<engine::SphereCollider>();

    // The points are local to the bowl. (0, 0.1, 0) is inside the floor, while (0, 0.4, 0) is in
    // the hollow: the ball of radius 0.5 holds it, the bowl does not. (-0.6, 0.1, 0.6) is about
    // 0.85 from the axis, still within the floor but outside the ball.
    const struct {
        Vector3 point;
        bool isInBowl, isInBall;
    } cases[] = {{{0, 0.1f, 0}, true, true},       {{0.9f, 0.5f, 0}, true, false},    {{0, 0.4f, 0}, false, true},
                 {{0, 0.7f, 0}, false, false},     {{0, -0.2f, 0}, false, true},      {{-3, 0.1f, 0}, false, false},
                 {{0.5f, 5, -0.5f}, false, false}, {{-0.6f, 0.1f, 0.6f}, true, false}};
    for (const auto& each : cases) {
        // The collider check takes world points, so each one is moved along with the bowl, which
        // stands 6000 up.
        const Vector3 point = object.GetTransform().PointToWorld(each.point);
        EXPECT_EQ(IsInCollider(mesh, point), each.isInBowl) << each.point.ToString();
        EXPECT_EQ(IsInCollider(ball, point), each.isInBall) << each.point.ToString();
    }

    // Both colliders are already there, yet the bounds are empty: only what is shown counts.
    EXPECT_EQ(GetAllChildrenBounds(table), engine::Bounds());
    engine::ShowMesh(object, bowl);
    engine::ShowMesh(engine::SceneObject::New("Second bowl", table), bowl);
    engine::Bounds both = bowl.Bounds();
    // The second bowl stands at the origin and the first has its rim at 6001. Both are equally
    // wide, so adding that one height gives the bounds of the two.
    both.Encapsulate(Vector3{0, 6001, 0});
    EXPECT_EQ(GetAllChildrenBounds(table), both);
}

TEST_F(SceneHelpersTest, AnAreaStaysWhereItWas) {
    Load(R"([{"name": "Meadow", "at": [10, 0, 0], "Area": {"Center": [0, 1, 0], "Size": [4, 2, 0]}}])");
    // The area took its place when the scene was loaded. Moved by 40, it must go on giving points
    // around x = 10, from 8 to 12, while the local ones stay around 0.
    Place("Meadow").SetPosition({50, 0, 0});
    for (int i = 0; i < 20; ++i) {
        EXPECT_TRUE((engine::Bounds{{0, 1, 0}, {4, 2, 0}}.Contains(Place("Meadow").Get<Area>()->GetLocalPosition())));
        EXPECT_TRUE((engine::Bounds{{10, 1, 0}, {4, 2, 0}}.Contains(Place("Meadow").Get<Area>()->GetGlobalPosition())));
    }
}

TEST_F(SceneHelpersTest, ASenderTellsWhenItsObjectComesAndGoes) {
    Load(R"([{"name": "Lamp", "StatusEventSender": {}, "SphereGizmo": {"Color": "#ff0000"}}])");
    engine::SceneObject& lamp = Place("Lamp").Owner();
    EXPECT_EQ(lamp.Components().size(), 2u) << "a mark for the scene's author is gone";
    std::vector<bool> told;
    lamp.Get<StatusEventSender>()->StatusChanged.Add([&](engine::SceneObject* object, bool isThere) {
        EXPECT_EQ(object, &lamp);
        told.push_back(isThere);
    });
    lamp.SetActive(false);
    lamp.SetActive(true);
    DestroyNow(&lamp);
    // Destroying an active object tells false once more, just as switching it off does.
    EXPECT_THAT(told, ElementsAre(false, true, false));
}

class FreezerTest : public SceneHelpersTest {
protected:
    /// A tray with a cup on it that stands at (2, 1, 0), is half as large and looks to the side.
    void Load(const std::string& freezer) {
        // This Load hides the one of the base class, which is therefore called by its full name.
        // The text passed in becomes the settings of the freezer, so "{}" leaves them at their
        // defaults.
        SceneHelpersTest::Load((R"([{"name": "Tray", "at": [1, 0, 0], "scale": 2, "ChildrenTransformFreezer": )" +
                                freezer +
                                R"(, "BoxCollider": {"Size": 1}, "children": [
            {"name": "Cup", "at": [0.5, 0.5, 0], "turn": [0, 90, 0], "scale": 0.25},
            {"name": "Spoon", "at": [0.5, 0, 0], "active": false}]}])")
                                   .c_str());
        tray = &Place("Tray");
        cup = &tray->Child(0);
        spoon = &tray->Child(1);
    }
    // The frame comes first, because the freezer puts the children back during a step and not at
    // the moment the tray is moved. The size must be half in each case, whatever the tray's scale.
    void ExpectCup(const Vector3& position, float angle) {
        engine::Engine::Step(0.1f);
        EXPECT_EQ(cup->Position(), position);
        EXPECT_EQ(cup->Rotation(), engine::Quaternion::Euler(0, angle, 0));
        EXPECT_EQ(cup->Scale(), Vector3::One / 2);
    }
    engine::Transform *tray = nullptr, *cup = nullptr, *spoon = nullptr;
};

TEST_F(FreezerTest, ChildrenStayWhereTheyAre) {
    Load("{}");
    tray->SetPositionAndRotation({7, 8, 9}, engine::Quaternion::Euler(0, 90, 0));
    ExpectCup({2, 1, 0}, 90);
    // By default a sleeping child is not held. It stands 1 along x from the tray, and the turn of
    // 90 degrees makes that 1 along -z, so 9 becomes 8.
    EXPECT_EQ(spoon->Position(), (Vector3{7, 8, 8})) << "what sleeps goes along";
    EXPECT_EQ(tray->Get<engine::Collider>()->Bounds().Center, tray->Position());
    tray->SetLocalScale(Vector3::One * 4);
    // To remain half as large under a tray scaled by 4, the cup's local scale has to become 0.125.
    ExpectCup({2, 1, 0}, 90);

    // One that shrinks to nothing and grows again.
    const Vector3 place = cup->LocalPosition();
    tray->SetLocalScale({4, 0, 4});
    engine::Engine::Step(0.1f);
    // At a scale of 0 no local height leads back to the old place, and dividing by it would spoil
    // the position. The local position is left alone until the scale is usable, and then the cup
    // returns to where it stood.
    EXPECT_EQ(cup->LocalPosition(), place);
    tray->SetLocalScale(Vector3::One);
    ExpectCup({2, 1, 0}, 90);
}

TEST_F(FreezerTest, TheyMayTurnAlongAndKeepTheColliderWithThem) {
    Load(R"({"RotateButKeepGeometry": true, "KeepColliders": true, "AffectDisabled": true})");
    tray->SetPositionAndRotation({7, 8, 9}, engine::Quaternion::Euler(0, 90, 0));
    // The tray's turn is followed but not its move. The cup's offset of (1, 1, 0) from the tray
    // turns into (0, 1, -1) and is added to the old tray position (1, 0, 0). Its own angle grows
    // from 90 to 180.
    ExpectCup({1, 1, -1}, 180);
    // AffectDisabled now includes the sleeping spoon, whose offset (1, 0, 0) turns into (0, 0,
    // -1).
    EXPECT_EQ(spoon->Position(), (Vector3{1, 0, -1}));
    // The collider stays centred on the old position of the tray. Its size of 1 under a scale of 2
    // gives 2.
    EXPECT_EQ(tray->Get<engine::Collider>()->Bounds(), (engine::Bounds{{1, 0, 0}, Vector3::One * 2}));
}

TEST_F(SceneHelpersTest, AnAlignerMakesARow) {
    Load(R"([{"name": "Post", "active": true},
             {"name": "Fence", "Aligner": {"ItemTemplate": "Post", "Multiplications": 3, "Margin": 2}}])");
    std::vector<float> places;
    for (engine::Transform* post : Place("Fence").Children()) places.push_back(post->LocalPosition().x);
    // Three copies, 2 apart, are centred on the fence and do not start at it, hence -2 to 2.
    EXPECT_THAT(places, ElementsAre(-2, 0, 2));
}

TEST_F(SceneHelpersTest, ANeighbourGreetsNowAndThen) {
    Load(R"([{"name": "Neighbour", "model": "showcase/figures/Person", "Animator": {"Table": "showcase/Neighbour"}}])");
    auto& animator = *Place("Neighbour").Get<engine::Animator>();
    engine::Random::Seed(1);
    std::vector<std::string> seen;
    for (int i = 0; i < 600; ++i) {
        engine::Engine::Step(0.1f);
        // A name is added only when the clip changes, so 60 s of frames shrink to a list of
        // changes.
        if (seen.empty() || seen.back() != animator.Clip()->Name()) seen.push_back(animator.Clip()->Name());
    }
    // The matcher needs a separate element for each name, so the person has to wave twice and not
    // just once for long.
    EXPECT_THAT(seen, testing::IsSupersetOf({"Idle", "Wave", "Idle", "Wave"}));

    // A table with a single state and no way out of it, so that the clip can reach its end and
    // stay there.
    engine::MemoryContent::Add(
        {{"animators/Once.json", R"({"Layers": [{"States": [{"Clip": "showcase/person/Wave"}]}]})"}});
    animator.SetTable(engine::Resources::Load<engine::StateTable>("Once"));
    animator.Play("Wave");
    engine::Engine::Step(2);
    // The clip ends between 2 s and 2.2 s, so the two steps lie just before and just after its
    // end.
    EXPECT_FALSE(AnimationIsFinished(animator));
    engine::Engine::Step(0.2f);
    EXPECT_TRUE(AnimationIsFinished(animator));
}

TEST_F(SceneHelpersTest, ARandomizerTakesTheFirstConditionThatHolds) {
    AnimatorRandomizer randomizer;
    // The first condition needs IsTired, which is not set yet. The second names no parameter and
    // so holds at once, which makes their order matter.
    engine::MergeRecord(randomizer, engine::ReadJson(R"({"_conditions": [
        {"_conditionParameter": "IsTired", "_selectorParameter": "Yawn", "_totalVariants": 1},
        {"_selectorParameter": "Wave", "_totalVariants": 3}]})"));
    auto& animator = engine::SceneObject::New("Cat").Add<engine::Animator>();
    // A draw from one variant can only give 0, so a 9 shows that this selector was not touched.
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
    // Now the first condition holds, and its single variant overwrites the 9 with 0.
    EXPECT_EQ(animator.GetInt("Yawn"), 0);
}

}  // namespace
}  // namespace framework
