/*
 * Completes the options of a currency flight from the HUD's counter and then hands them to
 * `IconFlight::Play`. A parent or target given by the caller is kept.
 */
#include "game/hud/controls/FlyingCurrencyFx.h"

#include "engine/ui/Image.h"
#include "game/hud/controls/ParticlesPools.h"
#include "ui/controls/values/CurrencyControl.h"
#include "ui/screens/HudManager.h"

namespace game {

int FlyingCurrencyFx::GetParticlesCountFor(int value, Currency currency) {
    // An icon stands for 100 gems or 10 of another currency: 2000 gems and 200 tickets both give
    // 20 icons.
    return IconFlight::GetParticlesCountFor(value, currency == Currency::Gems ? 100 : 10);
}

void FlyingCurrencyFx::Show(ShowOptions options) {
    IconFlight& flight = options.Flight;
    if (flight.ParticlesCount < 1)
        flight.ParticlesCount = GetParticlesCountFor(options.CurrencyAmount, options.Currency);

    engine::Asset<engine::Sprite> icon;
    // Without a HUD, a flight lacking a parent or target has no icons, and `Play` calls its
    // `Callback` at once.
    if (const ui::HudManager* hud = ui::HudManager::Instance()) {
        const int index = static_cast<int>(options.Currency);
        const engine::Ref<ui::CurrencyControl> counter = &hud->GetCurrencyControl(index);
        icon = hud->GetCurrencyDefinition(index).Icon;
        if (!flight.Parent) flight.Parent = &counter->GetTransform();
        if (!flight.TargetPosition) flight.TargetPosition = counter->Image().GetTransform().Position();
        // This replaces a `SetOnTop` that the caller has set.
        if (options.SetCurrencyControlOnTop)
            flight.SetOnTop = [counter](bool onTop) {
                if (counter) counter->SetOnTop(onTop);
            };
    }
    flight.Play(std::make_shared<SpriteParticlesPool>("CurrencyParticle", icon));
}

}  // namespace game
