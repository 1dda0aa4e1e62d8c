#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"

namespace city {
class NavigationController;
}

namespace home {

class HomeMap;

/// For testers: a Ctrl+click on the map sends the player's character there.
class NavigationControllerDebug final : public engine::Component, public engine::IPointerClick {
public:
    void Initialize(HomeMap& map, city::NavigationController& navigationController);
    void OnPointerClick(engine::PointerData& pointer) override;

private:
    engine::Ref<HomeMap> _map;
    engine::Ref<city::NavigationController> _navigationController;

    FIELDS(NavigationControllerDebug)
};

}  // namespace home
