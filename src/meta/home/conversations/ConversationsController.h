#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"
#include "meta/home/conversations/ConversationBindings.h"
#include "ui/screens/BackButtonController.h"

#include <memory>

namespace engine {
class Camera;
class Canvas;
class RectTransform;
}  // namespace engine

namespace home {

class ConversationMessageView;

/// Plays a `Conversation` line by line in one speech bubble. It serves the home, the city, dating levels and event
/// offers; each host puts the template `home/ui/Conversations` on its canvas and runs the routines itself.
///
/// The controller's rectangle is the *surface*: the bubble stays inside it, and while a conversation plays it takes
/// every tap and back press. *Bindings* say where the speakers stand.
class ConversationsController final : public engine::Component,
                                      public engine::IPointerClick,
                                      public ui::IBackButtonHandler {
public:
    using Bindings = std::shared_ptr<ConversationBindings>;

    /// Before the first conversation. `mapCamera` is the camera that sees the speakers.
    void Initialize(engine::Canvas& canvas, engine::Camera* mapCamera);

    /// Each line waits for a tap. With bindings, the lines of unbound speakers are left out.
    engine::Routine ShowConversation(Conversation conversation, Bindings bindings);
    /// Each line stays for a random number of seconds between the bounds, and can't be skipped.
    engine::Routine ShowAutoConversation(Conversation conversation, Bindings bindings, float minTimeBetween,
                                         float maxTimeBetween);
    /// Goes on to the next line. A line that is still appearing is shown whole first.
    void SkipMessage();
    bool IsPlaying() const { return _isPlaying; }      ///< unused
    bool IsSkippable() const { return _isSkippable; }  ///< unused

    engine::Canvas& Canvas() const;
    engine::Camera* MapCamera() const;
    engine::RectTransform& Surface() const;
    /// Where the bubble stands without a speaker.
    engine::Vector2 MessageDefaultAnchoredPosition() const { return _messageDefaultAnchoredPosition; }

    void OnPointerClick(engine::PointerData&) override { SkipMessage(); }
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;

private:
    class Playing;

    void SetVisible(bool visible);

    engine::Ref<ConversationMessageView> _messageView;
    engine::Ref<engine::SceneObject> _continueCue;  ///< shown while a line waits for a tap; optional
    engine::Ref<engine::Canvas> _canvas;
    engine::Ref<engine::Camera> _mapCamera;
    engine::Vector2 _messageDefaultAnchoredPosition;
    bool _isPlaying = false;
    bool _isSkippable = false;

    FIELDS(ConversationsController, _messageView, _continueCue)
};

}  // namespace home
