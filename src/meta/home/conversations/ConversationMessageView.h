#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "meta/home/conversations/ConversationBindings.h"

#include <memory>

namespace engine {
class CanvasGroup;
class LayoutGroup;
class RectTransform;
}  // namespace engine

namespace ui {
class LocalizedTextModule;
}

namespace home {

/// The speech bubble. It follows its speaker, and slides back onto the screen while its tail keeps pointing at them.
class ConversationMessageView final : public engine::Component {
public:
    /// Seconds of popping in or out.
    static constexpr float Duration = 0.3f;

    bool KeepOnScreen = true;

    /// Hides the bubble. `viewport` is the area that it stays inside.
    void Initialize(engine::RectTransform& viewport);
    /// Without bindings the bubble stays where it is.
    void Show(const Message& message, std::shared_ptr<const ConversationBindings> bindings);
    void Hide(bool animate);
    void HideImmediate();
    /// Ends the entrance at once. False when the bubble had appeared already.
    bool CompleteEntrance();

    bool IsVisible() const { return _isVisible; }  ///< unused
    /// Unlike `IsVisible`, also true while the bubble pops out.
    bool IsOnScreen() const { return Owner().IsActive(); }
    engine::RectTransform& RectTransform() const;

protected:
    void LateUpdate() override { UpdateAnchoredPosition(); }

private:
    void StartAutoHide();
    void UpdateAnchoredPosition();

    engine::Ref<engine::CanvasGroup> _rootCanvasGroup;
    engine::Ref<engine::LayoutGroup> _rootLayoutGroup;  ///< its bottom padding makes room for the tail
    engine::Ref<engine::RectTransform> _tail, _tailBase;
    engine::Ref<engine::RectTransform> _content;  ///< the text box
    engine::Ref<ui::LocalizedTextModule> _localizedText;

    engine::Ref<engine::RectTransform> _viewport;
    MessageSource _source = MessageSource::None;
    std::shared_ptr<const ConversationBindings> _bindings;
    bool _isVisible = false;
    engine::Tween _entrance;

    FIELDS(ConversationMessageView, KeepOnScreen, _rootCanvasGroup, _rootLayoutGroup, _tail, _tailBase, _content,
           _localizedText)
};

}  // namespace home
