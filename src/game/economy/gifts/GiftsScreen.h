#pragma once

#include "engine/tasks/Routine.h"
#include "engine/tween/Sequence.h"
#include "ui/screens/UIScreen.h"

#include <memory>

namespace events {
struct SpecialEventReward;
}
namespace ui {
class Confetti;
class ZephraButton;
}  // namespace ui

namespace game {

class ComplexButton;
class GiftBox;
class GiftsScreenItem;
class GiftsScreenItemsReel;
class Stuff;
class Vfx;

struct GiftsScreenInput {
    int FreeItemsCount = 1;
    std::shared_ptr<const events::SpecialEventReward> ConcreteReward;  ///< none: any items
};

/// The screen in which the player opens gift boxes after a level.
///
/// - A *box* opens onto the *reel*, a strip of items that the player doesn't have yet. The reel lands on an item that
///   `GiftRules` has chosen beforehand, which flies into the *collection*: the save's items for the home.
/// - The first boxes are *free*; those after them are offered through the pay button, and prefer premium items.
/// - A special event's reward is a single box with one known item.
class GiftsScreen final : public ui::UIScreen<GiftsScreen, GiftsScreenInput> {
public:
    /// There are enough items left to choose from.
    static bool IsAvailable();

    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;
    void Close() override;

protected:
    void Awake() override;
    void OnLoaded() override;

private:
    bool IsNextBoxFree() const { return _collectedItemsCount < Parameters.FreeItemsCount; }
    bool HasNextBox() const;
    void ShowNextBox();
    void ShowPayButton(float delay);
    void StartCloseButton(float delay);
    void PopOutOffer(float delay);

    /// Returns the item on which the reel will land; null if there is none.
    Stuff* FillReel();
    /// The frame covers the passing items, but not the one that has been won.
    void SetFrameInFront(bool inFront);
    Stuff* GetPredefinedItem() const;
    void StartCollecting(bool isPaid);
    engine::Routine Collect(bool isPaid);
    void Grant(const Stuff* item, bool isPaid);
    engine::Sequence FlyHome(GiftsScreenItem& item);

    engine::Ref<engine::CanvasGroup> _shade;
    engine::Ref<engine::RectTransform> _caption, _description;
    engine::Ref<GiftsScreenItemsReel> _reel;
    engine::Ref<engine::Transform> _itemsFrame;
    engine::Ref<GiftBox> _giftBox1, _giftBox2, _giftBox3;  ///< free, paid, of an event
    engine::Ref<Vfx> _giftBoxVfx;
    engine::Ref<ComplexButton> _rewardedVideoButton;
    engine::Ref<engine::RectTransform> _homeButton;  ///< only shows where the item goes
    engine::Ref<ui::ZephraButton> _openButton, _closeButton;
    engine::Ref<ui::Confetti> _confetti;

    engine::Ref<GiftBox> _giftBox;
    int _collectedItemsCount = 0;
    engine::RoutineHandle _collecting;

    FIELDS(GiftsScreen, _shade, _caption, _description, _reel, _itemsFrame, _giftBox1, _giftBox2, _giftBox3,
           _giftBoxVfx, _rewardedVideoButton, _homeButton, _openButton, _closeButton, _confetti)
};

}  // namespace game
