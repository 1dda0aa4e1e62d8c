#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Geometry.h"
#include "game/level/stages/customization/AbstractCustomizableObject.h"
#include "game/level/stages/customization/VariantOwner.h"

#include <optional>
#include <vector>

namespace game {

/// A floor, a wall or a fitting with several variants. Its children are the variants, one pin, an optional decoration,
/// and the *content*: the old look, whose materials a variant replaces or which it hides.
///
/// Templates: `stages/Floor`, `stages/Walls` and `stages/Fitting`.
class CustomizableObject final : public VariantOwner<AbstractCustomizableObject> {
public:
    CustomizeVariant* CurrentVariant() const { return _variants.Current(); }
    bool WasCustomized() const override { return _variants.CurrentIndex >= 0; }
    bool CanBeCustomized() const { return _variants.All.size() > 1; }                   ///< unused
    UIIconOrientation Orientation() const { return _orientation; }                      ///< unused
    void SetOrientation(UIIconOrientation orientation) { _orientation = orientation; }  ///< unused
    bool HideUntilStageRun() const { return _hideUntilStageRun; }

    void FillVariantsUI(const Cells& cells) override;
    void ApplyVariant(int iconIndex, bool playEffect) override;
    std::string RewardedPlacement() const override { return "ad_rewarded_customize"; }
    bool IsFurnitureBox() const override { return false; }

    void SaveToSaveData(LevelData& record) override;
    void LoadFromSaveData(LevelData& record, const LevelObjects& objects) override;

protected:
    void Awake() override;
    void PinOnClicked() override;

private:
    void FindContent();
    /// False for an index outside the variants.
    bool Choose(int variantIndex);
    engine::Bounds GetContentBounds();
    void PlayAppliedEffect();

    engine::Ref<engine::SceneObject> _afterCustomizeDecor;  ///< shown once any variant is applied
    UIIconOrientation _orientation = UIIconOrientation::Furniture;
    bool _hideUntilStageRun = false;

    std::vector<engine::Ref<engine::SceneObject>> _content;
    bool _uiIconWasRotated = false;
    engine::Bounds _cachedContentBounds;

    FIELDS(CustomizableObject, _afterCustomizeDecor, _orientation, _hideUntilStageRun)
};

}  // namespace game
