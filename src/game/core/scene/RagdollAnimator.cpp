/*
 * Moves a figure between two states: limbs simulated with the animator off, or limbs kinematic and
 * posed by the animator. EnableRagdoll enters the first. DisableRagdoll leaves it at once, while
 * BlendToAnimator starts a routine that mixes the poses cached at its start with the animator's
 * new ones. The animator stays disabled during that routine, which steps it by hand in each frame
 * and enables it at the end.
 */
#include "game/core/scene/RagdollAnimator.h"

#include "engine/animation/Animator.h"
#include "engine/data/Types.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"
#include "framework/extensions/Chance.h"
#include "game/core/scene/Ragdoll.h"

namespace game {

void RagdollBodyPart::Cache() {
    _cachedPosition = _bone->Position();
    _cachedRotation = _bone->Rotation();
}

void RagdollBodyPart::Blend(float part) const {
    _bone->SetRotation(engine::Lerp(_cachedRotation, _bone->Rotation(), part));
    if (!_blendRotationOnly) _bone->SetPosition(engine::Lerp(_cachedPosition, _bone->Position(), part));
}

bool RagdollAnimator::InitAnimator(engine::StateTable* table) {
    _animator->SetEnabled(table);
    _animator->SetTable(table ? table : _defaultController.Get());
    return table;
}

void RagdollAnimator::EnableRagdoll(const engine::Vector3& startVelocity) {
    constexpr float collisionsDelay = 0.5f;
    if (_ragdoll->IsActive()) return;
    // A blend still under way would go on writing the bones and enable the animator at its end.
    engine::StopRoutine(_blending);
    _animator->SetEnabled(false);
    _ragdoll->SetActive(true, collisionsDelay);
    _ragdoll->SetVelocity(startVelocity);
    _ragdoll->AddTorque(framework::RandomVector3(engine::Vector3::One * 60, engine::Vector3::One * 180));
}

void RagdollAnimator::DisableRagdoll() {
    if (!_ragdoll->IsActive()) return;
    _ragdoll->GetTransform().SetLocalRotation(engine::Quaternion::Identity);
    ResetRagdoll();
    _animator->Step(engine::Time::Delta());
}

void RagdollAnimator::ResetRagdoll() {
    _ragdoll->GetTransform().SetLocalPosition(engine::Vector3::Zero);
    _ragdoll->SetActive(false, 0);
    _ragdoll->SetVelocity(engine::Vector3::Zero);
}

void RagdollAnimator::BlendToAnimator() {
    ResetRagdoll();
    CacheBodyParts();
    engine::StopRoutine(_blending);
    // The direction is taken here, before the routine first steps the animator, so it's that of
    // the lying body.
    _blending = engine::StartRoutine(this, Blend(LookDirection()));
}

void RagdollAnimator::CacheBodyParts() {
    // The list is built at the first blend and kept; only the poses are cached again each time.
    if (_bodyParts.empty())
        for (engine::Transform* bone : _ragdoll->Hips()->Owner().AllBelow<engine::Transform>(true))
            if (bone->Owner().Tag() == _bodyPartTag)
                _bodyParts.emplace_back(*bone, bone != &_ragdoll->Hips()->GetTransform());
    for (RagdollBodyPart& part : _bodyParts) part.Cache();
}

engine::Vector3 RagdollAnimator::LookDirection() const {
    auto place = [this](engine::HumanBone bone) { return _animator->Bone(bone)->Position(); };
    const engine::Vector3 feet = (place(engine::HumanBone::LeftFoot) + place(engine::HumanBone::RightFoot)) / 2;
    const engine::Vector3 up = place(engine::HumanBone::Head) - feet;
    // Dropping the height leaves the heading: a head at (1, 0.2, 3) and feet around (1, 0, 1) give
    // (0, 0, 2).
    return {up.x, 0, up.z};
}

void RagdollAnimator::TurnTo(const engine::Vector3& lyingDirection) {
    const engine::Vector3 now = LookDirection();
    if (now == engine::Vector3::Zero || lyingDirection == engine::Vector3::Zero) return;  // upright
    engine::Transform& figure = _animator->GetTransform();
    // Takes away the present heading and puts the lying one in its place. If the two are equal,
    // they cancel out and the rotation stays.
    figure.SetRotation(figure.Rotation() * engine::Quaternion::LookRotation(lyingDirection) *
                       engine::Quaternion::LookRotation(now).Inverse());
}

engine::Routine RagdollAnimator::Blend(engine::Vector3 lyingDirection) {
    // With a blend time of 0.5 and frames of 0.2 seconds, the parts are 0.4, 0.8 and, clamped, 1.
    // A time of 0 skips the loop, so nothing is divided by it.
    for (float progress = 0; progress < _blendTime;) {
        progress += engine::Time::Delta();
        _animator->Step(engine::Time::Delta());
        if (_keepCharacterLookToRagdoll) TurnTo(lyingDirection);
        // Has to follow the step and the turn: the step writes the pose to blend towards, and
        // turning the figure afterwards would carry the blended bones along.
        for (const RagdollBodyPart& part : _bodyParts) part.Blend(engine::Clamp01(progress / _blendTime));
        co_yield engine::NextFrame{};
    }
    _animator->SetEnabled(true);
}

REGISTER_TYPE(RagdollAnimator)

}  // namespace game
