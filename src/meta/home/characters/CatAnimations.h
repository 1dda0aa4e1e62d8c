#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <map>
#include <vector>

namespace home {

/// The clips of a cat model.
class CatAnimations final : public engine::Component {
public:
    using Clip = engine::Asset<engine::AnimationClip>;

    static constexpr float RunSpeed = 9;  ///< units per second

    const Clip& Walk() const { return _walk; }
    /// The gallop, authored for `RunSpeed`. A cat without one walks faster.
    const Clip& Run() const { return _run; }
    const std::vector<Clip>& Idle() const { return _idle; }

    /// Null for an empty list. With `exceptLast`, up to five draws are made to avoid the list's previous pick.
    Clip GetRandomAnimation(const std::vector<Clip>& clips, bool exceptLast);

private:
    Clip _walk;
    Clip _run;
    std::vector<Clip> _idle;
    std::map<const std::vector<Clip>*, Clip> _lastAnimations;

    FIELDS(CatAnimations, _walk, _run, _idle)
};

}  // namespace home
