#pragma once

#include "meta/home/shop/MapObjectModifierItem.h"

namespace home {

/// The card of a skin won in a special event: a tap takes it for free.
class SpecialEventSkinItem final : public MapObjectModifierItem {
protected:
    void Awake() override;
    void UpdateView() override;

private:
    engine::Ref<engine::SceneObject> _selectStateHolder;  ///< shown while the skin is not selected
    engine::Ref<ui::ZephraButton> _selectButton2;

    FIELDS(SpecialEventSkinItem, _selectStateHolder, _selectButton2)
};

}  // namespace home
