#pragma once

#include "engine/core/StaticState.h"
#include "engine/core/TypeNames.h"
#include "framework/storage/DataProvider.h"
#include "framework/storage/PreferencesStore.h"
#include "framework/storage/StorageService.h"

#include <memory>

namespace framework {

/// Base of a small record that the device keeps beside the player's save, in the preferences under the name of its
/// type:
///
///     struct SeenNews : framework::GameDataSingleton<SeenNews> {
///         std::set<std::string> Ids;
///         FIELDS(SeenNews, Ids)
///     };
///     SeenNews::Instance().Ids.insert(id);
///
/// It is loaded when it is first asked for, and written with everything else that is stored.
template <class T>
class GameDataSingleton {  ///< unused
public:
    static T& Instance() { return *Provider().Data(); }
    /// Saves now; throws on failure.
    static void Save() { Provider().Save(); }
    /// Deletes the stored record too; the next access creates a new one.
    static void Remove() {
        Provider().Delete();
        Provider().Create();
    }

private:
    static DataProvider<T>& Provider() {
        static engine::StaticState<std::shared_ptr<DataProvider<T>>> provider;
        if (!*provider) {
            std::string id = engine::SimpleTypeName(typeid(T));
            *provider = std::make_shared<DataProvider<T>>(std::make_unique<PreferencesStore>(id));
            (*provider)->LoadOrCreate();
            StorageService::Instance().AddDataProvider(id, *provider, true);
        }
        return **provider;
    }
};

}  // namespace framework
