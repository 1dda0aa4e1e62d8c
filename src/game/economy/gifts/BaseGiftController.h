#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"
#include "game/core/data/GiftType.h"

#include <functional>
#include <string>

namespace engine {
class Text;
}

namespace game {

/// Shows on the result screen how full the next gift is, and opens it. The screen calls `SetGift`, `SetProgress`,
/// `SetProgressWithAnimation` and, once the gift is granted, `OpenGiftBoxWithAnimation`. Callbacks die with the view.
class BaseGiftController : public engine::Component {
public:
    using Action = std::function<void()>;

    engine::Text* Caption() const;
    engine::Text* ProgressView() const;
    /// False: the percentage label belongs to the screen, which has to show it.
    virtual bool IsProgressViewEmbedded() const = 0;

    virtual void SetGift(GiftType type) = 0;
    /// From 0 to 1.
    float Progress() const { return _progress; }
    void SetProgress(float progress);
    /// Celebrates a gift that becomes full. The callback comes 0.3 seconds after the fill.
    void SetProgressWithAnimation(float giftProgress, float delay, float duration, Action callback = {});
    virtual void OpenGiftBoxWithAnimation(Action callback) = 0;

protected:
    virtual void OnProgressChanged(float progress) = 0;
    virtual void ShowCompleteFx() = 0;

    /// None, with a warning, when the template is missing.
    static engine::SceneObject* LoadGift(GiftType type, GiftViewType view);
    void ShowGiftTitle(const std::string& title);
    /// A white flash through the setter, from 0 to 1 and back.
    void Blink(const std::function<void(float)>& setIntensity);
    /// Spins the object for ever.
    engine::Routine RotateFxRoutine(engine::Ref<engine::Transform> target);

private:
    engine::Ref<engine::Text> _caption;       ///< optional; gets the title of a full gift
    engine::Ref<engine::Text> _progressView;  ///< optional
    engine::Vector3 _rotationAxis = engine::Vector3::Up;
    float _rotationAngularSpeed = 45;  ///< degrees per second

    float _progress = 0;

    FIELDS(BaseGiftController, _caption, _progressView, _rotationAxis, _rotationAngularSpeed)
};

}  // namespace game
