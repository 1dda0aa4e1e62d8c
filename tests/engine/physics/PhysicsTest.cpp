/*
 * Puts colliders into a running scene and asks Physics about them with rays, spheres and boxes.
 * The thread through the tests is that a question reflects each change made before it in the same
 * call, with no frame between. The answers also have an order that callers may lean on: rays go by
 * distance and then by place in the scene, areas by place in the scene alone. The helpers turn
 * colliders into object names, so that an expectation reads as a list of what was found.
 */
#include "engine/physics/Physics.h"

#include "engine/Engine.h"
#include "engine/assets/Resources.h"
#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

#include <gmock/gmock.h>

#include <array>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class PhysicsTest : public testing::Test {
protected:
    void SetUp() override { Engine::Start({}); }
    void TearDown() override { Engine::Stop(); }

    /// A cube with edges of length 1.
    static BoxCollider& Cube(const std::string& name, const Vector3& at, int layer = Layer::Default) {
        SceneObject& object = SceneObject::New(name);
        object.GetTransform().SetPosition(at);
        object.SetLayer(layer);
        return object.Add<BoxCollider>();
    }
    static std::vector<std::string> Names(const std::vector<Collider*>& colliders) {
        std::vector<std::string> names;
        for (const Collider* collider : colliders) names.push_back(collider->Name());
        return names;
    }
    // The small radius makes this a test of one point: it finds what covers the point or comes
    // within 0.1 of it.
    static std::vector<std::string> Around(const Vector3& point) { return Names(Physics::OverlapSphere(point, 0.1f)); }
};

TEST_F(PhysicsTest, QuestionsSeeAllThatHappenedBeforeThemInTheSameCall) {
    BoxCollider& cube = Cube("cube", {});
    SceneObject& object = cube.Owner();
    Transform& place = cube.GetTransform();
    EXPECT_THAT(Around({}), ElementsAre("cube"));

    place.SetPosition({10, 0, 0});
    EXPECT_THAT(Around({}), IsEmpty());
    EXPECT_THAT(Around({10, 0, 0}), ElementsAre("cube"));

    cube.SetEnabled(false);
    EXPECT_THAT(Around({10, 0, 0}), IsEmpty());
    // A disabled collider takes up no room, so its bounds shrink to nothing instead of keeping the
    // last place.
    EXPECT_EQ(cube.Bounds().Size, Vector3::Zero);
    cube.SetEnabled(true);
    EXPECT_THAT(Around({10, 0, 0}), ElementsAre("cube"));

    SceneObject& shelf = SceneObject::New("shelf");
    shelf.GetTransform().SetLocalScale({1, 3, 1});
    // With false the local position stays (10, 0, 0), so the cube goes along with the shelf
    // instead of staying where it was in the world.
    place.SetParent(&shelf.GetTransform(), false);
    shelf.GetTransform().SetPosition({0, 20, 0});
    // Scaled by 3, the cube reaches from y 18.5 to 21.5, so this point is inside only if the
    // parent's scale counts.
    EXPECT_THAT(Around({10, 21.4f, 0}), ElementsAre("cube"));
    EXPECT_EQ(cube.Bounds(), (Bounds{{10, 20, 0}, {1, 3, 1}}));

    shelf.SetActive(false);
    EXPECT_THAT(Around({10, 20, 0}), IsEmpty());
    place.SetLocalPosition({});  // moved while nobody could see it
    shelf.SetActive(true);
    EXPECT_THAT(Around({0, 20, 0}), ElementsAre("cube"));

    // The centre is scaled too: 5 * 3 above the shelf's 20 gives y 35. The new width of 4 then
    // reaches to x 2, just past the point at 1.9.
    cube.SetCenter({0, 5, 0});
    cube.SetSize({4, 1, 1});
    EXPECT_THAT(Around({1.9f, 35, 0}), ElementsAre("cube"));
    object.SetLayer(Layer::Stuff);
    EXPECT_THAT(Physics::OverlapSphere({0, 35, 0}, 1, Layer::Mask(Layer::Default)), IsEmpty());
    EXPECT_THAT(Physics::OverlapSphere({0, 35, 0}, 1, Layer::Mask(Layer::Stuff)), ElementsAre(&cube));
    cube.SetTrigger(true);
    EXPECT_THAT(Physics::OverlapSphere({0, 35, 0}, 1, Physics::AllLayers, Triggers::Ignored), IsEmpty());

    // Destroy marks the object for later and it still answers questions; DestroyNow takes it out
    // at once.
    Destroy(&object);
    EXPECT_THAT(Around({0, 35, 0}), ElementsAre("cube"));  // until the destruction step
    DestroyNow(&object);
    EXPECT_THAT(Around({0, 35, 0}), IsEmpty());
}

