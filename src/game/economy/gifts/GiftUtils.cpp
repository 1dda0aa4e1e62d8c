/*
 * Maps a gift type to its title and template paths through a small fixed table. A new type needs
 * an entry there, or both lookups throw.
 */
#include "game/economy/gifts/GiftUtils.h"

#include "engine/core/Errors.h"
#include "engine/text/Text.h"

#include <utility>

namespace game {

GiftAssetData GiftAssetData::Create(game::GiftType giftType, std::string title, const std::string& assetSuffix) {
    // Both paths differ only in their prefix: "TempGift1" gives "Gift/GiftItem_TempGift1" and
    // "Gift/GiftBox_TempGift1".
    return {giftType, std::move(title), "Gift/GiftItem_" + assetSuffix, "Gift/GiftBox_" + assetSuffix};
}

const GiftAssetData& GiftUtils::GetGiftAssetData(GiftType type) {
    // Built once, on the first call, and static, so the returned references stay valid after the
    // function returns.
    static const GiftAssetData gifts[] = {GiftAssetData::Create(GiftType::TempGift1, "First Gift", "TempGift1"),
                                          GiftAssetData::Create(GiftType::TempGift2, "Second Gift", "TempGift2")};
    for (const GiftAssetData& gift : gifts)
        if (gift.GiftType == type) return gift;
    throw engine::KeyNotFound(engine::Fill("Gift type '{0}' not found.", {static_cast<int>(type)}));
}

const std::string& GiftUtils::GetGiftResourcePath(GiftType type, GiftViewType view) {
    // An unknown type throws here, before the view is looked at.
    const GiftAssetData& gift = GetGiftAssetData(type);
    if (view == GiftViewType::GiftItem) return gift.GiftItemResourcePath;
    if (view == GiftViewType::GiftBox) return gift.GiftBoxResourcePath;
    throw engine::NotImplemented(engine::Fill("Not implemented for gift type view '{0}'.", {static_cast<int>(view)}));
}

}  // namespace game
