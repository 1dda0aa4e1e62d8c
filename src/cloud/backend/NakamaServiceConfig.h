#pragma once

#include "cloud/backend/Authenticators.h"
#include "cloud/backend/GameSavesRegistry.h"
#include "cloud/backend/Loggers.h"
#include "engine/time/DateTime.h"

#include <memory>
#include <string>
#include <vector>

namespace cloud {

struct NakamaServiceConfig {
    static constexpr int DefaultBlockSize = 204'800;

    std::string ServerUrl;  ///< "https://host", or only the host; "folder://path" is the desktop's stand-in
    std::string ServerKey;
    int Port = 7350;
    int BlockSize = DefaultBlockSize;  ///< in bytes of UTF-16: a block holds half as many characters
    /// A session that expires within this span is renewed before use.
    engine::TimeSpan TokenExpirationOverlap = engine::TimeSpan::FromMinutes(5);
    bool PurgeAfterSave = false;
    std::vector<std::shared_ptr<ILogger>> Loggers;
    std::vector<std::shared_ptr<INakamaAuthenticator>> Authenticators;  ///< tried in order; none: the device id
    PurgeSelector GameSavesPurgeSelector;                               ///< none: the newest four saves are kept
};

}  // namespace cloud
