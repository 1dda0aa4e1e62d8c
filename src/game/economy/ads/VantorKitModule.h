#pragma once

namespace framework {
class AppHostBuilder;
}

namespace game {

/// Brings the publisher's kit into the start of the program, which waits until the kit is ready: it has the texts, lays
/// its windows above those of the game, and hears of every purchase.
void AddVantorKit(framework::AppHostBuilder& builder);

}  // namespace game
