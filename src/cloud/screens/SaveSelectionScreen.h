#pragma once

#include "cloud/screens/SavePreview.h"
#include "ui/screens/UIScreen.h"

namespace engine {
class Button;
class Image;
}  // namespace engine
namespace game {
class TutorialController;
}

namespace cloud {

struct SaveSelectionInput {
    SavePreview::Data LocalSave;
    SavePreview::Data CloudSave;
};

/// Shows the device's save and the cloud's side by side, and answers true when the player takes the cloud's. Taking the
/// earlier one has to be confirmed, and there is no way out without a choice.
class SaveSelectionScreen final : public ui::UIScreen<SaveSelectionScreen, SaveSelectionInput, bool> {
public:
    /// -1 when the local save ranks higher, 1 when the cloud save does: by level, then time, gems and stars.
    static int CompareSaves(const SavePreview::Data& local, const SavePreview::Data& cloud);

    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override { args.Suppress(); }
    void Close() override;

protected:
    void OnLoaded() override;

private:
    void OnLaterSaveSelectionButtonClick();
    void OnEarlierSaveSelectionButtonClick();
    void OnWarningAnswered(bool isAccepted);

    engine::Ref<engine::Image> _shade;
    engine::Ref<engine::Transform> _root;
    engine::Ref<SavePreview> _earlierSavePreview;
    engine::Ref<SavePreview> _laterSavePreview;
    engine::Ref<engine::Button> _earlierSaveSelectionButton;
    engine::Ref<engine::Button> _laterSaveSelectionButton;

    SavePreview::Data _earlierSave;
    SavePreview::Data _laterSave;
    engine::Ref<game::TutorialController> _hiddenTutorials;  ///< none when they were hidden already

    FIELDS(SaveSelectionScreen, _shade, _root, _earlierSavePreview, _laterSavePreview, _earlierSaveSelectionButton,
           _laterSaveSelectionButton)
};

}  // namespace cloud
