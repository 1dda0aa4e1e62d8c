#pragma once

#include "framework/storage/DataStore.h"

namespace framework {

/// Keeps a document as JSON text under a key of the preferences.
class PreferencesStore final : public DataStore {
public:
    explicit PreferencesStore(std::string key) : _key(std::move(key)) {}

    std::string Name() const override { return "data from key '" + _key + "'"; }
    bool Exists() const override;
    void Load(const Reader& read) override;
    void Save(const engine::DataValue& document) override;
    /// Also flushes the preferences, so that migrated data doesn't come back after a kill.
    void Delete() override;

private:
    std::string _key;
};

}  // namespace framework
