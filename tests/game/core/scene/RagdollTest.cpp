/*
 * Drops a cloned figure onto a floor through its RagdollAnimator and follows it as it falls, gets
 * up and is switched back. The fixture builds the floor and the figure and lets thirty steps pass,
 * so that the test can take the head's height as the standing height. Later heights are compared
 * with that one number. The phases run in order on the same figure, so moving one changes the pose
 * in which the next begins.
 */
#include "game/core/scene/Ragdoll.h"

#include "engine/animation/Animator.h"
#include "engine/assets/Resources.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Transform.h"
#include "game/core/scene/RagdollAnimator.h"
#include "support/ProgramTest.h"

namespace game {
namespace {

using engine::SceneObject;
using engine::Transform;
using engine::Vector3;
using engine::Engine::Step;
using engine::Engine::Steps;

class RagdollTest : public ProgramTest {
protected:
    RagdollTest() {
        SceneObject& floor = SceneObject::New("Floor");
        // The centre is 0.5 below zero and the box is 1 high, so its top lies at y = 0 and the
        // head's y is its height above the ground.
        floor.GetTransform().SetPosition({0, -0.5f, 0});
        floor.Add<engine::BoxCollider>().SetSize({60, 1, 60});

        body = &engine::Clone(*engine::Resources::Load<SceneObject>("showcase/people/Acrobat")).GetTransform();
        Steps(30);
    }

    Transform& Bone(const std::string& path) const { return *body->FindPath(path); }
    Vector3 Head() const { return Bone("Hips/Spine/Head").Position(); }

    Transform* body;
};

TEST_F(RagdollTest, AFigureFallsAndGetsUpAgain) {
    auto& ragdoll = *body->Get<Ragdoll>();
    auto& animator = *body->Get<RagdollAnimator>();
    const float standing = Head().y;
    EXPECT_GT(standing, 4);
    EXPECT_FALSE(ragdoll.IsActive());

    animator.EnableRagdoll({6, 0, 0});
    EXPECT_EQ(ragdoll.Rigidbodies().size(), 9u);
    for (const auto& limb : ragdoll.Rigidbodies())
        for (int axis = 0; axis < 3; ++axis) {
            // The push of 6 goes along x and is taken off there. Up to 0.6 may be left on each
            // axis, so a limb passes with an x of 6 to 6.6.
            const float more = limb->Velocity()[axis] - (axis == 0 ? 6 : 0);
            EXPECT_TRUE(more >= 0 && more <= 0.6f) << more;
        }
    Steps(2);
    EXPECT_GT(ragdoll.Hips()->AngularVelocity().Length(), 100) << "it is sent spinning";
    Steps(8);
    const Vector3 velocity = ragdoll.Velocity();
    // A second call during the fall must change nothing. If the push of 50 were added, the
    // velocities would differ at once, as no step lies between.
    animator.EnableRagdoll({0, 50, 0});
    EXPECT_EQ(ragdoll.Velocity(), velocity) << "it is falling already";
    const Transform &hips = Bone("Hips"), &spine = Bone("Hips/Spine");
    for (int frame = 0; frame < 200; ++frame) {
        Step(1.0f / 60);
        EXPECT_LT(Head().y, standing);
        EXPECT_NEAR(engine::Distance(spine.Position(), Head()), 1.3f, 0.1f) << "it is in one piece";
    }
    EXPECT_LT(Head().y, 2);
    EXPECT_GT(Head().y, 0);

    const Vector3 lying = hips.Position();
    animator.BlendToAnimator();
    EXPECT_FALSE(ragdoll.IsActive());
    Step(0.01f);
    // Getting up has to begin at the lying pose. A jump straight to the animated pose would move
    // the hips too far within this hundredth of a second.
    EXPECT_LT(engine::Distance(hips.Position(), lying), 0.5f);
    Steps(60);
    EXPECT_NEAR(Head().y, standing, 0.2f);
    EXPECT_EQ(body->Up(), Vector3::Up);
    EXPECT_TRUE(animator.Animator()->IsEnabled());

    animator.EnableRagdoll({});
    Steps(200);
    animator.BlendToAnimator();
    Steps(5);
    // Five steps into the blend the figure goes limp again, so a blend that is under way must give
    // up its hold on the bones.
    animator.EnableRagdoll({});
    Steps(200);
    EXPECT_LT(Head().y, 2) << "it fell again before it stood";
    animator.DisableRagdoll();
    // No step has passed, so the figure must stand at once. Unlike after a finished blend, the
    // Animator is left off.
    EXPECT_NEAR(Head().y, standing, 0.2f);
    EXPECT_FALSE(animator.Animator()->IsEnabled());
    EXPECT_THAT(logged, testing::IsEmpty());
}

}  // namespace
}  // namespace game
