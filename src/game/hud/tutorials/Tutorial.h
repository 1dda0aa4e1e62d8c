#pragma once

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

#include <concepts>
#include <memory>
#include <utility>

namespace game {

/// The parameters that all tutorial hands share.
struct TutorialBaseParams {
    float Delay = 0;  ///< unscaled seconds until the hand appears
};

/// Base of the tutorial hands. A hand is hidden, waits for its delay, or repeats its gesture; `Show` always starts it
/// anew. Its tweens have the component as their id.
template <std::derived_from<TutorialBaseParams> TParams>
class Tutorial : public engine::Component {
public:
    /// None while the hand is hidden.
    TParams* CurrentParams() const { return _params.get(); }

    /// Without parameters a running gesture goes on.
    void Show(std::unique_ptr<TParams> parameters) {
        if (!parameters) return;
        HideImmediate();
        _params = std::move(parameters);
        if (_params->Delay <= 0) return ShowImpl();
        engine::Tweens::Wait(_params->Delay).SetUnscaled().SetId(this).OnComplete(this, [this] { ShowImpl(); });
    }
    void Hide() { HideImmediate(); }
    void HideImmediate() {
        engine::Tweens::Kill(this);
        Owner().SetActive(false);
        _params = nullptr;
    }

protected:
    /// Activates the hand and starts its endless gesture.
    virtual void ShowImpl() = 0;
    void OnDestroy() override { engine::Tweens::Kill(this); }

private:
    std::unique_ptr<TParams> _params;
};

}  // namespace game
