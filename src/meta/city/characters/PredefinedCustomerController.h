#pragma once

#include "engine/images/Sprite.h"
#include "engine/scene/Transform.h"
#include "meta/city/characters/CustomerController.h"

#include <string>

namespace city {

/// A character with an identity: the player, a partner, a customer or an event's host.
class PredefinedCustomerController final : public CustomerController {
public:
    const std::string& Id() const { return _id; }
    /// The localization key of the display name. `Name` is the scene object's name, as on every component.
    const std::string& NameKey() const { return _name; }
    engine::Sprite* Icon() const { return _icon.Get(); }
    /// The parent of a carried box.
    engine::Transform* ContainerHolder() const { return _containerHolder.Get(); }

private:
    std::string _id;
    std::string _name;
    engine::Asset<engine::Sprite> _icon;
    engine::Ref<engine::Transform> _containerHolder;

    FIELDS(PredefinedCustomerController, _id, _name, _icon, _containerHolder)
};

}  // namespace city
