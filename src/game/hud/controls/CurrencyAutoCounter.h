#pragma once

#include "engine/data/FieldMacros.h"
#include "game/core/data/Currency.h"
#include "game/core/start/DeferredComponent.h"

#include <string>

namespace game {

/// Keeps one HUD counter equal to the amount in the save.
class CurrencyAutoCounter final : public DeferredComponent {
protected:
    void DeferredOnEnable() override;
    void DeferredOnDisable() override;

private:
    void OnCurrencyChanged(int currency, int total, int difference, const std::string& placement);

    Currency _currentcy = Currency::Tickets;

    FIELDS(CurrencyAutoCounter, _currentcy)
};

}  // namespace game
