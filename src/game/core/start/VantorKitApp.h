#pragma once

namespace game::VantorKitApp {

/// Starts the publisher's kit. Its settings reach the game at once, and again whenever they change.
void Init();
/// Puts changed settings over the game's own; does nothing while none have come.
void ApplyRemoteConfig();

}  // namespace game::VantorKitApp
