/*
 * Gives the rest of the UI one access point to the HUD's canvas, scale, transit shadow and
 * currency counters. On waking it pairs each currency definition with the control at the same
 * index, and the two getters later look them up by that index. Fades are passed on to the shadow,
 * which gets the callback and the delay.
 */
#include "ui/screens/HudManager.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/ui/Canvas.h"
#include "ui/controls/images/UIShadow.h"
#include "ui/controls/values/CurrencyControl.h"

namespace ui {

REGISTER_TYPE(HudManager)

void HudManager::Awake() {
    // With unequal lists no control is initialised at all, since the pairs could be shifted
    // against each other.
    if (_currencyDefinitions.size() != _currencyControls.size()) {
        engine::Log::Error("HUD Manager: Wrong currencies setup. Each definition should be paired with a control!",
                           this);
        return;
    }
    for (std::size_t i = 0; i < _currencyControls.size(); ++i) _currencyControls[i]->Init(*_currencyDefinitions[i], 0);
}

engine::Canvas& HudManager::Canvas() const { return *_canvas; }
engine::CanvasScaler& HudManager::CanvasScaler() const { return *_canvasScaler; }
engine::RectTransform& HudManager::RootTransform() const { return *_rootTransform; }
engine::RectTransform& HudManager::OverlayRootTransform() const { return *_overlayRootTransform; }
float HudManager::GlobalUIScale() const { return _canvasTransform->LocalScale().x; }

void HudManager::ShowTransitShadow(std::function<void()> callback, float delay) {
    _shadow->Show(std::move(callback), delay, 0.2f);
}
void HudManager::HideTransitShadow(std::function<void()> callback, float delay) {
    _shadow->Hide(std::move(callback), delay);
}
void HudManager::EnableTransitShadow(bool on) { _shadow->Enable(on); }

template <class List>
static auto& At(const List& list, int index) {
    // The sign is tested before the cast, because -1 as a size_t would become a huge index.
    if (index < 0 || index >= static_cast<int>(list.size())) throw engine::OutOfRange("index");
    return *list[static_cast<std::size_t>(index)];
}
const CurrencyDefinition& HudManager::GetCurrencyDefinition(int index) const { return At(_currencyDefinitions, index); }
CurrencyControl& HudManager::GetCurrencyControl(int index) const { return At(_currencyControls, index); }

}  // namespace ui
