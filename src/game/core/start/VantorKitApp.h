#pragma once

namespace game::VantorKitApp {

/// Starts the publisher's kit. Its remote config is applied at once, and again whenever it changes.
void Init();
/// Applies the remote config to the game's settings; does nothing until one has arrived.
void ApplyRemoteConfig();

}  // namespace game::VantorKitApp
