/*
 * Keeps one list of the item templates that can be given now and answers lookups and random draws
 * from it. AvailableGiftStuff builds the list on first use from the built-in items and the packs
 * downloaded by then; LoadAsync appends the items of packs fetched later. Both go through
 * AddAvailableStuff, which lets in no item without a GUID and no GUID twice. What the player
 * already has comes from the save and is subtracted at each query.
 */
#include "game/level/stages/catalogue/ItemsLibrary.h"

#include "engine/assets/Resources.h"
#include "engine/data/Types.h"
#include "engine/scene/SceneObject.h"
#include "framework/extensions/Chance.h"
#include "game/core/content/AddressableHelper.h"
#include "game/core/content/AddressableUtils.h"
#include "game/core/data/GameSaveData.h"
#include "game/level/items/stuff/Stuff.h"

#include <algorithm>

namespace game {

ItemsLibrary& ItemsLibrary::Instance() { return engine::Settings<ItemsLibrary>(); }

// Packs.

bool ItemsLibraryPack::IsDownloaded() const { return AddressableUtils::IsDownloaded(RemoteContent); }

const ItemsLibraryPack* ItemsLibrary::GetPack(const std::string& id) const {
    // The result points into _packs, so it holds only while that vector is not resized;
    // LoadAsync's reference relies on the same.
    const auto pack = std::ranges::find(_packs, id, &ItemsLibraryPack::Id);
    return pack == _packs.end() ? nullptr : &*pack;
}

// The task is dropped, so the caller learns neither when the downloads end nor whether they
// succeeded.
void ItemsLibrary::Initialize(engine::CancellationToken token) { (void)TryDownloadUsedPacksAsync(std::move(token)); }

engine::Task<> ItemsLibrary::TryDownloadUsedPacksAsync(engine::CancellationToken token) {
    // Packs are loaded one after another, since each load is awaited before the next pack is
    // tested. One collected item is enough to fetch a pack.
    for (std::size_t i = 0; i < _packs.size(); ++i) {
        const auto isCollected = [](const engine::Guid& guid) {
            return GameSaveData::Instance()->CollectedStuff().contains(guid);
        };
        if (std::ranges::any_of(_packs[i].GiftStuffGuids, isCollected)) co_await LoadAsync(i, token);
    }
}

// The id is taken by value because a coroutine may outlive its caller's string.
engine::Task<> ItemsLibrary::TryDownloadPack(std::string id, engine::CancellationToken token) {
    // The pointer's distance from the first element is the index: the third pack gives 2.
    if (const ItemsLibraryPack* pack = GetPack(id))
        co_await LoadAsync(static_cast<std::size_t>(pack - _packs.data()), token);
}

engine::Task<> ItemsLibrary::LoadAsync(std::size_t index, engine::CancellationToken token) {
    ItemsLibraryPack& pack = _packs[index];
    // Two calls for one pack may both pass this test while the first still waits;
    // AddAvailableStuff then drops the repeated items.
    if (pack.IsLoaded()) co_return;
    if (!co_await AddressableHelper::TryDownloadInBackgroundIfRequiredAsync(pack.RemoteContent, pack.Id, token))
        co_return;
    const auto content = co_await AddressableUtils::LoadAssetAsync<ItemsLibraryPackContent>(pack.RemoteContent, token);
    if (content) AddAvailableStuff(content->GiftStuff());
}

// Items.

std::vector<engine::Ref<Stuff>>& ItemsLibrary::AvailableGiftStuff() {
    // The flag is set before the list is filled, because AddAvailableStuff calls this method
    // again. That inner call must get the unfinished list, or the two would recurse without end.
    if (std::exchange(_isAvailableGiftStuffKnown, true)) return _availableGiftStuff;
    AddAvailableStuff(_giftStuff);
    for (ItemsLibraryPack& pack : _packs)
        if (pack.IsDownloaded())
            if (const auto content = pack.RemoteContent.Load<ItemsLibraryPackContent>().Result())
                AddAvailableStuff(content->GiftStuff());
    return _availableGiftStuff;
}

static Stuff* FindStuff(const auto& list, const engine::Guid& guid) {
    const auto found = std::ranges::find_if(list, [&](const auto& stuff) { return stuff && stuff->Guid() == guid; });
    return found == list.end() ? nullptr : &**found;
}

// Of two items with one GUID the first added stays, so a built-in item wins over one from a pack.
// NotCollectedStuff and the random draw read GUIDs without a test and rely on the filter here.
void ItemsLibrary::AddAvailableStuff(const std::vector<engine::Asset<engine::SceneObject>>& objects) {
    auto& available = AvailableGiftStuff();
    for (const auto& object : objects)
        if (Stuff* stuff = object ? object->Get<Stuff>() : nullptr; stuff && stuff->Guid())
            if (!FindStuff(available, *stuff->Guid())) available.emplace_back(stuff);
}

Stuff* ItemsLibrary::GetStuff(const engine::Guid& guid) {
    if (Stuff* stuff = FindStuff(AvailableGiftStuff(), guid)) return stuff;
    // Special items are not in the available list, so they are searched apart.
    for (const auto& object : _specialGiftStuff)
        if (Stuff* stuff = object ? object->Get<Stuff>() : nullptr; stuff && stuff->Guid() == guid) return stuff;
    return nullptr;
}

std::vector<Stuff*> ItemsLibrary::NotCollectedStuff() {
    const std::set<engine::Guid>& collected = GameSaveData::Instance()->CollectedStuff();
    std::vector<Stuff*> left;
    for (const auto& stuff : AvailableGiftStuff())
        if (!collected.contains(*stuff->Guid())) left.push_back(stuff.Get());
    return left;
}

int ItemsLibrary::GetNotCollectedStuffCount() { return static_cast<int>(NotCollectedStuff().size()); }

// Draws without replacement. With five items left, two of them excluded and a count of 4, it
// returns the other three; a count of zero or less returns none.
std::vector<Stuff*> ItemsLibrary::GetRandomNotCollectedStuff(int count, const std::set<engine::Guid>& exclude) {
    std::vector<Stuff*> left = NotCollectedStuff(), drawn;
    std::erase_if(left, [&](const Stuff* stuff) { return exclude.contains(*stuff->Guid()); });
    while (!left.empty() && std::ssize(drawn) < count) {
        int index;
        // GetRandom also reports the index of its pick, which is then erased so that it can't be
        // drawn twice.
        drawn.push_back(framework::GetRandom(left, index));
        left.erase(left.begin() + index);
    }
    return drawn;
}

REGISTER_TYPE(ItemsLibraryPackContent)
REGISTER_TYPE(ItemsLibrary)

}  // namespace game
