#pragma once

namespace framework {
class AppHostBuilder;
}

namespace ui {

/// Brings what every screen counts on into the start of the program: input, alerts, texts, sound, vibration, adverts.
/// What the game has brought itself stays. Sound and vibration are set as the player left them.
void AddZephraTools(framework::AppHostBuilder& builder);

}  // namespace ui
