#pragma once

#include "engine/tasks/Task.h"

#include <functional>

namespace framework {

class AppHostBuilder;

/// Signs the player in to the phone's games platform during start-up, and waits for the answer; cloud saves use that
/// identity. A refusal doesn't stop the start. Without such a platform the local user is signed in, if `isWanted` is
/// missing or returns true.
void AddPlatformSignIn(AppHostBuilder& builder, std::function<bool()> isWanted = {});

/// Asks the platform who is signed in, and waits for the answer, whatever it is.
engine::Task<> AuthenticateLocalUserAsync(engine::CancellationToken token);

}  // namespace framework
