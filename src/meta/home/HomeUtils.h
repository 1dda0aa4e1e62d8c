#pragma once

#include <memory>
#include <string>

namespace home {

class HomeData;
struct HomeSettings;

/// Rules over what is written of the player's homes.
namespace HomeUtils {

/// The home that the player furnishes now, or none in a game without homes.
std::shared_ptr<HomeSettings> GetCurrentHomeSettings();
/// None before the player has been there.
std::shared_ptr<HomeData> GetCurrentHomeData();
/// The first zone that isn't open yet; empty when all are, or when the player hasn't been there.
std::string GetCurrentHomeActiveZoneId();
/// Who has furnished the first home and hasn't seen the second gets back, once, what he has spent there.
void MigrateHome1ProgressToHome2IfNeeded();

}  // namespace HomeUtils
}  // namespace home
