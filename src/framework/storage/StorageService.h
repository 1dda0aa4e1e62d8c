#pragma once

#include "framework/storage/DataProvider.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace framework {

class AppHostBuilder;

/// Knows all that is stored, and writes what wants it when the phone pauses the game or ends it.
class StorageService {
public:
    static StorageService& Instance();

    /// Throws DuplicateKey for an id that is taken.
    void AddDataProvider(const std::string& id, std::shared_ptr<IDataProvider> provider, bool isSavedByItself);
    void RemoveDataProvider(const std::string& id) { _providers.erase(id); }
    void RemoveDataProvider(const IDataProvider* provider);

    /// Writes all that is saved by itself. One that fails is logged, and the others are still written.
    void SaveAll();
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

/// The program calls `configure`, which opens what is stored, before it starts anything that may need it.
void AddStorageService(AppHostBuilder& builder, std::function<void()> configure);

}  // namespace framework
