/*
 * Gives an object's pin one of three looks, each described by a View that SetView applies in full.
 * What a look leaves out falls back to price 0 and no flare, so a change of look also clears the
 * former price or flare.
 */
#include "meta/home/map/buttons/MapObjectButtonAnchor.h"

#include "engine/data/Types.h"

namespace home {

void MapObjectButtonAnchor::SetDefaultView() {
    SetView({.Icon = _defaultIcon.Get(), .Background = _defaultBackground.Get()});
}

void MapObjectButtonAnchor::SetLockedView(int price) {
    SetView({.Icon = _lockedIcon.Get(), .Background = _lockedBackground.Get(), .Price = price});
}

void MapObjectButtonAnchor::SetSpecialEventView() {
    SetView({.Icon = _specialEventIcon.Get(),
             .Background = _specialEventBackground.Get(),
             .IconOffset = {0, -5},
             .HasFlare = true});
}

void MapObjectButtonAnchor::SetView(const View& view) {
    MapObjectButton* button = Button();
    // A look set before the pin exists is dropped, not kept for later.
    if (!button) return;
    button->SetIcon(view.Icon, view.IconOffset);
    button->SetIconNativeSize();
    button->SetBackground(view.Background);
    button->SetPrice(view.Price);
    button->SetEnableFlareFx(view.HasFlare);
}

REGISTER_TYPE(MapObjectButtonAnchor)

}  // namespace home
