#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tween/Sequence.h"

#include <vector>

namespace engine {
class CanvasGroup;
}

namespace game {

class Vfx;

/// One completed date, or one to come.
class DatingProgressBarItem final : public engine::Component {
public:
    bool IsFull() const { return _isFull; }  ///< unused
    void SetIsFull(bool isFull);
    /// Does nothing to a full heart.
    void SetFull(bool animated);
    void ShowFullEffect();

private:
    engine::Ref<engine::SceneObject> _emptyHeart;
    engine::Ref<engine::SceneObject> _fullHeart;
    engine::Ref<Vfx> _heartFX;  ///< optional
    bool _isFull = false;

    FIELDS(DatingProgressBarItem, _emptyHeart, _fullHeart, _heartFX)
};

/// Hearts on the HUD that count the player's dates. They only ever fill.
class DatingProgressBar final : public engine::Component {
public:
    /// Makes the hearts and hides the bar.
    void Initialize();
    engine::Sequence Show(bool animated);
    engine::Sequence Hide(bool animated);
    void SetHearts(int fullHeartsCount) { Fill(fullHeartsCount, false); }
    /// Fills the hearts with animation.
    void UpdateHearts(int fullHeartsCount) { Fill(fullHeartsCount, true); }

private:
    void Fill(int count, bool animated);

    engine::Ref<engine::CanvasGroup> _canvas;
    engine::Ref<DatingProgressBarItem> _itemTemplate;
    engine::Ref<engine::SceneObject> _itemsRoot;
    std::vector<engine::Ref<DatingProgressBarItem>> _hearts;

    FIELDS(DatingProgressBar, _canvas, _itemTemplate, _itemsRoot)
};

}  // namespace game
