/*
 * Checks how transforms convert between their parent's space and the world, how the hierarchy
 * refuses loops and orders siblings, and how a MoveTracker gathers moves. Each test builds its
 * objects with Make in an engine of its own.
 */
#include "engine/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

class TransformTest : public testing::Test {
protected:
    void SetUp() override { Engine::Start({}); }
    void TearDown() override { Engine::Stop(); }
    static Transform& Make(const std::string& name, Transform* parent = nullptr) {
        Transform& made = SceneObject::New(name).GetTransform();
        if (parent) made.SetParent(parent);
        return made;
    }
};

TEST_F(TransformTest, KeepsItsPlaceInTheWorldUnderAnyParent) {
    Transform& parent = Make("parent");
    parent.SetPositionAndRotation({1, 2, 3}, Quaternion::Euler(0, 90, 0));
    parent.SetLocalScale({2, 1, 4});
    Transform& child = Make("child");
    child.SetPositionAndRotation({5, 0, -1}, Quaternion::Euler(0, 180, 0));
    child.SetLocalScale({1, 2, 3});
    child.SetParent(&parent);
    EXPECT_EQ(child.Position(), (Vector3{5, 0, -1}));
    EXPECT_EQ(child.Rotation(), Quaternion::Euler(0, 180, 0));
    EXPECT_EQ(child.Scale(), (Vector3{1, 2, 3}));
    // The child is turned 90 degrees against its parent, so its x axis lies along the parent's z
    // and its z along the parent's x: 1 / 4 = 0.25, 2 / 1 = 2, 3 / 2 = 1.5.
    EXPECT_EQ(child.LocalScale(), (Vector3{0.25f, 2, 1.5f}));
    parent.SetPosition({0, 0, 0});
    // The parent moved by (-1, -2, -3) and took the child along from (5, 0, -1).
    EXPECT_EQ(child.Position(), (Vector3{4, -2, -4}));
}

TEST_F(TransformTest, CannotComeBelowItself) {
    Transform& a = Make("a");
    Transform& b = Make("b", &a);
    // b is already below a, so the call changes nothing and a stays a root.
    a.SetParent(&b);
    EXPECT_EQ(a.Parent(), nullptr);
    EXPECT_EQ(b.Owner().Path(), "a/b");
}

TEST_F(TransformTest, SiblingsKeepTheirOrder) {
    Transform& parent = Make("p");
    Transform &a = Make("a", &parent), &b = Make("b", &parent), &c = Make("c", &parent);
    // The order goes from a, b, c to c, a, b and then to c, b, a.
    c.SetAsFirstSibling();
    a.SetAsLastSibling();
    EXPECT_EQ(&parent.Child(0), &c);
    EXPECT_EQ(&parent.Child(1), &b);
    EXPECT_EQ(a.SiblingIndex(), 2);
    DestroyNow(&b.Owner());
    EXPECT_EQ(a.SiblingIndex(), 1);
    EXPECT_EQ(parent.FindPath("a"), &a);
    EXPECT_EQ(parent.FindPath("b"), nullptr);
}

TEST_F(TransformTest, TrackersHearOfEveryMoveOnce) {
    Transform& parent = Make("p");
    Transform& child = Make("c", &parent);
    MoveTracker tracker;
    tracker.Follow(child);
    // A newly followed transform is reported once without having moved.
    EXPECT_EQ(tracker.Take().size(), 1u);
    EXPECT_TRUE(tracker.Take().empty());
    parent.SetPosition({1, 0, 0});
    // Two moves of the parent between two calls of Take make one entry for the child.
    parent.SetPosition({2, 0, 0});
    EXPECT_EQ(tracker.Take().size(), 1u);
    parent.SetLocalScale({2, 2, 2});
    EXPECT_EQ(tracker.Take().size(), 1u);
}

}  // namespace
}  // namespace engine