/// Asks for what stands at its place when it wakes.
class Watchman : public Component {
public:
    std::vector<Collider*> Seen;

protected:
    // Asking from inside Awake shows whether the other colliders of the scene can be found while
    // it is still waking.
    void Awake() override { Seen = Physics::OverlapSphere(GetTransform().Position(), 0.1f); }
    FIELDS(Watchman)
};
REGISTER_TYPE(Watchman)

TEST_F(PhysicsTest, CollidersCountBeforeTheirOwnAwake) {
    SceneObject& room = SceneObject::NewTemplate("room");
    room.Add<Watchman>();
    SceneObject& table = SceneObject::New("table", room);
    BoxCollider& collider = table.Add<BoxCollider>();
    SceneObject& hidden = SceneObject::New("hidden", room);
    hidden.Add<BoxCollider>();
    // Inactive objects must stay unseen even while the rest of their scene comes in.
    hidden.SetActive(false);
    EXPECT_THAT(Around({}), IsEmpty());  // a template is nowhere
    // The template's own objects enter the scene, not copies, so room and collider can be compared
    // directly afterwards.
    Scenes::Add("home", {&room});
    Engine::Step(0.01f);
    EXPECT_THAT(room.Get<Watchman>()->Seen, ElementsAre(&collider));
}

TEST_F(PhysicsTest, RaysTellTheNearestAndAllInOrder) {
    BoxCollider& far = Cube("far", {0, 0, 9});
    BoxCollider& twin = Cube("twin", {0, 0, 5});
    BoxCollider& near = Cube("near", {0, 0, 5});
    Cube("around the origin", {});
    Cube("not for rays", {0, 0, 3}, Layer::IgnoredByRays);
    BoxCollider& slot = Cube("slot", {0, 0, 7}, Layer::Shelf);
    slot.SetTrigger(true);
    // Near and twin are equally far away, so their order in the scene decides. Near was created
    // later and has to be moved to the front to win.
    near.GetTransform().SetAsFirstSibling();
    // The direction is ten long, yet distances come out in world units: the front of the cube at z
    // 5 is 4.5 away. The ray starts inside the cube around the origin, which is not reported.
    const Ray ray{{}, Vector3::Forward * 10};

    const Physics::Hit hit = Physics::Raycast(ray);
    EXPECT_EQ(hit.Collider, &near);  // level with its twin, but first in the scene
    EXPECT_EQ(hit.Point, (Vector3{0, 0, 4.5f}));
    EXPECT_FLOAT_EQ(hit.Distance, 4.5f);
    // The limit of 4.4 ends just before the first surface at 4.5.
    EXPECT_FALSE(Physics::Raycast(ray, 4.4f));
    // A ray without a direction hits nothing.
    EXPECT_FALSE(Physics::Raycast({{}, {}}));

    auto all = [](const std::vector<Physics::Hit>& hits) {
        std::vector<Collider*> colliders;
        for (const Physics::Hit& each : hits) colliders.push_back(each.Collider);
        return colliders;
    };
    // By default triggers count, so the slot at z 7 is in the list, while the layer IgnoredByRays
    // is left out.
    EXPECT_THAT(all(Physics::RaycastAll(ray)), ElementsAre(&near, &twin, &slot, &far));
    EXPECT_THAT(all(Physics::RaycastAll(ray, 100, Physics::RayLayers, Triggers::Ignored)),
                ElementsAre(&near, &twin, &far));
    std::array<Physics::Hit, 2> buffer;
    // Four colliders match but the buffer has room for two; it gets the nearest, and the result is
    // the number written.
    ASSERT_EQ(Physics::RaycastAll(buffer, ray, 100, Layer::Mask(Layer::Default) | Layer::Mask(Layer::Shelf)), 2);
    EXPECT_THAT(all({buffer.begin(), buffer.end()}), ElementsAre(&near, &twin));
}

