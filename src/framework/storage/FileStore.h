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
    /// Falls back to the backup.
    void Load(const Reader& read) override;
    void Save(const engine::DataValue& document) override;
    void SaveInBackground(engine::DataValue document, const std::string& activity) override;
    void Delete() override;

private:
    static constexpr int KeptDamagedCopies = 4;

    /// Copies each file whose bytes aren't kept yet: the newest is gamesave.damaged.json, older ones move on to
    /// gamesave.damaged2.json and so on. The backup's copies are named gamesave.bak.damaged.json.
    void SetAside() override;
    void KeepDamagedCopy(const std::string& suffix);
    std::string PathWithSuffix(const char* suffix) const;
    engine::DataValue Read(const std::string& path) const;
    void Write(const engine::DataValue& document);

    std::string _path;
    FileFormat _format;
    /// The file was read or written without an error, so it may become the backup. Background writes use it too,
    /// so it is touched only after a call to `Files`, which waits for them.
    bool _isGood = false;
};

}  // namespace framework
