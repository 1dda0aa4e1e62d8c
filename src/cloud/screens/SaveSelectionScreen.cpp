/*
 * Lets the player choose between the local and the cloud save, ranked by progress. The save that
 * is further along can be taken at once; the other one needs a confirmed warning first. Both ways
 * end in CloseWith, whose value tells whether the cloud save was chosen.
 */
#include "cloud/screens/SaveSelectionScreen.h"

#include "cloud/screens/QuestionMotion.h"
#include "cloud/screens/SaveSelectionWarningScreen.h"
#include "engine/data/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/tutorials/TutorialController.h"

#include <tuple>

namespace cloud {

// Negative when the local save is ahead. The level decides first, then time, gems and stars: a
// local save at level 12 beats a cloud save at level 10, even if that one is newer.
int SaveSelectionScreen::CompareSaves(const SavePreview::Data& local, const SavePreview::Data& cloud) {
    const auto rank = [](const SavePreview::Data& save) {
        return std::tuple(save.LevelNumber, save.CreateTime, save.MoneyAmount, save.StarsAmount);
    };
    if (rank(local) == rank(cloud)) return 0;
    return rank(local) > rank(cloud) ? -1 : 1;
}

void SaveSelectionScreen::OnLoaded() {
    // Remembered only if it was visible, so Close shows again just what was hidden here.
    if (const auto* game = game::GameManager::Instance(); game && game->TutorialController().Visible()) {
        _hiddenTutorials = &game->TutorialController();
        _hiddenTutorials->SetVisible(false);
    }
    // On a tie the result is 0, and the cloud save takes the later place.
    const bool isLocalLater = CompareSaves(Parameters.LocalSave, Parameters.CloudSave) < 0;
    _laterSave = isLocalLater ? Parameters.LocalSave : Parameters.CloudSave;
    _earlierSave = isLocalLater ? Parameters.CloudSave : Parameters.LocalSave;
    _laterSavePreview->Initialize(_laterSave);
    _earlierSavePreview->Initialize(_earlierSave);
    _laterSaveSelectionButton->Clicked.Add(this, &SaveSelectionScreen::OnLaterSaveSelectionButtonClick);
    _earlierSaveSelectionButton->Clicked.Add(this, &SaveSelectionScreen::OnEarlierSaveSelectionButtonClick);
    UIScreen::OnLoaded();
    QuestionMotion::AnimateIn(this, *_shade, RootCanvasGroup(), *_root);
}

void SaveSelectionScreen::OnLaterSaveSelectionButtonClick() {
    if (IsInteractable()) CloseWith(_laterSave.IsCloud);
}

void SaveSelectionScreen::OnEarlierSaveSelectionButtonClick() {
    if (!IsInteractable()) return;
    // Both click handlers check this, so no second choice gets through while the warning is open.
    SetInteractable(false);
    // A warning that fails to open counts as a refusal, which makes the buttons usable again.
    SaveSelectionWarningScreen::Show({.Owner = this,
                                      .Closed = [this](bool isAccepted) { OnWarningAnswered(isAccepted); },
                                      .Failed = [this] { OnWarningAnswered(false); }});
}

void SaveSelectionScreen::OnWarningAnswered(bool isAccepted) {
    if (isAccepted)
        CloseWith(_earlierSave.IsCloud);
    else
        SetInteractable(true);
}

void SaveSelectionScreen::Close() {
    ClosingStarted();
    QuestionMotion::AnimateOut(this, *_shade, RootCanvasGroup(), *_root).OnComplete(this, [this] {
        if (_hiddenTutorials) _hiddenTutorials->SetVisible(true);
        UIScreen::Close();
    });
}

REGISTER_TYPE(SaveSelectionScreen)

}  // namespace cloud
