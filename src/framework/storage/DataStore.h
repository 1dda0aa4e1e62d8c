#pragma once

#include "engine/data/DataValue.h"

#include <functional>
#include <string>

namespace framework {

/// A place where one document is kept.
class DataStore {
public:
    /// Takes what was stored, and throws when it isn't what it should be.
    using Reader = std::function<void(const engine::DataValue&)>;

    virtual ~DataStore() = default;
    /// "file 'gamesave.json'", for the log.
    virtual std::string Name() const = 0;
    virtual bool Exists() const = 0;
    /// Throws what the reader or the place itself fails with.
    virtual void Load(const Reader& read) = 0;
    virtual void Save(const engine::DataValue& document) = 0;
    virtual void Delete() = 0;
    /// To be called where loading has failed, before something new is saved: logs why, and puts a copy of what can't be
    /// read aside.
    void GiveUp();

protected:
    virtual void SetAside() {}
};

}  // namespace framework
