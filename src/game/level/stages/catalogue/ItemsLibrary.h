#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/AssetRef.h"
#include "engine/core/Guid.h"
#include "engine/data/FieldMacros.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

#include <set>
#include <string>
#include <vector>

namespace engine {
class SceneObject;
}

namespace game {

class Stuff;

/// Items that are downloaded together: those of one zone of the home.
struct ItemsLibraryPack {
    std::string Id;  ///< that of the zone
    engine::AssetRef RemoteContent;
    std::set<engine::Guid> GiftStuffGuids;  ///< known before the download

    /// Whether its content is on the device, or in memory.
    bool IsDownloaded() const;
    bool IsLoaded() const { return static_cast<bool>(RemoteContent.Loaded()); }

    SETTINGS(ItemsLibraryPack, Id, RemoteContent, GiftStuffGuids)
};

/// The downloaded items of a pack.
class ItemsLibraryPackContent final : public engine::AssetObject {
public:
    const std::vector<engine::Asset<engine::SceneObject>>& GiftStuff() const { return _giftStuff; }

private:
    std::vector<engine::Asset<engine::SceneObject>> _giftStuff;

    FIELDS(ItemsLibraryPackContent, _giftStuff)
};

/// The catalogue of items that the player can be given, by their GUID. Some of them have to be downloaded first.
class ItemsLibrary final : public engine::AssetObject {
public:
    static ItemsLibrary& Instance();

    /// Downloads the packs of the player's collected items in the background; a new phone may lack them.
    void Initialize(engine::CancellationToken token);
    /// Does nothing for an id without a pack, or without a connection.
    engine::Task<> TryDownloadPack(std::string id, engine::CancellationToken token);

    /// None for an unknown id.
    const ItemsLibraryPack* GetPack(const std::string& id) const;

    /// The template with that GUID, or none.
    Stuff* GetStuff(const engine::Guid& guid);
    int GetNotCollectedStuffCount();
    /// Distinct items in random order; fewer if there are not enough.
    std::vector<Stuff*> GetRandomNotCollectedStuff(int count, const std::set<engine::Guid>& exclude = {});

private:
    std::vector<engine::Ref<Stuff>>& AvailableGiftStuff();
    void AddAvailableStuff(const std::vector<engine::Asset<engine::SceneObject>>& objects);
    std::vector<Stuff*> NotCollectedStuff();
    engine::Task<> TryDownloadUsedPacksAsync(engine::CancellationToken token);
    engine::Task<> LoadAsync(std::size_t pack, engine::CancellationToken token);

    std::vector<engine::Asset<engine::SceneObject>> _giftStuff;
    std::vector<engine::Asset<engine::SceneObject>> _specialGiftStuff;  ///< never offered at random
    std::vector<ItemsLibraryPack> _packs;

    std::vector<engine::Ref<Stuff>> _availableGiftStuff;
    bool _isAvailableGiftStuffKnown = false;

    FIELDS(ItemsLibrary, _giftStuff, _specialGiftStuff, _packs)
};

}  // namespace game
