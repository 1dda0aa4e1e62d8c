#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Errors.h"
#include "engine/core/Task.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

/// The server has understood and says no. What never reached it ends with WebError. Neither text names tokens, keys or
/// what was sent: they go to analytics.
struct CloudRefusal : Error {
    int Status;
    CloudRefusal(int status, std::string message, Place place = Place::current())
        : Error(std::move(message), place), Status(status) {}
};

/// A player's proof of who they are. All it knows is read from its two tokens, without asking the server.
class CloudSession {
public:
    /// Throws FormatError for an access token that isn't one.
    static CloudSession FromTokens(std::string accessToken, std::string refreshToken);

    const std::string& AccessToken() const { return _accessToken; }
    const std::string& RefreshToken() const { return _refreshToken; }
    const std::string& UserId() const { return _userId; }
    const std::string& UserName() const { return _userName; }
    DateTime CreateTime() const { return _createTime; }
    DateTime ExpireTime() const { return _expireTime; }

    bool IsExpired() const;
    bool IsExpiredAt(DateTime utc) const { return utc >= _expireTime; }
    bool IsRefreshExpired() const;
    /// All but the tokens, for the log.
    std::string ToString() const;

private:
    std::string _accessToken, _refreshToken;
    std::string _userId, _userName;
    DateTime _createTime, _expireTime, _refreshExpireTime;
};

struct CloudAccount {
    std::string UserId;
    std::string UserName;
};

/// A text that a player keeps on the server. Its creation time is the server's.
struct CloudObject {
    std::string Key;
    std::string Value;
    DateTime CreateTime;
};
struct CloudObjectPage {
    std::vector<CloudObject> Objects;
    std::string Cursor;  ///< of the next page; empty on the last
};

enum class ScoreRule { Board, Best, Set, Increment, Decrement };
struct CloudScore {
    std::string UserId;
    std::string UserName;
    std::int64_t Score = 0;
    int Rank = 0;
};
struct CloudScorePage {
    std::vector<CloudScore> Scores;
    std::string Cursor;
};

struct CloudAddress {
    std::string Scheme;  ///< "https", or "folder" for a server inside this program that keeps its data in `Host`
    std::string Host;
    int Port = 0;
    std::string ServerKey;
};

/// Accounts, and what players keep outside their phones.
class CloudServer {
public:
    /// Makes no request. Without an address or a key, every later call fails with CloudRefusal.
    static std::shared_ptr<CloudServer> At(const CloudAddress& address);
    virtual ~CloudServer() = default;

    // An unknown identity is refused, unless it may be created.
    virtual Task<CloudSession> SignInWithDevice(std::string deviceId, bool create, CancellationToken token = {}) = 0;
    virtual Task<CloudSession> SignInWithCustomId(std::string customId, bool create, CancellationToken token = {}) = 0;
    virtual Task<> LinkDevice(CloudSession session, std::string deviceId, CancellationToken token = {}) = 0;
    virtual Task<> LinkCustomId(CloudSession session, std::string customId, CancellationToken token = {}) = 0;
    virtual Task<CloudSession> Refresh(CloudSession session, CancellationToken token = {}) = 0;
    virtual Task<> SignOut(CloudSession session, CancellationToken token = {}) = 0;
    virtual Task<CloudAccount> ReadAccount(CloudSession session, CancellationToken token = {}) = 0;

    /// Only the owner reads and writes it. `value` is JSON text, which the server may format anew.
    virtual Task<> Write(CloudSession session, std::string collection, std::string key, std::string value,
                         CancellationToken token = {}) = 0;
    /// Those that exist, in the order asked.
    virtual Task<std::vector<CloudObject>> Read(CloudSession session, std::string collection,
                                                std::vector<std::string> keys, CancellationToken token = {}) = 0;
    virtual Task<CloudObjectPage> List(CloudSession session, std::string collection, int limit, std::string cursor = {},
                                       CancellationToken token = {}) = 0;
    /// Missing ones, and none at all, are fine.
    virtual Task<> Delete(CloudSession session, std::string collection, std::vector<std::string> keys,
                          CancellationToken token = {}) = 0;

    virtual Task<> WriteScore(CloudSession session, std::string board, std::int64_t score,
                              ScoreRule rule = ScoreRule::Board, CancellationToken token = {}) = 0;
    virtual Task<CloudScorePage> ListScores(CloudSession session, std::string board, int limit, std::string cursor = {},
                                            CancellationToken token = {}) = 0;
    virtual Task<CloudScorePage> ListScoresAroundPlayer(CloudSession session, std::string board, int limit,
                                                        CancellationToken token = {}) = 0;
};

}  // namespace engine
