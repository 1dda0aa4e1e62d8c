#pragma once

#include "engine/data/FieldMacros.h"
#include "game/economy/gifts/HomeBox.h"

namespace game {

/// The box in which the gifts arrive at home. Its content lists the whole catalogue, of which it keeps the items that
/// the player has collected. Every tap hands one out, also the tap that opens it.
///
/// Template: `gifts/HomeScreenBox`.
class HomeScreenBox final : public HomeBox {
public:
    void InitBox() override;
    /// The box is shut at every visit.
    void OpenWithoutAnimation() override {}
    void OnClick(engine::Vector2 screenPosition) override;

private:
    void PlayOpenBoxFeedback() override;

    FIELDS(HomeScreenBox)
};

}  // namespace game
