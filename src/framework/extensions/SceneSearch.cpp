#include "framework/extensions/SceneSearch.h"

#include "engine/animation/Animator.h"
#include "engine/core/Log.h"

namespace framework {

std::string GetObjectPathWithScene(const engine::SceneObject& object) {
    return (object.Scene() ? object.Scene()->Name() : "") + "/" + object.Path();
}

void LogError(const std::string& message, const engine::SceneObject& object) {
    engine::Log::Error(message + ": " + GetObjectPathWithScene(object), &object);
}

bool AnimationIsFinished(const engine::Animator& animator) {
    return animator.NormalizedTime() > 1 && !animator.InTransition();
}

}  // namespace framework
