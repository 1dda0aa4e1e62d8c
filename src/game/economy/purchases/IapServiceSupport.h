#pragma once

#include "engine/core/Object.h"

namespace ui {
class IAlert;
}

namespace game {

struct PurchaseProductResult;
struct RestorePurchasesResult;

/// What the player sees of the purchase service: the wait for the store, and a message about the result.
namespace IapServiceSupport {

/// Input is off while the store works.
class Wait {
public:
    void Begin(bool showIndicator);
    /// Does nothing without a `Begin`.
    void End();

private:
    bool _hasSuspendedInput = false;
    engine::Ref<ui::IAlert> _indicator;
};

/// Shows the result's message, if the alert flags allow it.
void ShowMessage(const PurchaseProductResult& result, int alerts);
void ShowMessage(const RestorePurchasesResult& result, int alerts);

}  // namespace IapServiceSupport
}  // namespace game
