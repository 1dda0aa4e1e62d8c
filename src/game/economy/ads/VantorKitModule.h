#pragma once

namespace framework {
class AppHostBuilder;
}

namespace game {

/// Adds the publisher's SDK to the start-up, which waits for it for up to five seconds. Registers the SDK's
/// localization provider, raises its canvases above the game's screens, and reports successful purchases to it.
void AddVantorKit(framework::AppHostBuilder& builder);

}  // namespace game
