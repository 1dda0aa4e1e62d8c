#pragma once

#include "engine/animation/StateTable.h"
#include "engine/core/Quaternion.h"
#include "engine/core/Routine.h"
#include "engine/scene/Component.h"

namespace game {

class Ragdoll;

/// Lets an animated figure fall, and get up again from the way it lies into what its animation wants.
class RagdollAnimator final : public engine::Component {
public:
    engine::Animator* Animator() const { return _animator.Get(); }
    game::Ragdoll* Ragdoll() const { return _ragdoll.Get(); }
    void SetBlendTime(float seconds) { _blendTime = seconds; }
    /// Without a table the figure has its default one, and stands still. False then.
    bool InitAnimator(engine::StateTable* table);

    void EnableRagdoll(const engine::Vector3& startVelocity);
    /// It stands as its animation wants, at once and without moving.
    void DisableRagdoll();
    void BlendToAnimator();

private:
    /// A bone as it lay when the figure began to get up.
    struct BodyPart {
        engine::Ref<engine::Transform> bone;
        engine::Vector3 position;
        engine::Quaternion rotation;
    };
    void ResetRagdoll();
    void CacheBodyParts();
    /// From the feet to the head, along the ground.
    engine::Vector3 LookDirection() const;
    void TurnTo(const engine::Vector3& lyingDirection);
    engine::Routine Blend(engine::Vector3 lyingDirection);
    void ShowPose(float part) const;

    engine::Ref<engine::Animator> _animator;
    engine::Ref<game::Ragdoll> _ragdoll;
    float _blendTime = 0.5f;
    std::string _bodyPartTag = "BodyPart";  ///< what has none, such as a hat, goes with its bone
    bool _keepCharacterLookToRagdoll = true;
    engine::Asset<engine::StateTable> _defaultController;
    std::vector<BodyPart> _bodyParts;
    engine::RoutineHandle _blending;

    FIELDS(RagdollAnimator, _animator, _ragdoll, _blendTime, _bodyPartTag, _keepCharacterLookToRagdoll,
           _defaultController)
};

}  // namespace game
