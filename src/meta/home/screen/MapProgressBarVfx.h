#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/tween/Sequence.h"

#include <functional>
#include <vector>

namespace home {

/// Stars that burst out of one point and then fly, one after another, to a second point.
class MapProgressBarVfx final : public engine::Component {
public:
    static constexpr float Delay = 0.06f;        ///< seconds between two stars
    static constexpr std::size_t Capacity = 20;  ///< idle stars that are kept

    /// `spawn` is local to `parent` (null: this object), `target` is in the world. The callback comes when the last
    /// star has arrived. The returned sequence is only a short pause: the stars fly independently of it.
    engine::Sequence Play(int count, const engine::Vector3& spawn, const engine::Vector3& target,
                          std::function<void()> callback = {}, engine::Transform* parent = nullptr);

protected:
    void OnDestroy() override;

private:
    engine::Transform& TakeParticle(engine::Transform& parent);
    void ReturnParticle(engine::Transform& particle);

    engine::Asset<engine::SceneObject> _vfxParticleTemplate;  ///< its first child is the visible part
    float _radiusMin = 200;
    float _radiusMax = 300;

    std::vector<engine::Ref<engine::Transform>> _particles;  ///< idle

    FIELDS(MapProgressBarVfx, _vfxParticleTemplate, _radiusMin, _radiusMax)
};

}  // namespace home
