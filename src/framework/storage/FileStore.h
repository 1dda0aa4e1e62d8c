#pragma once

#include "framework/storage/DataStore.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace framework {

struct FileFormat {
    bool IsBinary = true;  ///< BSON, else JSON text
    bool IsCompressed = false;
};

/// A file that survives everything: it is written under a temporary name first, and what it replaces stays as a backup.
/// "gamesave.json" has the companions gamesave.tmp.json and gamesave.bak.json.
class FileStore final : public DataStore {
public:
    explicit FileStore(std::string path, FileFormat format = {}) : _path(std::move(path)), _format(format) {}

    std::string Name() const override { return "file '" + _path + "'"; }
    bool Exists() const override;
    /// Falls back to the backup.
    void Load(const Reader& read) override;
    void Save(const engine::DataValue& document) override;
    void Delete() override;

private:
    /// As gamesave.damaged.json and gamesave.bak.damaged.json. The first copies are the ones that matter.
    void SetAside() override;
    std::string With(const char* suffix) const;
    engine::DataValue Read(const std::string& path) const;

    std::string _path;
    FileFormat _format;
    /// The file was read or written without a fault, so that it makes a good backup.
    bool _isGood = false;
};

}  // namespace framework