TEST_F(PhysicsTest, AreasFindInSceneOrderWhatDoesNotMerelyTouchThem) {
    SceneObject& room = SceneObject::New("room");
    Cube("later", {0.4f, 0, 0});
    BoxCollider& deep = Cube("deep", {0.2f, 0, 0});
    // Scene order is parent before child and then the next root. Deep was made after later but
    // moves ahead of it, because its parent room was made first.
    deep.GetTransform().SetParent(&room.GetTransform());
    Cube("flush", {1, 0, 0});
    Cube("nearly flush", {-0.9995f, 0, 0});
    Cube("stands on it", {0, 1, 0});
    BoxCollider& own = room.Add<BoxCollider>();
    own.SetCenter({-0.3f, 0, 0});

    // The box spans -0.5 to 0.5. The flush cube begins at exactly 0.5, and the nearly flush one
    // reaches in by 0.0005, which still counts as touching.
    EXPECT_THAT(Names(Physics::OverlapBox({}, Vector3::One / 2)), ElementsAre("room", "deep", "later"));
    // Half sizes of zero or below are accepted: a flat box with a negative depth still finds what
    // it lies in.
    EXPECT_THAT(Names(Physics::OverlapBox({0, 0.4f, 0}, {0.1f, 0, -1})), ElementsAre("room", "deep", "later"));
    // At 0.5 the flat box lies exactly on the faces between the cubes, so it touches them and
    // finds none.
    EXPECT_THAT(Physics::OverlapBox({0, 0.5f, 0}, {0.1f, 0, -1}), IsEmpty());
    // Turned by 45 degrees, the box reaches 0.707 down from 1.2 to 0.493 and so dips into the
    // cubes that end at 0.5. Unturned it would stop at 0.7.
    EXPECT_THAT(Names(Physics::OverlapBox({0, 1.2f, 0}, Vector3::One / 2, Quaternion::Euler(0, 0, 45))),
                ElementsAre("room", "deep", "later", "stands on it"));
    std::array<Collider*, 2> buffer;
    ASSERT_EQ(Physics::OverlapBox(buffer, {}, Vector3::One / 2), 2);
    EXPECT_THAT(buffer, ElementsAre(&own, &deep));
    EXPECT_EQ(Physics::OverlapBox(buffer, {50, 0, 0}, Vector3::One), 0);
}

TEST_F(PhysicsTest, SightPassesGlassWhenItIsLookedForBehindIt) {
    // A point on a table looks up through two panes; its own table, on which it lies, is not in its way.
    const auto glass = Resources::Load<PhysicsMaterial>("TransparentDoor");
    ASSERT_TRUE(glass);
    Cube("table", {0, -0.5f, 0}, Layer::Furniture);
    for (float height : {2.0f, 3.0f}) {
        BoxCollider& pane = Cube("pane", {0, height, 0}, Layer::DynamicObjects);
        pane.SetSize({1, 0.02f, 1});
        pane.Material = glass;
    }
    Cube("ceiling", {0, 6, 0}, Layer::Default);
    auto letsPass = [](const Physics::Hit& hit) {
        // The ceiling has no material, so the pointer must be checked before its values are read;
        // no material means that sight ends.
        const PhysicsMaterial* material = hit.Collider->Material.Get();
        return material && material->DynamicFriction <= 0 && material->StaticFriction <= 0 && material->Bounciness <= 0;
    };
    std::vector<std::string> seen;
    Ray sight{{}, Vector3::Up};
    // Declared outside the loop because the condition after the body reads it.
    Physics::Hit hit;
    do {
        hit = Physics::Raycast(sight);
        ASSERT_TRUE(hit);
        seen.push_back(hit.Collider->Name());
        // Starts again 0.1 past the hit, clear of the pane's thickness of 0.02: from 1.99 to 2.09,
        // beyond its far side at 2.01. A smaller step could meet the same pane again.
        sight.Origin = hit.Point + sight.Direction * 0.1f;
    } while (letsPass(hit));
    EXPECT_THAT(seen, ElementsAre("pane", "pane", "ceiling"));
}

