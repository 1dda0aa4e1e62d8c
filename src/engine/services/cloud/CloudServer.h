#pragma once

#include "engine/core/Errors.h"
#include "engine/data/DataValue.h"
#include "engine/tasks/Task.h"
#include "engine/time/DateTime.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

/// The server has understood a request and refuses it. A request without a readable answer ends with WebError instead,
/// and so does one that meets a server in trouble.
/// Neither message holds tokens, keys or anything that was sent, so both may go to analytics.
struct CloudRefusal : Error {
    static constexpr int BadRequest = 400, Unauthorized = 401, NotFound = 404, Conflict = 409, TooLarge = 413;

    int Status;  ///< of HTTP
    CloudRefusal(int status, std::string message, Place place = Place::current())
        : Error(std::move(message), place), Status(status) {}
};

/// A signed-in player. Everything is read from the two JSON web tokens, without asking the server.
class CloudSession {
public:
    /// Throws FormatError for a token that can't be read or names no user.
    static CloudSession FromTokens(std::string accessToken, std::string refreshToken);

    const std::string& AccessToken() const { return _accessToken; }
    const std::string& RefreshToken() const { return _refreshToken; }
    const std::string& UserId() const { return _userId; }
    const std::string& UserName() const { return _userName; }
    /// The Unix epoch when the server is too old to say.
    DateTime CreateTime() const { return _createTime; }
    DateTime ExpireTime() const { return _expireTime; }

    bool IsExpiredAt(DateTime utc) const { return utc >= _expireTime; }
    bool IsRefreshExpired() const;
    /// For the log: without the tokens, and with only the start of the user id.
    std::string ToString() const;

private:
    std::string _accessToken, _refreshToken;
    std::string _userId, _userName;
    DateTime _createTime, _expireTime, _refreshExpireTime;
};

struct CloudAccount {
    std::string UserId;
    std::string UserName;
    std::string CustomId;  ///< empty when none is linked
};

/// A storage object. Its creation time is the server's, in whole seconds.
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
    std::string Scheme;  ///< "https", or "folder" for the desktop's stand-in, which keeps its data in `Host`
    std::string Host;
    int Port = 0;  ///< 0, or a port in `Host`: none is added
    std::string ServerKey;
};

/// The client of the game backend's REST interface: accounts, storage objects and leaderboards. Requests go over the
/// web, or to `FolderCloud`, which speaks the same protocol. A request may outlive the client.
class CloudServer {
public:
    /// Makes no request. Without an address, or without a key for a real server, every call fails with CloudRefusal.
    static std::shared_ptr<CloudServer> At(const CloudAddress& address);
    explicit CloudServer(CloudAddress address) : _address(std::move(address)) {}

    // An unknown id is refused unless `create` is set. Device ids have 10 to 128 bytes, custom ids 6 to 128, both
    // without spaces or control characters.

    Task<CloudSession> SignInWithDevice(std::string deviceId, bool create, CancellationToken token = {}) const;
    Task<CloudSession> SignInWithCustomId(std::string customId, bool create, CancellationToken token = {}) const;
    Task<> LinkDevice(CloudSession session, std::string deviceId, CancellationToken token = {}) const;
    /// Replaces the account's former custom id.
    Task<> LinkCustomId(CloudSession session, std::string customId, CancellationToken token = {}) const;
    /// By default an access token lives 60 seconds and a refresh token one hour. The old tokens stay valid.
    Task<CloudSession> Refresh(CloudSession session, CancellationToken token = {}) const;
    Task<> SignOut(CloudSession session, CancellationToken token = {}) const;
    Task<CloudAccount> ReadAccount(CloudSession session, CancellationToken token = {}) const;

    /// Only the owner can read and write the object. `value` is a JSON object, which the server formats anew. A request
    /// above the server's size limit is refused with `CloudRefusal::TooLarge`.
    Task<> Write(CloudSession session, std::string collection, std::string key, std::string value,
                 CancellationToken token = {}) const;
    /// Those that exist, in any order.
    Task<std::vector<CloudObject>> Read(CloudSession session, std::string collection, std::vector<std::string> keys,
                                        CancellationToken token = {}) const;
    /// `limit` is 1 to 100.
    Task<CloudObjectPage> List(CloudSession session, std::string collection, int limit, std::string cursor = {},
                               CancellationToken token = {}) const;
    /// All or nothing: one missing or repeated key refuses the whole request.
    Task<> Delete(CloudSession session, std::string collection, std::vector<std::string> keys,
                  CancellationToken token = {}) const;

    Task<> WriteScore(CloudSession session, std::string board, std::int64_t score, ScoreRule rule = ScoreRule::Board,
                      CancellationToken token = {}) const;
    Task<CloudScorePage> ListScores(CloudSession session, std::string board, int limit, std::string cursor = {},
                                    CancellationToken token = {}) const;
    Task<CloudScorePage> ListScoresAroundPlayer(CloudSession session, std::string board, int limit,
                                                CancellationToken token = {}) const;

private:
    /// Authorized by the session, or by the server key without one. The result is the answer's JSON object.
    Task<DataValue> Send(const CloudSession* session, const char* method, std::string path, const DataValue& body,
                         CancellationToken token) const;

    CloudAddress _address;
};

}  // namespace engine
