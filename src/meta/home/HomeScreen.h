#pragma once

#include "ui/screens/UIScreen.h"

#include <functional>

namespace engine {
class Button;
}

namespace game {
class LanguageSelectionController;
}

namespace home {

/// The player's home, from which he leaves for a level.
class HomeScreen final : public ui::UIScreen<HomeScreen> {
public:
    /// A home that is new to the player keeps him for a while, before he sees the city again.
    static bool ShouldGoToHome();
    /// `closed` comes when the player leaves.
    static void ShowCurrentHome(std::function<void()> closed, std::function<void(HomeScreen&)> shown);

protected:
    void OnLoaded() override;

private:
    void OnPlay();

    engine::Ref<engine::Button> _playButton;
    engine::Ref<game::LanguageSelectionController> _languages;

    FIELDS(HomeScreen, _playButton, _languages)
};

}  // namespace home
