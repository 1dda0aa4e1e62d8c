#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

/// The home's level and experience, as the HUD shows them on the city map. Inactive in the scene.
class CityHomeProgressBar final : public engine::Component {
public:
    /// Stays hidden until the player has a home.
    void SetVisible(bool visible);

protected:
    void OnEnable() override;

private:
    engine::Ref<engine::Image> _progressBarFillFront;
    engine::Ref<engine::Text> _levelText;

    FIELDS(CityHomeProgressBar, _progressBarFillFront, _levelText)
};

}  // namespace game
