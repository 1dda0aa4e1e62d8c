#pragma once

namespace framework {

class AppHostBuilder;

/// The start signs the player in to the phone's platform of games, whose identity the cloud saves use, and waits for
/// its answer. It goes on without a player when that is refused.
void AddPlatformSignIn(AppHostBuilder& builder);

}  // namespace framework
