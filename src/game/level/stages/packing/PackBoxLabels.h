#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/images/Sprite.h"
#include "engine/maths/Color.h"

#include <string>
#include <vector>

namespace game {

/// The text, icon and colour of every kind of label on a pack box.
class PackBoxLabels final : public engine::AssetObject {
public:
    enum class LabelID { Books, Other, Tech, Textile, Toys, Glass, Tools, Rubbish };

    struct Label {
        PackBoxLabels::LabelID LabelID = PackBoxLabels::LabelID::Other;
        std::string DefaultText;  ///< shown while the game has no texts
        std::string LocalisationKey;
        engine::Asset<engine::Sprite> icon;
        engine::Color textColor;

        FIELDS(Label, LabelID, DefaultText, LocalisationKey, icon, textColor)
    };

    static PackBoxLabels& Instance();

    /// None for a kind that the asset doesn't list.
    const Label* GetLabel(LabelID id) const;

    std::vector<Label> KnownLabels;

    FIELDS(PackBoxLabels, KnownLabels)
};

ENUM_NAMES(PackBoxLabels::LabelID, Books, Other, Tech, Textile, Toys, Glass, Tools, Rubbish)

}  // namespace game
