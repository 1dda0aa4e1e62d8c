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

/// A crash-safe file: it is written under a temporary name first, and the file that it replaces becomes the backup.
/// "gamesave.json" has the companions gamesave.tmp.json and gamesave.bak.json.
class FileStore final : public DataStore {
public:
    explicit FileStore(std::string path, FileFormat format = {}) : _path(std::move(path)), _format(format) {}
    ~FileStore() override;

    std::string Name() const override { return "file '" + _path + "'"; }
    bool Exists() const override;
    /// Falls back to the backup. A file that can't be read is renamed by the next save, never overwritten.
    void Load(const Reader& read) override;
    void Save(const engine::DataValue& document) override;
    void SaveInBackground(engine::DataValue document, const std::string& activity) override;
    void Delete() override;

private:
    std::string BackupPath() const;
    std::string TemporaryPath() const;
    engine::DataValue Read(const std::string& path) const;
    void Write(const engine::DataValue& document);

    std::string _path;
    FileFormat _format;
    /// The files that the last load couldn't read. Background writes use the list too, so wait for them before touching
    /// it, as each call to `Files` does.
    std::vector<std::string> _damaged;
};

}  // namespace framework
