#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "framework/config/Singleton.h"

#include <functional>
#include <vector>

namespace engine {
class Canvas;
class CanvasScaler;
class RectTransform;
}  // namespace engine

namespace ui {

class CurrencyControl;
class CurrencyDefinition;
class UIShadow;

/// Base of the HUD: the currency counters, the shadow that covers screen transitions, and the roots for the game's own
/// widgets. The game derives its own class from it.
class HudManager : public framework::Singleton<HudManager> {
public:
    engine::Canvas& Canvas() const;
    engine::CanvasScaler& CanvasScaler() const;           ///< unused
    engine::RectTransform& RootTransform() const;         ///< unused
    engine::RectTransform& OverlayRootTransform() const;  ///< unused
    float GlobalUIScale() const;                          ///< unused

    /// The callback comes when the screen is dark.
    virtual void ShowTransitShadow(std::function<void()> callback = {}, float delay = 0);
    virtual void HideTransitShadow(std::function<void()> callback = {}, float delay = 0);
    /// Shows or hides the shadow at once, also during a fade.
    void EnableTransitShadow(bool on);  ///< unused

    /// `index` is the currency's value; throws OutOfRange.
    const CurrencyDefinition& GetCurrencyDefinition(int index) const;
    CurrencyControl& GetCurrencyControl(int index) const;

protected:
    void Awake() override;

private:
    engine::Ref<engine::Canvas> _canvas;
    engine::Ref<engine::CanvasScaler> _canvasScaler;
    engine::Ref<engine::RectTransform> _canvasTransform;
    engine::Ref<engine::RectTransform> _rootTransform;
    engine::Ref<engine::RectTransform> _overlayRootTransform;
    std::vector<engine::Asset<CurrencyDefinition>> _currencyDefinitions;
    std::vector<engine::Ref<CurrencyControl>> _currencyControls;
    engine::Ref<UIShadow> _shadow;

    FIELDS(HudManager, _canvas, _canvasScaler, _canvasTransform, _rootTransform, _overlayRootTransform,
           _currencyDefinitions, _currencyControls, _shadow)
};

}  // namespace ui
