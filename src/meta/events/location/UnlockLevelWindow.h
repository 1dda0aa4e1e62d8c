#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/layout/RectTransform.h"
#include "game/economy/gifts/GiftsScreenItem.h"
#include "meta/events/data/SpecialEventViewContent.h"
#include "meta/events/location/SpecialEventLocation.h"
#include "ui/controls/buttons/RewardedVideoButtonModule.h"
#include "ui/controls/buttons/ZephraButton.h"
#include "ui/localization/LocalizedTextModule.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace events {

/// The card of a level that is locked by time: its preview, reward and countdown, and the ways to open it sooner.
/// Tickets unlock it, or a video where purchases are switched off; other videos shorten the wait.
class UnlockLevelWindow final : public engine::Component {
public:
    static constexpr const char* NextLevelUnlockPlacement = "SpecialEventNextLevelUnlock";

    /// Chooses the buttons for this visit of the screen, and leaves the window hidden.
    void Initialize(std::function<void()> unlockAction, std::function<void()> closeAction);
    /// For the location's active level.
    void Show(std::shared_ptr<SpecialEventLocation> location, const SpecialEventViewContent* viewContent);
    /// Returns the tween that ends last.
    engine::Tween Hide();

    /// True from when the last element has popped in until closing starts.
    bool IsInteractable() const { return _windowRoot->IsInteractable(); }
    engine::RectTransform& RectTransform() const { return engine::RectOf(*_windowRoot); }

protected:
    void Update() override;

private:
    void ConfigureButtons();
    /// The one for subscribers, or the one for all others.
    void ShowPayButtons();
    void SetUpVideo(ui::RewardedVideoButtonModule& button, const std::string& placement,
                    std::function<void()> onWatched);
    void MoveUp(float distance);
    void Fill(const SpecialEventViewContent* viewContent);
    void PopIn();
    void TryUnlockByTickets();
    void TrySkipUnlockTimeLevel();

    engine::Ref<engine::CanvasGroup> _windowRoot;
    engine::Ref<engine::RectTransform> _title, _preview, _lockIcon, _timerPanel, _reward, _unlockButtonsContainer,
        _skipButtonsContainer;
    engine::Ref<engine::Text> _level, _skipText, _unlockPrice, _timer;
    engine::Ref<engine::Image> _previewImage;
    std::vector<engine::Ref<engine::RectTransform>> _stars;
    engine::Ref<ui::ZephraButton> _closeButton, _unlockByTicketsButton, _unlockByFreeButton;
    engine::Ref<ui::RewardedVideoButtonModule> _unlockByAdsButton, _skipButton;
    engine::Ref<ui::LocalizedTextModule> _skipRVText;
    engine::Ref<game::GiftsScreenItem> _rewardItem;

    std::shared_ptr<SpecialEventLocation> _location;
    std::function<void()> _unlockAction;

    FIELDS(UnlockLevelWindow, _windowRoot, _title, _preview, _lockIcon, _timerPanel, _reward, _unlockButtonsContainer,
           _skipButtonsContainer, _level, _skipText, _unlockPrice, _timer, _previewImage, _stars, _closeButton,
           _unlockByTicketsButton, _unlockByFreeButton, _unlockByAdsButton, _skipButton, _skipRVText, _rewardItem)
};

}  // namespace events
