#pragma once

#include "engine/services/cloud/CloudServer.h"

#include <functional>

namespace framework {
class AppHostBuilder;
}

namespace cloud {

struct NakamaServiceConfig {
    engine::CloudAddress Server{.Scheme = "https", .Port = 7350};
    int BlockSize = 0;        ///< bytes of one object on the server; a save takes several
    int GameSavesToKeep = 0;  ///< of each player; 0: all
};

/// The players' accounts on the server that keeps their saves. Nobody can sign in yet, so there is never a session.
class NakamaService {
public:
    static NakamaService& Instance();

    bool HasSession() const { return false; }
    const NakamaServiceConfig& Config() const { return _config; }
    void Run(NakamaServiceConfig config) { _config = std::move(config); }

private:
    NakamaServiceConfig _config;
};

void AddNakamaService(framework::AppHostBuilder& builder, std::function<void(NakamaServiceConfig&)> configure);

}  // namespace cloud
