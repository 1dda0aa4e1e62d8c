/*
 * Either button ends in the same answer, and closing runs the exit animation before the base class
 * finishes the job.
 */
#include "cloud/screens/SaveSelectionWarningScreen.h"

#include "cloud/screens/QuestionMotion.h"
#include "engine/data/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"

namespace cloud {

void SaveSelectionWarningScreen::OnLoaded() {
    _acceptButton->Clicked.Add(this, [this] { Answer(true); });
    _declineButton->Clicked.Add(this, [this] { Answer(false); });
    UIScreen::OnLoaded();
    QuestionMotion::AnimateIn(this, *_shade, RootCanvasGroup(), *_root);
}

void SaveSelectionWarningScreen::Answer(bool isAccepted) {
    // A click counts only while the screen is interactable; otherwise it is dropped.
    if (IsInteractable()) CloseWith(isAccepted);
}

void SaveSelectionWarningScreen::Close() {
    ClosingStarted();
    // The base Close waits for completion, since nothing should end the screen mid-animation.
    QuestionMotion::AnimateOut(this, *_shade, RootCanvasGroup(), *_root).OnComplete(this, [this] {
        UIScreen::Close();
    });
}

REGISTER_TYPE(SaveSelectionWarningScreen)

}  // namespace cloud
