#pragma once

#include "engine/core/Object.h"

#include <string>
#include <vector>

namespace game {

class CustomizePanelItem;

/// Something whose look the player chooses in the `CustomizePanel`.
///
/// - A *variant index* is a variant's position among the owner's variants. The choice and the save hold it.
/// - An *icon index* is the position of the panel's cell that shows the variant. Settings may reorder these.
class ICustomizable {
public:
    using Cells = std::vector<engine::Ref<CustomizePanelItem>>;

    virtual ~ICustomizable() = default;

    /// Puts each variant's icon into its cell.
    virtual void FillVariantsUI(const Cells& cells) = 0;
    virtual void ApplyVariant(int iconIndex, bool playEffect) = 0;
    virtual void HideVariantsUI() = 0;
    /// Both are -1 while nothing is chosen.
    virtual int CurrentVariantIndex() const = 0;  ///< unused
    virtual int GetSelectedIconIdx() const = 0;
    /// The base of the keys under which the save remembers paid cells.
    virtual std::string RewardWasShownSaveKey() const = 0;
    virtual std::string RewardedPlacement() const = 0;
    virtual bool IsFurnitureBox() const = 0;
    virtual const std::string& LevelName() const = 0;
};

}  // namespace game
