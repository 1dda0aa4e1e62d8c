/*
 * Plays a conversation as a coroutine that hands each line to the one bubble and then waits before
 * the next. A Playing guard in the coroutine shows the surface and attaches the bindings, and
 * undoes both whether the routine ends or is destroyed halfway. Taps and back presses go through
 * SkipMessage, which acts on the bubble alone; the waiting routine sees that the bubble has left
 * the screen and moves on. Initialize has to run first, as it sets the canvas and the bubble's
 * default place.
 */
#include "meta/home/conversations/ConversationsController.h"

#include "engine/data/Types.h"
#include "engine/maths/Random.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/RectTransform.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "meta/home/conversations/ConversationMessageView.h"
#include "ui/services/UserInputService.h"

#include <utility>

namespace home {

constexpr float pauseAfterConversation = 0.1f;

/// Scope guard of one conversation: a routine that is dropped halfway must not leave the surface taking all taps.
class ConversationsController::Playing {
public:
    // Without bindings the bubble is put back in its default place, because an earlier
    // conversation may have moved it to a speaker.
    Playing(ConversationsController& controller, Bindings bindings, bool isSkippable)
        : _controller(&controller), _bindings(std::move(bindings)) {
        controller._isPlaying = true;
        controller._isSkippable = isSkippable;
        if (controller._continueCue) controller._continueCue->SetActive(isSkippable);
        controller.SetVisible(true);
        if (_bindings)
            _bindings->AttachConversationsController(controller);
        else
            controller._messageView->RectTransform().SetAnchoredPosition(controller._messageDefaultAnchoredPosition);
    }
    Playing(const Playing&) = delete;
    ~Playing() {
        // Does nothing if the routine has already closed the guard. _isPlaying falls only here, so
        // it stays true during the pause that follows the last line.
        Close();
        if (_controller) _controller->_isPlaying = false;
    }

    void Close() {
        if (std::exchange(_isClosed, true)) return;
        if (_bindings) _bindings->DetachController();
        if (!_controller || !_controller->_messageView) return;
        _controller->_messageView->Hide(false);
        _controller->SetVisible(false);
    }

private:
    engine::Ref<ConversationsController> _controller;
    Bindings _bindings;
    bool _isClosed = false;
};

engine::Canvas& ConversationsController::Canvas() const { return *_canvas; }
engine::Camera* ConversationsController::MapCamera() const { return _mapCamera.Get(); }
engine::RectTransform& ConversationsController::Surface() const { return engine::RectOf(*this); }

void ConversationsController::Initialize(engine::Canvas& canvas, engine::Camera* mapCamera) {
    _canvas = &canvas;
    _mapCamera = mapCamera;
    engine::RectTransform& bubble = _messageView->RectTransform();
    // The anchors move first: an anchored position is relative to them, so one read earlier would
    // not fit the centred anchors.
    bubble.SetAnchorsInPlace({0.5f, 0.5f}, {0.5f, 0.5f});
    _messageDefaultAnchoredPosition = bubble.AnchoredPosition();
    _messageView->Initialize(Surface());
    SetVisible(false);
}

engine::Routine ConversationsController::ShowConversation(Conversation conversation, Bindings bindings) {
    Playing playing(*this, bindings, true);
    for (const Message& message : conversation.Messages) {
        if (bindings && message.Source != MessageSource::None && !bindings->HasSource(message.Source)) continue;
        _messageView->Show(message, bindings);
        game::FeedbacksLibrary::Instance().SpeechBubble.Play();
        while (_messageView->IsOnScreen()) co_yield engine::NextFrame{};
    }
    // Closing before the pause frees the surface for other input while the routine itself is still
    // running.
    playing.Close();
    co_yield engine::Seconds{pauseAfterConversation};
}

engine::Routine ConversationsController::ShowAutoConversation(Conversation conversation, Bindings bindings,
                                                              float minTimeBetween, float maxTimeBetween) {
    Playing playing(*this, bindings, false);
    for (const Message& message : conversation.Messages) {
        _messageView->Show(message, bindings);
        co_yield engine::Seconds{engine::Random::Float(minTimeBetween, maxTimeBetween)};
        _messageView->HideImmediate();
    }
    playing.Close();
    co_yield engine::Seconds{pauseAfterConversation};
}

void ConversationsController::SkipMessage() {
    // CompleteEntrance is asked first: if it finished a running entrance, the line stays and the
    // next tap hides it. Hiding the bubble is what ends the wait in ShowConversation.
    if (_isPlaying && _isSkippable && !_messageView->CompleteEntrance()) _messageView->HideImmediate();
}

void ConversationsController::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    SkipMessage();
    // The press is consumed even when SkipMessage did nothing, as in an automatic conversation.
    args.Suppress();
}

void ConversationsController::SetVisible(bool visible) {
    // Acting only on a change keeps the back button handler from being added or removed twice in a
    // row.
    if (visible == Owner().IsActive()) return;
    Owner().SetActive(visible);
    ui::IUserInputService* input = ui::UserInputService::Instance();
    if (input && visible) input->AddBackButtonHandler(*this);
    if (input && !visible) input->RemoveBackButtonHandler(*this);
}

REGISTER_TYPE(ConversationsController)

}  // namespace home
