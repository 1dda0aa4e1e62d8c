/*
 * Builds a page for each completed level, slides the book in and out and starts the replay of the
 * page in the middle. `Initialize` has to run first: it creates the loader and records the shade's
 * alpha and the book's resting position, which the slides use as their end points. The tweens
 * carry this object as their id, so opening, closing and destruction can end a slide under way.
 * The root canvas group is switched off during slides and while a replay waits for its energy.
 */
#include "meta/city/gallery/GalleryController.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/physics/RectTrigger.h"
#include "engine/text/Text.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/layout/Layout.h"
#include "game/core/content/AddressableUtils.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/energy/EnergyController.h"
#include "meta/city/gallery/GalleryUtils.h"
#include "ui/controls/buttons/ZephraButton.h"
#include "ui/controls/scrolling/ScrollRectGridSnapping.h"
#include "ui/services/UserInputService.h"

namespace city {

using engine::Ease;
namespace Tweens = engine::Tweens;

static constexpr float slideTime = 0.3f;
// Added to the resting position: a book that rests at {0, 40} is hidden at {0, -1880}.
static constexpr engine::Vector2 hiddenOffset{0, -1920};

static game::EnergyController& Energy() { return game::GameManager::Instance()->EnergyController(); }

void GalleryController::Initialize() {
    // Needed before the object is activated below, because `OnEnable` starts the loader's routine
    // only if there is a loader, and `CreatePages` hands it to the pages.
    _contentLoader = std::make_shared<ContentLoader>(*this);
    _shadeAlpha = _shade->Alpha();
    _bookAnchoredPosition = _bookRoot->AnchoredPosition();
    _rewardText->SetValue(engine::Fill("{0}", {game::GameSettings::Instance().LevelReplayAdditionalReward.Gems}));
    _closeButton->Clicked.Add(this, [this] { Hide(true); });
    _replayButton->Clicked.Add(this, &GalleryController::OnReplayButtonClicked);
    _scrollSnapping->ContentPositionChanged.Add(this, &GalleryController::UpdateEnergyIcon);

    // Layout needs active objects.
    Owner().SetActive(true);
    _viewportCollider->Size = _scroll->Viewport().Size();
    _viewportCollider->Offset = {};
    CreatePages();
    UpdateEnergyIcon();
    Owner().SetActive(false);
}

void GalleryController::CreatePages() {
    engine::RectTransform& content = *_scroll->Content();
    for (const auto& level : GalleryUtils::GetCompletedLevels())
        engine::Clone(*_levelItemTemplate, &content.Owner()).Initialize(_contentLoader, level);
    // Without a completed level there is nothing to replay.
    _replayButton->Owner().SetActive(content.ChildCount() > 0);
    // The order matters: the new pages are laid out first, then the grid is measured, and only
    // then can the view snap to its first cell.
    engine::Layout::Rebuild(content);
    _scrollSnapping->UpdateGridDimensions();
    _scrollSnapping->SnapToCell({0, 0}, false);
}

void GalleryController::OnEnable() {
    if (_contentLoader) engine::StartRoutine(this, _contentLoader->Proc());
}

void GalleryController::OnDestroy() {
    Tweens::Kill(this);
    // Covers a gallery that is destroyed while open and so never reached `Deactivate`.
    if (auto* input = ui::UserInputService::Instance()) input->RemoveBackButtonHandler(*this);
}

void GalleryController::Show() {
    // Ends a closing slide, whose completion would otherwise deactivate the gallery that was just
    // reopened.
    Tweens::Kill(this);
    if (auto* input = ui::UserInputService::Instance()) input->AddBackButtonHandler(*this);
    Owner().SetActive(true);
    _rootCanvasGroup->SetInteractable(false);
    // Shade and book start from their hidden state even if a closing slide was cut short halfway.
    _shade->SetAlpha(0);
    Tweens::Fade(*_shade, _shadeAlpha, slideTime).SetEase(Ease::OutExpo).SetUnscaled().SetId(this);
    _bookRoot->SetAnchoredPosition(_bookAnchoredPosition + hiddenOffset);
    Tweens::AnchoredPosition(*_bookRoot, _bookAnchoredPosition, slideTime)
        .SetEase(Ease::OutExpo)
        .SetUnscaled()
        .SetId(this)
        .OnComplete(this, [this] { _rootCanvasGroup->SetInteractable(true); });
}

void GalleryController::Hide(bool animate) {
    Tweens::Kill(this);
    _rootCanvasGroup->SetInteractable(false);
    if (!animate) return Deactivate();
    // The back button handler stays registered until `Deactivate`, so presses during the closing
    // slide still end up here.
    Tweens::Fade(*_shade, 0, slideTime).SetEase(Ease::OutSine).SetUnscaled().SetId(this);
    Tweens::AnchoredPosition(*_bookRoot, _bookAnchoredPosition + hiddenOffset, slideTime)
        .SetEase(Ease::OutExpo)
        .SetUnscaled()
        .SetId(this)
        .OnComplete(this, &GalleryController::Deactivate);
}

void GalleryController::Deactivate() {
    if (auto* input = ui::UserInputService::Instance()) input->RemoveBackButtonHandler(*this);
    Owner().SetActive(false);
}

void GalleryController::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    // The press is used up even during a slide, when it closes nothing.
    args.Suppress();
    if (_rootCanvasGroup->IsInteractable()) Hide(true);
}

const LevelItem* GalleryController::OpenPage() const {
    // The column of the cell serves as the child index, so the content's children must stay in the
    // order of the grid.
    const int index = _scrollSnapping->GetCellIndex(_scrollSnapping->ContentPosition()).x;
    if (index < 0 || index >= _scroll->Content()->ChildCount()) {
        engine::Log::Error(engine::Fill("Failed to restart level. Index {0} out of bounds.", {index}));
        return nullptr;
    }
    const LevelItem* page = _scroll->Content()->Child(index).Get<LevelItem>();
    if (!page)
        engine::Log::Error(
            engine::Fill("Failed to restart level. Missing LevelItem component on item with index {0}.", {index}));
    return page;
}

void GalleryController::UpdateEnergyIcon() {
    const int index = _scrollSnapping->GetCellIndex(_scrollSnapping->ContentPosition()).x;
    if (index < 0 || index >= _scroll->Content()->ChildCount()) return;  // a finger pulls the first or last page away
    const LevelItem* page = _scroll->Content()->Child(index).Get<LevelItem>();
    // A VIP level hides the icon, as does a child without a `LevelItem`.
    _energyIcon->SetActive(Energy().IsEnergyAvailable() && page && page->Level()->Type != game::LevelType::Vip);
}

void GalleryController::OnReplayButtonClicked() {
    const LevelItem* page = OpenPage();
    if (!page) return;
    // A shared copy, so that the level stays alive for the callback whatever becomes of the page.
    const std::shared_ptr<game::LevelSettings> level = page->Level();
    // Checked before the energy is requested, so none is spent on a level whose scene can't be
    // reached.
    if (!game::AddressableUtils::IsReachable(level->Scene()))
        return game::AddressableUtils::ShowInternetConnectionRequired();
    // Keeps a second click from requesting energy again. After a paid start the group stays off;
    // only a refusal turns it back on.
    _rootCanvasGroup->SetInteractable(false);
    Energy().TryStartLevel(1, level->Type == game::LevelType::Vip, [this, level](bool isPaid) {
        if (isPaid)
            ReplayClicked(level);
        else
            _rootCanvasGroup->SetInteractable(true);
    });
}

REGISTER_TYPE(GalleryController)

}  // namespace city
