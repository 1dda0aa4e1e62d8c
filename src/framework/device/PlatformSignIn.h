#pragma once

#include <functional>

namespace framework {

class AppHostBuilder;

/// The start signs the player in to the phone's platform of games, whose identity the cloud saves use, and waits for
/// its answer. It goes on without a player when that is refused. Where there is no such platform, the phone's own user
/// does, if `isWanted` says so or is missing.
void AddPlatformSignIn(AppHostBuilder& builder, std::function<bool()> isWanted = {});

}  // namespace framework