TEST_F(PhysicsTest, TheKindsOfColliderGrowWithTheirObject) {
    SceneObject& object = SceneObject::New("post");
    // The negative scale mirrors positions but must not give negative sizes.
    object.GetTransform().SetLocalScale({-2, 3, 1});
    CapsuleCollider& capsule = object.Add<CapsuleCollider>();
    capsule.SetHeight(4);
    // The height follows its own axis, 4 * 3 = 12. The radius takes the larger of the other two
    // scales without its sign: 0.5 * 2 gives a width of 2.
    EXPECT_EQ(capsule.Bounds(), (Bounds{{}, {2, 12, 2}}));
    capsule.SetDirection(0);
    capsule.SetRadius(1);
    // Direction 0 lays the capsule along x: 4 * 2 = 8 long, and the radius of 1 grows by 3 to a
    // width of 6.
    EXPECT_EQ(capsule.Bounds(), (Bounds{{}, {8, 6, 6}}));
    SphereCollider& sphere = object.Add<SphereCollider>();
    sphere.SetCenter({1, 1, 0});
    // A sphere stays round and grows by the largest scale, 3, while its centre follows each axis,
    // so x becomes -2.
    EXPECT_EQ(sphere.Bounds(), (Bounds{{-2, 3, 0}, {3, 3, 3}}));
    EXPECT_EQ(sphere.ClosestPoint({-2, 10, 0}), (Vector3{-2, 4.5f, 0}));

    // A mesh is its surface; as a solid it is all that it encloses.
    Mesh& shown = Mesh::New("roof");
    shown.SetVertices({{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}, {1, 0, -1}, {0, 1, 0}});
    // Four sides and no base, so the surface is open from below.
    shown.SetTriangles({0, 4, 3, 1, 4, 0, 2, 4, 1, 3, 4, 2});
    SceneObject& roof = SceneObject::New("roof");
    roof.GetTransform().SetPosition({40, 0, 0});
    roof.Add<MeshFilter>().SharedMesh = &shown;
    MeshCollider& mesh = roof.Add<MeshCollider>();
    EXPECT_EQ(mesh.Bounds(), (Bounds{{40, 0.5f, 0}, {2, 1, 2}}));
    // The side falls from 1 at the middle to 0 at the rim, so at 0.25 out it is 0.75 high, and 5 -
    // 0.75 = 4.25.
    EXPECT_FLOAT_EQ(Physics::Raycast({{40.25f, 5, 0}, Vector3::Down}).Distance, 4.25f);
    EXPECT_FALSE(Physics::Raycast({{40.25f, -5, 0}, Vector3::Up})) << "from behind";
    // The point is under the roof but about 0.5 from its sides, out of reach of the small sphere.
    EXPECT_THAT(Around({40, 0.3f, 0}), IsEmpty());
    mesh.SetSolid(true);
    EXPECT_THAT(Around({40, 0.3f, 0}), ElementsAre("roof"));
    EXPECT_TRUE(Physics::Raycast({{40.25f, -5, 0}, Vector3::Up}));

    BoxCollider& door = Cube("door", {20, 0, 0});
    BoxCollider& item = Cube("item", {20.75f, 0, 0.1f});
    // The door ends at x 20.5 and the item begins at 20.25, so 0.25 is the shortest way to part
    // them.
    EXPECT_NEAR(Physics::Penetration(door, item), 0.25f, 1e-4f);
    item.GetTransform().SetPosition({21, 0, 0});
    EXPECT_LT(Physics::Penetration(door, item), 1e-4f);
}

}  // namespace
}  // namespace engine
