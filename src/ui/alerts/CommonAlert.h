/*
 * An alert is meant for a single use: once closed, it does not open again. Closing is a phase and
 * not a moment, because the object lives on until it has slid out.
 */
#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "ui/alerts/AlertsService.h"
#include "ui/screens/BackButtonController.h"

namespace engine {
class CanvasGroup;
class Image;
class RectTransform;
class Text;
}  // namespace engine

namespace ui {

class LocalizedTextModule;

/// A message box that slides in over a shade and out again, in unscaled time.
class CommonAlert : public engine::Component, public IAlert, public engine::IPointerClick, public IBackButtonHandler {
public:
    void Show(const AlertOptions& options);
    const std::string& Tag() const override { return _options.Tag; }
    void Close() override;
    // True as soon as closing begins, while the object still exists; the service uses this to pass
    // over alerts on their way out.
    bool IsClosed() const { return _isClosed; }

    void OnPointerClick(engine::PointerData& pointer) override;
    void OnBackButtonPressed(BackButtonPressedEventArgs& args) override;

protected:
    // Covers an alert destroyed without Close, which would otherwise stay registered for the back
    // button. After a Close it does nothing.
    void OnDestroy() override { StopListening(); }

private:
    void ShowText();
    void SlideIn();
    void SlideOut();
    void StopListening();

    engine::Ref<engine::RectTransform> _content;
    engine::Ref<engine::CanvasGroup> _contentCanvasGroup;
    engine::Ref<engine::Image> _shade;
    engine::Ref<engine::Text> _textView;
    engine::Ref<LocalizedTextModule> _localizedText;
    engine::Ref<engine::SceneObject> _loadingIndicator;

    // A copy, since the tag and the click rule are read long after Show has returned.
    AlertOptions _options;
    // The resting place of the content, set by SlideIn; SlideOut measures its end point from it.
    engine::Vector2 _visiblePosition;
    bool _isClosed = false;

    FIELDS(CommonAlert, _content, _contentCanvasGroup, _shade, _textView, _localizedText, _loadingIndicator)
};

}  // namespace ui
