#pragma once

#include "engine/services/CloudServer.h"

namespace engine {

/// A cloud server that keeps its players in a folder. Whoever uses the same folder meets the same server, as two phones
/// would; it can't be reached while the device is offline.
class FolderCloud : public CloudServer {
public:
    explicit FolderCloud(std::string folder) : _folder(std::move(folder)) {}

    Task<CloudSession> SignInWithDevice(std::string deviceId, bool create, CancellationToken token) override;
    Task<CloudSession> SignInWithCustomId(std::string customId, bool create, CancellationToken token) override;
    Task<> LinkDevice(CloudSession session, std::string deviceId, CancellationToken token) override;
    Task<> LinkCustomId(CloudSession session, std::string customId, CancellationToken token) override;
    Task<CloudSession> Refresh(CloudSession session, CancellationToken token) override;
    Task<> SignOut(CloudSession session, CancellationToken token) override;
    Task<CloudAccount> ReadAccount(CloudSession session, CancellationToken token) override;

    Task<> Write(CloudSession session, std::string collection, std::string key, std::string value,
                 CancellationToken token) override;
    Task<std::vector<CloudObject>> Read(CloudSession session, std::string collection, std::vector<std::string> keys,
                                        CancellationToken token) override;
    Task<CloudObjectPage> List(CloudSession session, std::string collection, int limit, std::string cursor,
                               CancellationToken token) override;
    Task<> Delete(CloudSession session, std::string collection, std::vector<std::string> keys,
                  CancellationToken token) override;

    Task<> WriteScore(CloudSession session, std::string board, std::int64_t score, ScoreRule rule,
                      CancellationToken token) override;
    Task<CloudScorePage> ListScores(CloudSession session, std::string board, int limit, std::string cursor,
                                    CancellationToken token) override;
    Task<CloudScorePage> ListScoresAroundPlayer(CloudSession session, std::string board, int limit,
                                                CancellationToken token) override;

private:
    std::string _folder;
};

}  // namespace engine
