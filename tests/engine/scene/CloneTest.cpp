/*
 * Clones templates that carry a Lamp and checks which values, references and children arrive in
 * the copy and when it wakes. The last test covers searches by type through a small tree, with
 * disabled components and inactive objects.
 */
#include "engine/Engine.h"
#include "engine/data/Types.h"
#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// Not a Component but a second base of Lamp, so a search for it has to convert the pointer it
// finds.
struct IMarked {
    virtual ~IMarked() = default;
};

class Lamp : public Component, public IMarked {
public:
    int Wakings = 0;
    float Brightness = 1;
    int NotStored = 7;
    Ref<SceneObject> Shade;
    std::vector<Ref<Lamp>> Others;

protected:
    void Awake() override { ++Wakings; }
    // Only the fields listed here are cloned. NotStored is missing, so a copy begins with its
    // initializer 7 although the source holds 8.
    FIELDS(Lamp, Brightness, Shade, Others)
};
REGISTER_TYPE(Lamp)

class CloneTest : public testing::Test {
protected:
    void SetUp() override { Engine::Start({}); }
    void TearDown() override { Engine::Stop(); }
};

TEST_F(CloneTest, PointsIntoItselfAndKeepsWhatLiesOutside) {
    SceneObject& outside = SceneObject::New("outside");
    outside.Add<Lamp>();
    SceneObject& source = SceneObject::NewTemplate("lamp");
    source.SetLayer(3);
    SceneObject& shade = SceneObject::New("shade", source);
    shade.GetTransform().SetLocalPosition({1, 2, 3});
    shade.SetActive(false);
    Lamp& lamp = source.Add<Lamp>();
    lamp.Brightness = 0.5f;
    lamp.NotStored = 8;
    lamp.Shade = &shade;
    // The clone must turn the first reference into one to itself and keep the second as it is.
    lamp.Others = {&lamp, outside.Get<Lamp>()};

    Lamp& copy = Clone(lamp);
    EXPECT_EQ(copy.Name(), "lamp");
    EXPECT_EQ(copy.Owner().Layer(), 3);
    EXPECT_EQ(copy.Wakings, 1);
    EXPECT_EQ(lamp.Wakings, 0);
    EXPECT_EQ(copy.Brightness, 0.5f);
    EXPECT_EQ(copy.NotStored, 7);
    ASSERT_TRUE(copy.Shade);
    EXPECT_NE(copy.Shade, lamp.Shade);
    EXPECT_EQ(copy.Shade->Parent(), &copy.Owner());
    EXPECT_FALSE(copy.Shade->IsActive());
    EXPECT_EQ(copy.Shade->GetTransform().LocalPosition(), (Vector3{1, 2, 3}));
    EXPECT_EQ(copy.Others[0], &copy);
    EXPECT_EQ(copy.Others[1], outside.Get<Lamp>());
    DestroyNow(&source);
}

TEST_F(CloneTest, OfAnInactiveSourceSleepsUntilItIsActivated) {
    SceneObject& source = SceneObject::NewTemplate("lamp");
    source.Add<Lamp>();
    source.SetActive(false);
    SceneObject& copy = Clone(source);
    EXPECT_EQ(copy.Get<Lamp>()->Wakings, 0);
    copy.SetActive(true);
    EXPECT_EQ(copy.Get<Lamp>()->Wakings, 1);
    DestroyNow(&source);
}

TEST_F(CloneTest, SearchesFollowTheTablesOfWhatIsFound) {
    SceneObject& root = SceneObject::New("root");
    SceneObject& child = SceneObject::New("child", root);
    SceneObject& deep = SceneObject::New("deep", child);
    Lamp& a = root.Add<Lamp>();
    Lamp& b = child.Add<Lamp>();
    Lamp& c = deep.Add<Lamp>();
    b.SetEnabled(false);
    // A disabled component is still found as long as its object is active. Deactivating child then
    // hides b and also c further down, which leaves a.
    EXPECT_EQ(FindAll<IMarked>(), (std::vector<IMarked*>{&a, &b, &c}));
    child.SetActive(false);
    EXPECT_EQ(FindAll<Lamp>(), (std::vector<Lamp*>{&a}));
    EXPECT_EQ(child.Get<Lamp>(), &b);
    EXPECT_EQ(deep.InParents<Lamp>(), &c);
    // AllBelow includes the object it is called on: a alone here, then a, b and c with the
    // inactive ones.
    EXPECT_EQ(root.AllBelow<IMarked>().size(), 1u);
    EXPECT_EQ(root.AllBelow<Lamp>(true).size(), 3u);
    EXPECT_TRUE(root.InChildren<Lamp>().empty());
    // InChildren goes one level down and leaves out root itself, so neither a nor c appears.
    EXPECT_EQ(root.InChildren<Lamp>(true), (std::vector<Lamp*>{&b}));
    DestroyNow(&a);
    EXPECT_EQ(FindFirst<Lamp>(), nullptr);
}

}  // namespace
}  // namespace engine
