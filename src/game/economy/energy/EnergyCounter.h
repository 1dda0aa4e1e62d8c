#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace engine {
class Button;
class Canvas;
class Image;
class Text;
}  // namespace engine

namespace game {

class EnergyController;
class EnergyCounterDecreaseFx;
class EnergyTimer;
struct EnergyUpdateOptions;

/// The HUD's energy widget: amount, fill bar and countdown. A tap opens the energy screen.
class EnergyCounter final : public engine::Component {
public:
    /// The widget is shown while the HUD wants it and energy is available.
    void SetVisible(bool visible);
    /// Above the screens, while bought energy flies in.
    void SetOnTop(bool onTop);

    /// The displayed amount, which lags behind the real one while particles fly and the number counts up.
    int EnergyAmount() const { return _energyAmount; }
    void SetEnergyAmount(int amount);

protected:
    void Start() override;

private:
    void UpdateState();
    void OnEnergyAmountChanged(int amount, const EnergyUpdateOptions& options);
    void UpdateView(bool animated);
    void DynamicUpdateCounter(const EnergyUpdateOptions& options);
    void CountUp();
    void StopCountUp();
    void DecreaseCounterValue(int difference);

    engine::Ref<engine::Canvas> _counterCanvas;
    engine::Ref<engine::SceneObject> _container;
    engine::Ref<engine::Image> _energyIcon;
    engine::Ref<engine::Button> _button;
    engine::Ref<engine::Text> _counter;
    engine::Ref<engine::Image> _restoreProgress;
    engine::Ref<EnergyTimer> _timer;
    engine::Ref<EnergyCounterDecreaseFx> _decreaseFxTemplate;

    engine::Ref<EnergyController> _energyController;
    engine::Tween _counterTween;
    engine::Tween _progressTween;
    engine::Ref<EnergyCounterDecreaseFx> _decreaseFx;
    int _energyAmount = -1;
    bool _isVisible = true;

    FIELDS(EnergyCounter, _counterCanvas, _container, _energyIcon, _button, _counter, _restoreProgress, _timer,
           _decreaseFxTemplate)
};

}  // namespace game
