#pragma once

#include "cloud/backend/GameSaveObjects.h"
#include "cloud/backend/GameSavesRegistry.h"
#include "cloud/backend/NakamaErrors.h"
#include "cloud/backend/NakamaServiceConfig.h"
#include "cloud/backend/NakamaServiceData.h"
#include "engine/core/Event.h"
#include "engine/data/EnumNames.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/services/cloud/CloudServer.h"
#include "engine/tasks/Task.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

namespace cloud {

enum class AuthenticationMode {
    RestoreSession,  ///< the stored session became ready by itself
    Login
};
ENUM_NAMES(AuthenticationMode, RestoreSession, Login)

/// The connection to the game backend: the player's session, and the saves in the player's account. It knows nothing of
/// the game; `CloudSavesHelper` decides when to log in, upload and download.
///
/// - A *session* is a pair of tokens. It is *ready* once its account has been read and its identities linked.
/// - A *save* is one or more *blocks* and a *header*, which is written last. It never changes: each upload has a new
/// id.
/// - The *registry* lists the saves that have a header. A *purge* removes old saves, and blocks without a header.
///
/// Everything runs on the main thread. A failed request fails the operation with CloudRefusal or WebError.
class NakamaService {
public:
    using Token = engine::CancellationToken;
    using Session = engine::CloudSession;

    static constexpr auto GameSavesCollection = "Game Saves";

    static NakamaService& Instance();

    // ---- Session

    /// Restores the stored session, and connects it in the background as soon as the device is online. Without an
    /// address or a key it logs an error, and the service stays disabled.
    void Run(NakamaServiceConfig config, Token token = {});

    bool IsEnabled() const { return _client != nullptr; }
    bool HasSession() const { return _session.has_value(); }
    bool SessionReady() const { return _session && _sessionReady; }
    /// The id of the account that was read last, also after a log-out; empty before the first.
    const std::string& UserId() const { return _account.UserId; }
    /// A session has become ready.
    engine::Event<AuthenticationMode> UserAuthenticated;

    /// Ends without a session when every authenticator is refused. Throws InvalidOperation while the service is
    /// disabled. A login that gets no answer throws WebError, and is repeated in the background until a log-out.
    engine::Task<> LoginAsync(Token token = {});
    /// Forgets the session at once, then tells the server. Never fails.
    engine::Task<> LogoutAsync(Token token = {});
    /// The session, renewed once if it is about to expire. None when there is none or the renewal is refused.
    engine::Task<std::optional<Session>> GetSession(Token token = {});
    /// Throws InvalidSessionException instead of giving none.
    engine::Task<Session> GetRequiredSession(Token token = {});
    /// A new session for an existing account. It doesn't become the current one.
    engine::Task<std::optional<Session>> ReauthenticateAsync(Token token = {});
    engine::Task<> FetchAccountAsync(Session session, Token token = {});
    engine::Task<> FetchAccountAsync(Token token = {});
    /// Links every authenticator's identity to the account; failures are only logged.
    engine::Task<> TryLinkAccountsAsync(Session session, Token token = {});
    engine::Task<> TryLinkAccountsAsync(Token token = {});

    // ---- Saves

    /// Stores a JSON object as a new save and returns its id; an empty text returns an empty id. With `PurgeAfterSave`
    /// older saves are removed afterwards, and a failure of that is only logged; but when the new save turns out to
    /// lack a block, it is removed instead and the upload fails with StorageObjectConsistencyException.
    engine::Task<std::string> UploadGameSave(std::string json, engine::DataValue metadata,
                                             std::string id = GameSaveHeader::GenerateId(), Token token = {});
    /// The save's JSON text. The server reformats a single-block save; a multi-block save comes back byte for byte.
    engine::Task<std::string> DownloadGameSave(std::string id, Token token = {});
    template <class T>
    engine::Task<std::shared_ptr<T>> DownloadGameSave(std::string id, Token token = {});
    engine::Task<> RemoveGameSaveAsync(std::string id, Token token = {});  ///< unused
    /// Headers that can't be read are logged and left out.
    engine::Task<std::vector<GameSaveHeader>> GetGameSaveHeadersAsync(Token token = {});
    engine::Task<GameSavesRegistry> GetGameSavesRegistryAsync(Token token = {});
    engine::Task<GameSaveObjects> ListGameSaveObjectsAsync(Session session, Token token = {});
    /// Without a selector, the configured one is used.
    engine::Task<> PurgeGameSavesAsync(PurgeSelector selector = {}, Token token = {});  ///< unused

    // ---- Storage objects of the session's user

    engine::Task<std::optional<engine::CloudObject>> GetStorageObjectAsync(Session session, std::string collection,
                                                                           std::string key, Token token = {});
    /// The value as a record. Throws StorageObjectNotFoundException.
    template <class T>
    engine::Task<T> GetStorageObjectAsync(Session session, std::string collection, std::string key, Token token = {});
    template <class T>
    engine::Task<T> GetStorageObjectOrDefaultAsync(Session session, std::string collection, std::string key,
                                                   T defaultValue, Token token = {});  ///< unused
    /// Returns the objects that exist, in any order.
    engine::Task<std::vector<engine::CloudObject>> GetStorageObjectsAsync(Session session, std::string collection,
                                                                          std::vector<std::string> keys,
                                                                          Token token = {});
    engine::Task<> SetStorageObjectAsync(Session session, std::string collection, std::string key, std::string value,
                                         Token token = {});
    engine::Task<> RemoveStorageObjectAsync(Session session, std::string collection, std::string key,
                                            Token token = {});  ///< unused
    /// All or nothing: every key must exist.
    engine::Task<> RemoveStorageObjectsAsync(Session session, std::string collection, std::vector<std::string> keys,
                                             Token token = {});

