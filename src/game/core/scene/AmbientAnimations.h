#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <vector>

namespace game {

/// Something that grass bends away from.
class GrassAgent final : public engine::Component {
    FIELDS(GrassAgent)
};

/// Passes the positions of all grass agents to the grass shader.
class Grass final : public engine::Component {
public:
    static constexpr int ArraySize = 64;

protected:
    void Update() override;

private:
    FIELDS(Grass)
};

/// Plays one clip after another, rarely the same twice.
class LoopAnimations final : public engine::Component {
protected:
    void OnEnable() override { PlayNext(); }

private:
    void PlayNext();
    engine::Ref<engine::AnimationClip> GetNextAnimation();

    std::vector<engine::Asset<engine::AnimationClip>> _clips;
    engine::Ref<engine::AnimationClip> _last;

    FIELDS(LoopAnimations, _clips)
};

}  // namespace game
