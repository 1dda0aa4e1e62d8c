#pragma once

#include "devconsole/core/IDevConsole.h"
#include "devconsole/core/dashboard/FloatingWidget.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/maths/Vector.h"
#include "engine/tasks/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <optional>
#include <string_view>

namespace devconsole {

/// Counts frames over intervals of real time.
class FpsMeasurement {
public:
    /// `now` is the real time in seconds.
    explicit FpsMeasurement(double now = 0) : _intervalStart(now) {}

    /// True when the frame has completed an interval of that many seconds.
    bool AddFrame(float frameTime, double now, float interval);
    /// Starts the mean at the last interval's rate.
    void StartMean() { _mean = _peak; }

    /// The rate of the last completed interval.
    float Peak() const { return _peak; }
    /// An exponential moving average; none before StartMean.
    std::optional<float> Mean() const { return _mean; }

private:
    int _framesCount = 0;
    float _time = 0;
    double _intervalStart;
    float _peak = 0;
    std::optional<float> _mean;
};

/// A floating panel with the current frame rate and its mean.
class FpsMeterOverlay final : public FloatingWidget {
public:
    static constexpr std::string_view OverlayVisibleKey = "FpsMeter.OverlayVisible";
    static constexpr std::string_view PositionKey = "FpsMeter.Position";

    FpsMeterOverlay();
    void Init(IDevConsoleDesigner& designer);

    // Call before Init.
    FpsMeterOverlay& SetOverlayVisibleByDefault(bool visible);  ///< unused
    FpsMeterOverlay& SetDefaultPosition(engine::Vector2 position, engine::Vector2 anchor = Center);

    /// Darkens the background; it fades back during the last of the seconds.
    void HighlightBackground(float duration) { _backgroundFadeTime = duration; }
    void ResetMesurement();

    void OnPointerDown(engine::PointerData& /*pointer*/) override { HighlightBackground(10'000); }
    void OnPointerUp(engine::PointerData& /*pointer*/) override { HighlightBackground(3); }

protected:
    void OnEnable() override;
    void LateUpdate() override;

private:
    engine::Routine StartMeanLater();
    void UpdateView();

    engine::Ref<engine::Image> _background;
    engine::Ref<engine::Text> _peakFpsView, _meanFpsView;
    float _measurementInterval = 0.5f;  ///< seconds
    float _backgroundNormalAlpha = 1;
    float _backgroundFadeTime = 0;
    FpsMeasurement _measurement;

    FIELDS(FpsMeterOverlay, _background, _peakFpsView, _meanFpsView, _measurementInterval)
};

/// Puts the meter on the overlay and its toggle into the toolbar.
FpsMeterOverlay& AddFpsMeterOverlay(IDevConsoleDesigner& designer);

}  // namespace devconsole
