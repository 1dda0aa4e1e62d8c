/*
 * Runs tweens on transforms and images and checks places, angles, scales, sizes and colours at
 * chosen moments. The started engine moves the tweens: a test makes its boxes, starts tweens on
 * them and passes time with Engine::Step, so half a second puts a linear tween of one second
 * half-way.
 */
#include "engine/tween/TransformTweens.h"

#include "engine/Engine.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

class TransformTweensTest : public testing::Test {
protected:
    void SetUp() override { Engine::Start({}); }
    void TearDown() override { Engine::Stop(); }
    static Transform& Make(Transform* parent = nullptr) {
        Transform& made = SceneObject::New("box").GetTransform();
        if (parent) made.SetParent(parent);
        return made;
    }
    static void ExpectNear(const Vector3& actual, const Vector3& expected) {
        EXPECT_LT(Distance(actual, expected), 0.01f) << actual.ToString() << " instead of " << expected.ToString();
    }
};

TEST_F(TransformTweensTest, PlaceInTheWorldAndInTheParent) {
    Transform& parent = Make();
    parent.SetPositionAndRotation({10, 0, 0}, Quaternion::Euler(0, 90, 0));
    Transform &a = Make(&parent), &b = Make(&parent);
    a.SetPosition({0, 0, 0});
    Tweens::Position(a, {0, 4, 0}, 1).SetEase(Ease::Linear);
    Tweens::LocalPosition(b, {1, 0, 0}, 1);
    Engine::Step(0.5f);
    ExpectNear(a.Position(), {0, 2, 0});
    Engine::Step(0.5f);
    // The parent's turn of 90 degrees about Y points its local X along the world's -Z, so 1 along
    // X from {10, 0, 0} ends here.
    ExpectNear(b.Position(), {10, 0, -1});
}

TEST_F(TransformTweensTest, AxesRunSideBySide) {
    Transform& box = Make();
    Tweens::Scale(box, 3, 1).SetEase(Ease::Linear);
    Tweens::LocalPosition(box, Coordinate::X, 4, 1).SetEase(Ease::Linear);
    Tweens::LocalPosition(box, Coordinate::Y, 8, 2).SetEase(Ease::Linear);
    Engine::Step(0.5f);
    ExpectNear(box.LocalPosition(), {2, 2, 0});
    ExpectNear(box.LocalScale(), {2, 2, 2});
    // An axis tween leaves the other axes alone, so the 7 in Z stays. X and Y count from their own
    // starts, so the zeros written here do not set them back.
    box.SetLocalPosition({0, 0, 7});
    Engine::Step(0.5f);
    ExpectNear(box.LocalPosition(), {4, 4, 7});
}

TEST_F(TransformTweensTest, TurnTheShortWayOrByAngles) {
    // From 350 to 30 the short way is 40 degrees up, with 370 = 10 in the middle; by angles it is
    // 320 down, with 190 in the middle. Angles read back from 0 to 360, so -45 shows as 315.
    struct {
        Vector3 From, To;
        Turning Turning;
        Vector3 Half, End;
    } cases[] = {{{0, 350, 0}, {0, 30, 0}, Turning::Shortest, {0, 10, 0}, {0, 30, 0}},
                 {{0, 350, 0}, {0, 30, 0}, Turning::ByAngles, {0, 190, 0}, {0, 30, 0}},
                 {{0, 0, 0}, {0, 360, 0}, Turning::Shortest, {0, 0, 0}, {0, 0, 0}},
                 {{0, 0, 0}, {0, 360, 0}, Turning::ByAngles, {0, 180, 0}, {0, 0, 0}},
                 {{0, 0, 0}, {0, 0, -90}, Turning::Shortest, {0, 0, 315}, {0, 0, 270}}};
    for (const auto& [from, to, turning, half, end] : cases) {
        Transform& box = Make();
        box.SetLocalEulerAngles(from);
        Tweens::LocalEulerAngles(box, to, 1, turning).SetEase(Ease::Linear);
        Engine::Step(0.5f);
        ExpectNear(box.LocalEulerAngles(), half);
        Engine::Step(0.5f);
        ExpectNear(box.LocalEulerAngles(), end);
    }
}

TEST_F(TransformTweensTest, AnglesCanBeTheStartAndANewEnd) {
    Transform& box = Make();
    Tween turn = Tweens::LocalEulerAngles(box, {0, 0, 20}, 1).From({0, 0, 340}).SetEase(Ease::Linear).Keep();
    Engine::Step(0.75f);
    // Three quarters of the 40 degrees up from 340 make 370, read as 10. Retarget starts from
    // there, so half of the way to 90 is 50.
    ExpectNear(box.LocalEulerAngles(), {0, 0, 10});
    turn.Retarget({0, 0, 90}, 1);
    Engine::Step(0.5f);
    ExpectNear(box.LocalEulerAngles(), {0, 0, 50});
}

TEST_F(TransformTweensTest, APathIsWalkedEvenly) {
    Transform& coin = Make();
    Vector3 control{9, 3, 0}, end{10, 0, 0};
    Tweens::Path(coin, {0, 0, 0}, control, end, 1).SetEase(Ease::Linear);
    float nearest = 10, step = 0;
    Vector3 last = coin.Position();
    for (int i = 0; i < 100; ++i) {
        Engine::Step(0.01f);
        // The curve has to pass by the control point itself, not merely lean towards it.
        nearest = std::min(nearest, Distance(coin.Position(), control));
        float moved = Distance(coin.Position(), last);
        // The first step sets the measure for the others. In straight lines the way to the control
        // point is three times as long as the rest, so even steps have to go by length.
        if (i > 0) EXPECT_NEAR(moved, step, step * 0.2f) << i;
        step = i == 0 ? moved : step;
        last = coin.Position();
    }
    EXPECT_LT(nearest, 0.1f);
    ExpectNear(coin.Position(), end);
}

TEST_F(TransformTweensTest, MoveAndPaintWhatIsOnACanvas) {
    Image& image = SceneObject::NewTemplate("image", true).Add<Image>();
    auto& rect = dynamic_cast<RectTransform&>(image.GetTransform());
    rect.SetSize({10, 10});
    image.SetColor(Color::Red);
    Tweens::AnchoredPosition(rect, {30, 40}, 1);
    // The 10 in X has to survive, as Fade has to leave the red and change alpha alone.
    Tweens::Size(rect, Coordinate::Y, 50, 1);
    Tweens::Fade(image, 0, 1);
    Tweens::Fill(image, 0.25f, 1);
    Engine::Step(1);
    EXPECT_EQ(rect.AnchoredPosition(), Vector2(30, 40));
    EXPECT_EQ(rect.Size(), Vector2(10, 50));
    EXPECT_EQ(image.Color(), Color::Red.WithAlpha(0));
    EXPECT_EQ(image.FillAmount(), 0.25f);
    DestroyNow(&image.Owner());
}

}  // namespace
}  // namespace engine
