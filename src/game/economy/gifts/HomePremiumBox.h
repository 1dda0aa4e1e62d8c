#pragma once

#include "engine/data/FieldMacros.h"
#include "game/economy/gifts/HomeBox.h"

namespace game {

/// A box at home whose items are offered one by one through the premium popup. An item that was paid for once comes out
/// for free ever after.
///
/// Template: `gifts/HomePremiumBox`.
class HomePremiumBox final : public HomeBox {
public:
    void OnClick(engine::Vector2 screenPosition) override;

private:
    bool TryShowOwnedStuff();
    void HandOutPremiumStuff();

    FIELDS(HomePremiumBox)
};

}  // namespace game
