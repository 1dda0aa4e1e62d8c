#pragma once

#include "engine/core/Event.h"
#include "framework/storage/DataProvider.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace framework {

class AppHostBuilder;

/// Holds all data providers, and saves those with auto-save when the game is paused or ends.
class StorageService {
public:
    static StorageService& Instance();

    /// Throws DuplicateKey for an id that is taken.
    void AddDataProvider(const std::string& id, std::shared_ptr<IDataProvider> provider, bool isSavedByItself);
    void RemoveDataProvider(const std::string& id) { _providers.erase(id); }
    void RemoveDataProvider(const IDataProvider* provider);

    /// Saves all providers with auto-save. A failure is logged, and the others are still saved.
    void SaveAll();
    engine::Event<bool> AllSaved;  ///< with false after a failure
    /// Nothing is saved before this.
    void Run();

private:
    struct Entry {
        std::shared_ptr<IDataProvider> Provider;
        bool IsSavedByItself;
    };
    std::map<std::string, Entry> _providers;
    bool _isReady = false;
};

/// `configure` opens the stored data; it runs before any start-up action that may need it.
void AddStorageService(AppHostBuilder& builder, std::function<void()> configure);

}  // namespace framework
