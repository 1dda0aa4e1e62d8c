#pragma once

#include "engine/data/DataValue.h"

#include <functional>
#include <string>

namespace framework {

/// Storage for one document: a file, or a key of the preferences.
class DataStore {
public:
    /// Reads the stored document, and throws when it is invalid.
    using Reader = std::function<void(const engine::DataValue&)>;

    virtual ~DataStore() = default;
    /// "file 'gamesave.json'", for the log.
    virtual std::string Name() const = 0;
    virtual bool Exists() const = 0;
    /// Passes on the exceptions of the reader and of the storage.
    virtual void Load(const Reader& read) = 0;
    virtual void Save(const engine::DataValue& document) = 0;
    /// Like Save, but a slow store may finish on another thread. A failure is logged under the name `activity`.
    virtual void SaveInBackground(engine::DataValue document, const std::string& activity);
    virtual void Delete() = 0;
    /// To be called in a catch block after a load.
    void LogFailedLoad() const;
};

}  // namespace framework
