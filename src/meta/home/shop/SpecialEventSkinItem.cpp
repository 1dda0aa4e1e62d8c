/*
 * Adds a second select button that runs the inherited click handler, and hides its holder while
 * the skin is selected.
 */
#include "meta/home/shop/SpecialEventSkinItem.h"

#include "engine/data/Types.h"

namespace home {

void SpecialEventSkinItem::Awake() {
    MapObjectModifierItem::Awake();
    _selectButton2->Clicked.Add(this, &SpecialEventSkinItem::OnSelectClicked);
}

void SpecialEventSkinItem::UpdateView() {
    MapObjectModifierItem::UpdateView();
    _selectStateHolder->SetActive(!IsSelected());
}

REGISTER_TYPE(SpecialEventSkinItem)

}  // namespace home
