#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "meta/events/data/SpecialEventViewContent.h"
#include "meta/events/location/SpecialEventLocation.h"
#include "meta/events/location/UnlockLevelWindow.h"
#include "ui/screens/BackButtonController.h"

#include <functional>
#include <memory>

namespace events {

/// The modal layer around the unlock window: the shade, the back button and taps outside the card. It closes by itself
/// when the level's time has come. The template is `events/UnlockLevel`.
class UnlockLevelControl final : public engine::Component, public ui::IBackButtonHandler, public engine::IPointerClick {
public:
    static constexpr float AnimationDuration = 0.3f;

    /// Leaves the control hidden.
    void Initialize(engine::Canvas& canvas);
    /// For the location's active level. The callback comes when the window has closed.
    void Show(std::shared_ptr<SpecialEventLocation> location, const SpecialEventViewContent* viewContent,
              std::function<void()> callback);
    void Close();

    void OnPointerClick(engine::PointerData& pointer) override;
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;

protected:
    void OnDestroy() override { ReleaseBackButton(); }

private:
    void OnUnlockButtonClicked();
    void OnLevelUnlocked(SpecialEventLocation& location);
    void FadeShade(float alpha);
    void ReleaseBackButton();

    engine::Ref<engine::Image> _shade;
    engine::Ref<UnlockLevelWindow> _window;

    std::shared_ptr<SpecialEventLocation> _location;
    std::function<void()> _callback;
    engine::Ref<engine::Canvas> _canvas;
    int _canvasSortingOrder = 0;  ///< before the control raised it
    float _shadeAlpha = 1;
    bool _isOpen = false;

    FIELDS(UnlockLevelControl, _shade, _window)
};

}  // namespace events
