#pragma once

#include "engine/scene/Scene.h"
#include "game/level/stages/customization/VariantSet.h"

#include <string>
#include <vector>

namespace game {

/// `Base`, which is a component, with variants that the player chooses from in the `CustomizePanel`.
template <class Base>
class VariantOwner : public Base, public ICustomizable {
public:
    const std::vector<engine::Ref<CustomizeVariant>>& Variants() const { return _variants.All; }

    void HideVariantsUI() override { _variants.HideIcons(); }
    int CurrentVariantIndex() const override { return _variants.CurrentIndex; }
    int GetSelectedIconIdx() const override { return _variants.SelectedIconIdx(); }
    std::string RewardWasShownSaveKey() const override { return LevelName() + this->Owner().Path(); }
    const std::string& LevelName() const override { return this->Owner().Scene()->Name(); }

protected:
    VariantSet _variants;
};

}  // namespace game
