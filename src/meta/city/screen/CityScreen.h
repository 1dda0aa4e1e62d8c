#pragma once

#include "ui/screens/UIScreen.h"

#include <functional>
#include <memory>

namespace game {
struct LevelSettings;
}
namespace engine {
class Button;
}

namespace city {

/// The city, where the player chooses what to do next.
class CityScreen final : public ui::UIScreen<CityScreen> {
public:
    /// Makes a level the one to be played. A replay begins anew and pays less.
    static void SetCurrentLevel(const std::shared_ptr<game::LevelSettings>& level, bool replay);

protected:
    void OnLoaded() override;

private:
    void OnPlay();
    void Play(const std::shared_ptr<game::LevelSettings>& level, bool replay);

    engine::Ref<engine::Button> _playButton;
    engine::Ref<engine::Button> _vipButton;  ///< seen while a special order waits

    FIELDS(CityScreen, _playButton, _vipButton)
};

/// Opens a city by the name of its scene.
namespace LocationSelector {

void LoadLocation(const std::string& screenName, std::function<void(CityScreen&)> shown,
                  std::function<void()> failed = {});

}  // namespace LocationSelector
}  // namespace city
