#pragma once

#include "engine/animation/StateTable.h"
#include "engine/maths/Quaternion.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"

namespace game {

class Ragdoll;

/// A bone's pose when the figure began to get up, for blending into the animation.
class RagdollBodyPart {
public:
    /// All bones but the hips blend their rotation only, which keeps their distance to their parent.
    RagdollBodyPart(engine::Transform& bone, bool blendRotationOnly)
        : _bone(&bone), _blendRotationOnly(blendRotationOnly) {}

    void Cache();
    /// Blends from the cached pose to the one that the animator has just written.
    void Blend(float part) const;

private:
    engine::Ref<engine::Transform> _bone;
    bool _blendRotationOnly;
    engine::Vector3 _cachedPosition;
    engine::Quaternion _cachedRotation;
};

/// Switches an animated figure to a ragdoll, and blends it back into its animation when it gets up.
class RagdollAnimator final : public engine::Component {  ///< unused
public:
    engine::Animator* Animator() const { return _animator.Get(); }
    game::Ragdoll* Ragdoll() const { return _ragdoll.Get(); }
    void SetBlendTime(float seconds) { _blendTime = seconds; }  ///< unused
    /// Without a table the default one is used, the figure stands still, and the result is false.
    bool InitAnimator(engine::StateTable* table);  ///< unused

    void EnableRagdoll(const engine::Vector3& startVelocity);  ///< unused
    /// Returns the figure to its animated pose at once, without blending.
    void DisableRagdoll();   ///< unused
    void BlendToAnimator();  ///< unused

private:
    void ResetRagdoll();
    void CacheBodyParts();
    /// From the feet to the head, along the ground.
    engine::Vector3 LookDirection() const;
    void TurnTo(const engine::Vector3& lyingDirection);
    engine::Routine Blend(engine::Vector3 lyingDirection);

    engine::Ref<engine::Animator> _animator;
    engine::Ref<game::Ragdoll> _ragdoll;
    float _blendTime = 0.5f;
    std::string _bodyPartTag = "BodyPart";  ///< objects without this tag, such as a hat, just follow their bone
    bool _keepCharacterLookToRagdoll = true;
    engine::Asset<engine::StateTable> _defaultController;
    std::vector<RagdollBodyPart> _bodyParts;
    engine::RoutineHandle _blending;

    FIELDS(RagdollAnimator, _animator, _ragdoll, _blendTime, _bodyPartTag, _keepCharacterLookToRagdoll,
           _defaultController)
};

}  // namespace game
