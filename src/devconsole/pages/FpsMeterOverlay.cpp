/*
 * Measures the frame rate and shows it with a running mean in a floating panel. LateUpdate feeds
 * each frame to FpsMeasurement and refreshes the texts only when an interval is complete. Enabling
 * the panel starts a new measurement, whose mean stays empty until the warm-up routine starts it.
 */
#include "devconsole/pages/FpsMeterOverlay.h"

#include "devconsole/core/InternalResources.h"
#include "engine/data/Types.h"
#include "engine/maths/Numbers.h"
#include "engine/text/Culture.h"
#include "engine/time/Time.h"

#include <utility>

namespace devconsole {

constexpr float meanWeight = 0.25f;
constexpr float warmUpSeconds = 2;  ///< the first intervals include loading, and would spoil the mean
constexpr float highlightedAlpha = 0.7f;

bool FpsMeasurement::AddFrame(float frameTime, double now, float interval) {
    ++_framesCount;
    _time += frameTime;
    if (_time < interval) return false;
    // The next interval starts at the moment this one ends, so no real time is lost between them.
    const double elapsed = now - std::exchange(_intervalStart, now);
    // 30 frames in 0.5 s give 60. If the clock has not moved, the bare frame count avoids a
    // division by zero.
    _peak = static_cast<float>(elapsed > 0 ? _framesCount / elapsed : _framesCount);
    // Each interval moves the mean a quarter of the way: from 60, a rate of 40 leads to 55.
    if (_mean) *_mean += (_peak - *_mean) * meanWeight;
    _framesCount = 0;
    _time = 0;
    return true;
}

FpsMeterOverlay& AddFpsMeterOverlay(IDevConsoleDesigner& designer) {
    auto& meter = InternalResources::CreateFromResource<FpsMeterOverlay>("FpsMeter/FpsMeterOverlay");
    designer.Overlay().AddWidget(meter);
    designer.AddInitializeAction([&meter](IDevConsoleDesigner& ready) { meter.Init(ready); });
    return meter;
}

FpsMeterOverlay::FpsMeterOverlay() : FloatingWidget(OverlayVisibleKey, PositionKey) {
    SetDefaultPosition({150, 100}, {0, 0});
}

void FpsMeterOverlay::Init(IDevConsoleDesigner& designer) {
    // LateUpdate fades back to this alpha, so it has to be read before any highlight changes the
    // background.
    _backgroundNormalAlpha = _background->Alpha();
    InitFloating(designer, "FPS");
}

FpsMeterOverlay& FpsMeterOverlay::SetOverlayVisibleByDefault(bool visible) {
    SetVisible(visible);
    return *this;
}

FpsMeterOverlay& FpsMeterOverlay::SetDefaultPosition(engine::Vector2 position, engine::Vector2 anchor) {
    SetPosition(position, anchor);
    return *this;
}

void FpsMeterOverlay::ResetMesurement() { _measurement = FpsMeasurement(engine::Time::Real()); }

void FpsMeterOverlay::OnEnable() {
    ResetMesurement();
    UpdateView();
    engine::StartRoutine(this, StartMeanLater());
}

engine::Routine FpsMeterOverlay::StartMeanLater() {
    co_yield engine::RealSeconds{warmUpSeconds};
    _measurement.StartMean();
}

void FpsMeterOverlay::LateUpdate() {
    const float frameTime = engine::Time::UnscaledDelta();
    if (_backgroundFadeTime > 0) {
        _backgroundFadeTime -= frameTime;
        // The remaining seconds are the blend factor: with 0.25 s left, the alpha is a quarter of
        // the way from normal to highlighted.
        _background->SetAlpha(engine::Lerp(_backgroundNormalAlpha, highlightedAlpha, _backgroundFadeTime));
    }
    if (_measurement.AddFrame(frameTime, engine::Time::Real(), _measurementInterval)) UpdateView();
}

void FpsMeterOverlay::UpdateView() {
    const engine::Culture& culture = engine::Culture::Current();
    const std::optional<float> mean = _measurement.Mean();
    _peakFpsView->SetValue(culture.Fixed(_measurement.Peak(), 1));
    _meanFpsView->SetValue(mean ? culture.Fixed(*mean, 1) : "-");
}

REGISTER_TYPE(FpsMeterOverlay)

}  // namespace devconsole
