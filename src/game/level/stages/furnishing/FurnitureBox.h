#pragma once

#include "engine/tween/Sequence.h"
#include "game/level/stages/boxes/Box.h"
#include "game/level/stages/boxes/PooledPin.h"
#include "game/level/stages/customization/VariantOwner.h"

#include <vector>

namespace engine {
class Renderer;
}

namespace game {

class Furniture;

/// A crate with one piece of furniture. Taps take off its planks and open its lid; the last tap lifts the furniture out
/// and opens the variant panel. The variants are the children of `contentContainer`, which lies outside the crate, each
/// standing where it belongs in the finished room.
///
/// Templates: `stages/Crate`, and `stages/Choice` for the container.
class FurnitureBox final : public VariantOwner<Box> {
public:
    struct PlankAnimation {
        engine::Ref<engine::Transform> plank;
        engine::Vector3 direction;  ///< in its parent's space

        FIELDS(PlankAnimation, plank, direction)
    };

    /// The planks that one tap takes off.
    struct PlankStep {
        std::vector<PlankAnimation> planksAnimations;
        bool started = false;

        FIELDS(PlankStep, planksAnimations)
    };

    engine::Event<FurnitureBox&, Furniture&> FurnitureStartShowing;
    engine::Event<FurnitureBox&, Furniture&> FurnitureShown;    ///< the piece that rose has landed in its place
    engine::Event<FurnitureBox&, Furniture&> FurnitureChoosen;  ///< the first panel has closed; the crate is gone
    engine::Event<FurnitureBox&> Pin_CustomizePanelOpened;
    engine::Event<FurnitureBox&> Pin_CustomizePanelClosed;

    void InitBox() override;
    bool IsEmpty() const override { return StuffWasChoosen(); }
    void OnClick(engine::Vector2 screenPosition) override;
    void ShowNextStuff() override;
    void RemoveStuff(game::Stuff&) override { IsOpened = true; }
    void ShowBoxWithAnimation(float delay, std::function<void()> onComplete = {}) override;
    void SaveToSaveData(LevelData& record) override;
    void LoadFromSaveData(LevelData& record, const LevelObjects& objects) override;

    CustomizeVariant* GetCurrentChoosenVariant() const { return _variants.Current(); }
    bool StuffWasChoosen() const { return _variants.CurrentIndex >= 0; }
    bool UnpackedAndHidden() const { return IsOpened && !Owner().IsActive(); }
    bool AllPlanksDone() const;
    engine::Vector3 GetCameraFocusPosition() const;
    /// Swaps the variant of that cell with the one in the third cell.
    void UseThisVariantAsV3(int iconIndex) { _variants.SwapCells(iconIndex, 2); }
    /// Takes the crate out of the room at once, as if it had never dropped.
    void PutAway();

    // The pin over the chosen furniture, which opens the panel again.

    void ShowBoxPin(float delay);
    void HideBoxPin();
    void RemovePin() { _pin.Free(); }

    void FillVariantsUI(const Cells& cells) override;
    void ApplyVariant(int iconIndex, bool playEffect) override;
    std::string RewardedPlacement() const override { return "ad_rewarded_customize_box"; }
    bool IsFurnitureBox() const override { return true; }

protected:
    void OnDestroy() override { RemovePin(); }
    /// Opening clip i plays on layer i, at once.
    void PlayAnimationInOrder(engine::AnimationClip* clip, float normalizedTime) override;

private:
    Furniture& ChosenFurniture() const;
    void Choose(int variantIndex);
    void ShowNextPlanksAnimation();
    void ShowVariant(Furniture& furniture);
    void OnFirstPanelClosed();
    void PlacePintOnTopOfCurrentVariant(Pin& pin) const;
    void OnPinClicked();

    std::vector<PlankStep> _planksSteps;
    engine::Ref<engine::Renderer> _boxRenderer;  ///< the camera looks at its top
    engine::Vector3 _pinOffset;

    bool _chooseFurnitureMode = false;  ///< from the last tap on
    PooledPin _pin;
    engine::Tween _squash;
    engine::Sequence _rise;

    FIELDS(FurnitureBox, _planksSteps, _boxRenderer, _pinOffset)
};

}  // namespace game
