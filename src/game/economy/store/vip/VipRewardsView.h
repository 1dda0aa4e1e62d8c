#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace ui {
class LocalizedTextModule;
}

namespace game {

/// The list of a subscriber's advantages. Each text lies in a row of its own, which is hidden if the settings give no
/// such advantage.
class VipRewardsView final : public engine::Component {
protected:
    void OnEnable() override;

private:
    engine::Ref<ui::LocalizedTextModule> _gems;
    engine::Ref<ui::LocalizedTextModule> _stars;
    engine::Ref<ui::LocalizedTextModule> _energy;

    FIELDS(VipRewardsView, _gems, _stars, _energy)
};

}  // namespace game
