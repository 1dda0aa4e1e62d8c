#pragma once

#include "engine/images/Sprite.h"
#include "meta/home/map/buttons/MapButtonAnchorBase.h"
#include "meta/home/map/buttons/MapObjectButton.h"

namespace home {

/// Anchors the pin of a map object, and gives it one of three looks.
class MapObjectButtonAnchor final : public MapButtonAnchorBase {
public:
    /// Null before the pin was first shown.
    MapObjectButton* Button() const { return ButtonAs<MapObjectButton>(); }
    engine::Sprite* DefaultIcon() const { return _defaultIcon.Get(); }

    // These do nothing before the pin was first shown.
    void SetDefaultView();
    void SetLockedView(int price);
    void SetSpecialEventView();

private:
    struct View {
        engine::Sprite* Icon;
        engine::Sprite* Background;
        engine::Vector2 IconOffset;
        int Price = 0;
        bool HasFlare = false;
    };
    void SetView(const View& view);

    engine::Asset<engine::Sprite> _defaultIcon, _lockedIcon, _specialEventIcon;
    engine::Asset<engine::Sprite> _defaultBackground, _lockedBackground, _specialEventBackground;

    FIELDS(MapObjectButtonAnchor, _defaultIcon, _lockedIcon, _specialEventIcon, _defaultBackground, _lockedBackground,
           _specialEventBackground)
};

}  // namespace home
