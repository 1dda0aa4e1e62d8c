#pragma once

#include "game/core/data/GiftType.h"

#include <string>

namespace game {

/// A kind of gift: its title and the templates that show it.
struct GiftAssetData {
    static GiftAssetData Create(game::GiftType giftType, std::string title, const std::string& assetSuffix);

    game::GiftType GiftType{};
    std::string Title;  ///< in English; also its text key
    std::string GiftItemResourcePath;
    std::string GiftBoxResourcePath;
};

namespace GiftUtils {

/// Throws KeyNotFound for an unknown type.
const GiftAssetData& GetGiftAssetData(GiftType type);
/// Throws NotImplemented for an unknown view.
const std::string& GetGiftResourcePath(GiftType type, GiftViewType view);

}  // namespace GiftUtils
}  // namespace game
