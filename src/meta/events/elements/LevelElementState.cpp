/*
 * Keeps the config for the derived states and switches the parts they share. SetActive reads the
 * stored copy, so Initialize has to run first.
 */
#include "meta/events/elements/LevelElementState.h"

namespace events {

void LevelElementState::Initialize(const EventScreenLevelElementConfig& config) {
    _config = config;
    if (_preview) _preview->SetSprite(config.levelPreview.Get());
}

void LevelElementState::SetActive(bool active) {
    Owner().SetActive(active);
    _button->SetInteractable(active);
    _rewardContainer->SetActive(_config.reward != nullptr);
    // A state without a preview image stops here, so `_emptyPreview` is needed only alongside
    // `_preview`.
    if (!_preview) return;
    _preview->Owner().SetActive(_config.levelPreview.Get() != nullptr);
    _emptyPreview->SetActive(_config.levelPreview.Get() == nullptr);
}

}  // namespace events
