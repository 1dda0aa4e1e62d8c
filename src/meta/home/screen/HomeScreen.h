#pragma once

#include "engine/core/Task.h"
#include "ui/screens/UIScreen.h"

#include <functional>

namespace engine {
class Button;
}

namespace home {

/// The player's home, from which he leaves for a level.
class HomeScreen final : public ui::UIScreen<HomeScreen> {
public:
    /// A home that is new to the player keeps him for a while, before he sees the city again.
    static bool ShouldGoToHome();
    /// Downloads it first, if need be. `closed` comes when the player leaves, `failed` instead of all others.
    static void ShowCurrentHome(std::function<void()> closed, std::function<void(HomeScreen&)> shown,
                                std::function<void()> failed = {});

protected:
    void OnLoaded() override;

private:
    static engine::Task<> ShowAsync(Options options);
    void OnPlay();

    engine::Ref<engine::Button> _playButton;

    FIELDS(HomeScreen, _playButton)
};

}  // namespace home
