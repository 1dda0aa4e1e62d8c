/*
 * Defines a map pin and the data its states draw from: the owner hands over a config, picks the
 * state, and listens for taps.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/images/Sprite.h"
#include "engine/time/DateTime.h"
#include "game/core/data/LevelSettings.h"
#include "meta/events/elements/DynamicElement.h"
#include "meta/events/elements/EventScreenLevelElementConfig.h"
#include "ui/controls/buttons/ZephraButton.h"

#include <memory>

namespace events {

using Map2DObjectStateType = EventScreenElementStateType;

// `CityMap2D` fills in all of it for every pin, whichever state the pin is going to show.
struct Map2DObjectConfig {
    engine::Asset<engine::Sprite> characterIcon;
    int starsCount = 0;
    engine::DateTime nextLevelUnlockDateTime;
};

/// One level's pin on a `CityMap2D`. Only the active level's pin can be tapped. The template is `events/Pin`.
class Map2DObject final : public ConfigurableDynamicElement<Map2DObjectStateType, Map2DObjectConfig> {
public:
    using Config = Map2DObjectConfig;

    // Carries the pin, so that one handler can serve many pins.
    engine::Event<Map2DObject&> ObjectClicked;
    std::shared_ptr<game::LevelSettings> LinkedLevelSettings;

protected:
    void Awake() override;

private:
    engine::Ref<ui::ZephraButton> _button;

    FIELDS(Map2DObject, _button)
};

}  // namespace events
