#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Guid.h"
#include "engine/data/FieldMacros.h"

#include <vector>

namespace engine {
class SceneObject;
}

namespace game {

class Stuff;

/// The catalogue of items that the player can be given, by their GUID.
class ItemsLibrary final : public engine::AssetObject {
public:
    /// The template with that GUID, or none.
    Stuff* GetStuff(const engine::Guid& guid) const;

private:
    std::vector<engine::Asset<engine::SceneObject>> _giftStuff;
    std::vector<engine::Asset<engine::SceneObject>> _specialGiftStuff;  ///< never offered at random

    FIELDS(ItemsLibrary, _giftStuff, _specialGiftStuff)
};

}  // namespace game
