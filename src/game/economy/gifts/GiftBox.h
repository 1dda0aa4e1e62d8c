#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Color.h"
#include "engine/scene/Component.h"

#include <functional>
#include <vector>

namespace engine {
class Animator;
class ParticleSystem;
class Renderer;
}  // namespace engine

namespace game {

/// A wrapped 3D box on a screen. Its shader fills it with colour from below; its animator lets it wiggle and open.
class GiftBox final : public engine::Component {
public:
    using Action = std::function<void()>;

    /// How far the colour has risen, 0 to 1.
    float Progress() const { return _progress; }
    void SetProgress(float progress);
    /// The tint of a box that isn't full yet.
    engine::Color ProgressionTint() const { return _progressionTint; }  ///< unused
    void SetProgressionTint(const engine::Color& tint);                 ///< unused
    void SetFilled(bool filled);
    /// A white flash, 0 to 1.
    float OverlayIntensity() const { return _overlayIntensity; }  ///< unused
    void SetOverlayIntensity(float intensity);
    bool Visible() const;  ///< unused
    void SetVisible(bool visible);

    void PlayIdle();
    /// `openVfx` comes when the lid flies off, `openCallback` when the box is out of the way; each at most once.
    void PlayOpen(bool jumpOn, Action openVfx, Action openCallback);
    // Events of the open clips.
    void DoOpenVfx();
    void DoOpenCallback();

protected:
    void Awake() override { SetFilled(false); }
    void LateUpdate() override;

private:
    void SetShaderValue(const char* name, float value);

    std::vector<engine::Ref<engine::Renderer>> _renderers;  ///< body and lid
    engine::Ref<engine::Animator> _animator;
    engine::Ref<engine::ParticleSystem> _idleVfx;  ///< optional
    engine::Color _progressionTint{0.5f, 0.5f, 0.5f, 1};
    float _topBound = 250, _bottomBound = -250;  ///< of the fill, in local units

    float _progress = 0;
    float _overlayIntensity = 0;
    bool _isFilled = false;
    Action _openVfx, _openCallback;

    FIELDS(GiftBox, _renderers, _animator, _idleVfx, _progressionTint, _topBound, _bottomBound)
};

}  // namespace game
