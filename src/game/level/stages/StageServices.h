#pragma once

#include "engine/maths/Vector.h"
#include "framework/device/HapticService.h"
#include "game/core/effects/FXManager.h"

#include <string>

namespace game {

class GameHudManager;
class RoomProgressPanel;

/// The services that stages and their objects use. Adverts, haptics and effects are optional: without their service the
/// call does nothing.
namespace StageServices {

GameHudManager& Hud();
RoomProgressPanel& Progress();
/// Hides the complete button and the next button.
void HideCompleteButtons();
/// The running level's name in analytics.
std::string LevelName();

void ShowInterstitial(const std::string& placement);
/// Counts one snap, and asks for an interstitial at every `MinimumSnapsBeforeAds`-th.
void CountSnapForAds(int& snaps, const std::string& placement);
void ShowBanner();
void PlayHaptic(framework::HapticFeedbackType type);
void PlayEffect(const engine::Vector3& position, FXType type, float delay = 0);
/// Plays a random snap sound.
void PlaySnapFeedback();

}  // namespace StageServices

}  // namespace game
