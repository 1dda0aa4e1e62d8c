#pragma once

#include "engine/ui/Image.h"
#include "meta/map/MapButtonBase.h"

namespace home {

/// A pin of the home map, with an icon.
class MapButtonBase : public meta::MapButtonBase {
public:
    void SetIcon(engine::Sprite* sprite, engine::Vector2 offset = {});
    /// Gives the icon the size of its sprite in canvas units.
    void SetIconNativeSize();

protected:
    void PlayScaleFx() override;

private:
    bool _enableIdleAnimation = false;
    engine::Ref<engine::Image> _icon;

    FIELDS(MapButtonBase, _enableIdleAnimation, _icon)
};

}  // namespace home