    // ---- Leaderboards

    engine::Task<> WriteLeaderboardRecordAsync(std::string leaderboardId, std::int64_t score, engine::ScoreRule rule,
                                               Token token = {});  ///< unused
    engine::Task<engine::CloudScorePage> ListLeaderboardRecordsAsync(std::string leaderboardId, int limit,
                                                                     std::string cursor = {},
                                                                     Token token = {});  ///< unused
    engine::Task<engine::CloudScorePage> ListLeaderboardRecordsAroundOwnerAsync(std::string leaderboardId, int limit,
                                                                                Token token = {});  ///< unused

private:
    /// Throws InvalidOperation while the service is disabled.
    const engine::CloudServer& Client() const;
    AuthenticationContext Context() { return {Client(), _account, _data, *_logger}; }

    void ApplyLimits();
    /// Runs as long as the program, and connects the stored session or repeats a lost login whenever none is ready.
    engine::Task<> AutoConnectAsync(Token token);
    engine::Task<> TryConnectAsync(Token token);
    engine::Task<> InitializeSessionAsync(Session session, Token token);
    // These three give none only when the server has refused, and throw when it didn't answer.
    engine::Task<std::optional<Session>> AuthenticateAsync(bool createAccount, Token token);
    engine::Task<std::optional<Session>> TryRefreshSessionAsync(Session session, Token token);
    engine::Task<std::optional<Session>> RenewSessionAsync(Session former, Token token);
    bool IsSessionExpired(const Session& session) const;
    bool IsOfCurrentPlayer(const Session& session) const { return _session && _session->UserId() == session.UserId(); }
    /// Sends a request of `CloudServer` with the newest session of that player. When the server refuses the token,
    /// which the device's clock may still call valid, the session is renewed and the request repeated, once.
    template <class Request, class... Arguments>
    std::invoke_result_t<Request, const engine::CloudServer&, Session, Arguments..., Token> SendAsync(
        Request request, Session session, Token token, Arguments... arguments);
    std::optional<Session> LoadSessionFromData();
    /// Makes it the current session, and stores it on the device.
    void SetSession(const Session& session);
    void DropSession();

    // Both give the number of blocks written, or 0 when the text is too long or too short for that way.
    engine::Task<int> TryUploadAsSingleBlock(Session session, std::string id, std::string json, Token token);
    engine::Task<int> TryUploadAsMultiBlock(Session session, std::string id, std::string json, Token token);
    engine::Task<> PurgeAfterUploadAsync(std::string uploadedId, Token token);
    engine::Task<> RemoveListedSaveAsync(Session session, std::string id, GameSaveObjects objects, Token token);
    engine::Task<> RemoveUnusedGameSaveBlocksAsync(Session session, GameSaveObjects objects, engine::DateTime now,
                                                   Token token);

    NakamaServiceConfig _config;
    NakamaServiceData _data;
    std::shared_ptr<ILogger> _logger = std::make_shared<MultipleLoggers>();
    std::shared_ptr<engine::CloudServer> _client;
    std::optional<Session> _session;
    engine::CloudAccount _account;
    bool _sessionReady = false;
    bool _isLoggingIn = false;
    bool _isLoginUnfinished = false;  ///< a request failed, and the login is to be repeated
    int _logoutCount = 0;             ///< an answer to a request from before a log-out must not bring the session back
    std::string _lastUploadedId;
};

template <class Request, class... Arguments>
std::invoke_result_t<Request, const engine::CloudServer&, engine::CloudSession, Arguments..., engine::CancellationToken>
NakamaService::SendAsync(Request request, Session session, Token token, Arguments... arguments) {
    if (IsOfCurrentPlayer(session)) session = *_session;
    try {
        co_return co_await std::invoke(request, Client(), session, arguments..., token);
    } catch (const engine::CloudRefusal& refusal) {
        if (refusal.Status != engine::CloudRefusal::Unauthorized) throw;
    }
    // Another request may have renewed the session meanwhile.
    if (_session && _session->AccessToken() == session.AccessToken()) co_await RenewSessionAsync(session, token);
    if (!IsOfCurrentPlayer(session)) throw InvalidSessionException();
    co_return co_await std::invoke(request, Client(), *_session, arguments..., token);
}

template <class T>
engine::Task<std::shared_ptr<T>> NakamaService::DownloadGameSave(std::string id, Token token) {
    const std::string json = co_await DownloadGameSave(id, token);
    auto save = std::make_shared<T>();
    engine::LoadRecord(*save, engine::ReadJson(json, id), id);
    co_return save;
}

template <class T>
engine::Task<T> NakamaService::GetStorageObjectAsync(Session session, std::string collection, std::string key,
                                                     Token token) {
    const auto object = co_await GetStorageObjectAsync(session, collection, key, token);
    if (!object) throw StorageObjectNotFoundException(collection, key);
    T record;
    engine::LoadRecord(record, engine::ReadJson(object->Value, key), key);
    co_return record;
}

template <class T>
engine::Task<T> NakamaService::GetStorageObjectOrDefaultAsync(Session session, std::string collection, std::string key,
                                                              T defaultValue, Token token) {
    try {
        co_return co_await GetStorageObjectAsync<T>(session, collection, key, token);
    } catch (const StorageObjectNotFoundException&) {
        co_return defaultValue;
    }
}

}  // namespace cloud
