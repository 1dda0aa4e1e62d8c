#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/ui/Image.h"
#include "meta/events/data/SpecialEventViewContent.h"
#include "meta/events/location/SpecialEventLocation.h"
#include "meta/events/location/UnlockLevelWindow.h"
#include "ui/screens/ModalOverlay.h"

#include <functional>
#include <memory>

namespace events {

/// The overlay around the unlock window. It closes by itself when the level's time has come. The template is
/// `events/UnlockLevel`.
class UnlockLevelControl final : public ui::ModalOverlay {
public:
    static constexpr float AnimationDuration = 0.3f;

    void Initialize(engine::Canvas& canvas) override;
    /// For the location's active level. The callback comes when the window has closed.
    void Show(std::shared_ptr<SpecialEventLocation> location, const SpecialEventViewContent* viewContent,
              std::function<void()> callback);
    void Close();

private:
    const engine::RectTransform* Window() const override;
    void Cancel() override { Close(); }
    void OnUnlockButtonClicked();
    void OnLevelUnlocked(SpecialEventLocation& location);
    void FadeShade(float alpha);

    engine::Ref<engine::Image> _shade;
    engine::Ref<UnlockLevelWindow> _window;

    std::shared_ptr<SpecialEventLocation> _location;
    std::function<void()> _callback;
    float _shadeAlpha = 1;
    bool _isOpen = false;

    FIELDS(UnlockLevelControl, _shade, _window)
};

}  // namespace events
