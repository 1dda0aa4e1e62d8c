#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "meta/city/gallery/ContentLoader.h"
#include "meta/city/gallery/LevelItem.h"
#include "ui/screens/BackButtonController.h"

#include <memory>

namespace engine {
class CanvasGroup;
class Image;
class RectTransform;
class RectTrigger;
class ScrollView;
class Text;
}  // namespace engine
namespace ui {
class ScrollRectGridSnapping;
class ZephraButton;
}  // namespace ui

namespace city {

/// The book of the player's completed rooms, an overlay of the city screen.
///
/// - A *page* (`LevelItem`) stands for one completed level. The pages are made once per visit to the city.
/// - The *viewport trigger* tells the pages when they come near and when they leave.
/// - The *loader* lets the near pages load their photos one at a time.
///
/// The replay button takes the energy for the page in the middle; the city screen then starts that level.
class GalleryController final : public engine::Component, public ui::IBackButtonHandler {
public:
    engine::Event<const std::shared_ptr<game::LevelSettings>&> ReplayClicked;

    /// Leaves the gallery hidden.
    void Initialize();
    void Show();
    void Hide(bool animate);
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;

protected:
    void OnEnable() override;
    void OnDestroy() override;

private:
    void CreatePages();
    void Deactivate();
    void UpdateEnergyIcon();
    void OnReplayButtonClicked();
    /// Null, with an error in the log, when no page is in the middle.
    const LevelItem* OpenPage() const;

    engine::Asset<LevelItem> _levelItemTemplate;
    engine::Ref<engine::CanvasGroup> _rootCanvasGroup;
    engine::Ref<engine::Image> _shade;
    engine::Ref<engine::RectTransform> _bookRoot;
    engine::Ref<engine::ScrollView> _scroll;
    engine::Ref<ui::ScrollRectGridSnapping> _scrollSnapping;
    engine::Ref<engine::RectTrigger> _viewportCollider;
    engine::Ref<ui::ZephraButton> _closeButton;
    engine::Ref<ui::ZephraButton> _replayButton;
    engine::Ref<engine::Text> _rewardText;
    engine::Ref<engine::SceneObject> _energyIcon;

    std::shared_ptr<ContentLoader> _contentLoader;
    float _shadeAlpha = 1;
    engine::Vector2 _bookAnchoredPosition;

    FIELDS(GalleryController, _levelItemTemplate, _rootCanvasGroup, _shade, _bookRoot, _scroll, _scrollSnapping,
           _viewportCollider, _closeButton, _replayButton, _rewardText, _energyIcon)
};

}  // namespace city
