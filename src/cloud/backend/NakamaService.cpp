/*
 * Keeps one player's session usable: it restores stored tokens, renews them before they expire and
 * reconnects in the background. Run comes first, because it creates the client that requests need.
 * A login or the background loop then obtains a session, reads the account, links the identities
 * and announces the session as ready. Other coroutines can run during each wait, so results are
 * checked against the log-out count or the current player before they change the shared session.
 */
#include "cloud/backend/NakamaService.h"

#include "cloud/backend/NakamaServiceUtils.h"
#include "engine/core/ScopeExit.h"
#include "engine/core/StaticState.h"
#include "engine/services/Device.h"
#include "engine/services/Web.h"
#include "engine/time/Clock.h"

#include <algorithm>
#include <utility>

namespace cloud {

using engine::Task;
using OptionalSession = std::optional<engine::CloudSession>;

NakamaService& NakamaService::Instance() {
    static engine::StaticState<std::unique_ptr<NakamaService>> service(
        [] { return std::make_unique<NakamaService>(); });
    return **service;
}

const engine::CloudServer& NakamaService::Client() const {
    if (!_client) throw engine::InvalidOperation("The cloud service is not configured.");
    return *_client;
}

// Start.

void NakamaService::Run(NakamaServiceConfig config, Token token) {
    _config = std::move(config);
    // With no loggers configured the wrapper is empty and messages go nowhere, so later code can
    // log without a check.
    _logger =
        _config.Loggers.size() == 1 ? _config.Loggers.front() : std::make_shared<MultipleLoggers>(_config.Loggers);

    // The checks that follow return before _client is set, which is what leaves the service
    // disabled.
    const auto [scheme, host] = NakamaServiceUtils::ParseServerUrl(_config.ServerUrl);
    if (host.empty()) return _logger->LogError("Server url is invalid '" + _config.ServerUrl + "'");
    if (_config.ServerKey.empty()) return _logger->LogError("Server key is missing.");
    ApplyLimits();

    _client = engine::CloudServer::At({scheme, host, _config.Port, _config.ServerKey});
    _data = NakamaServiceData::LoadOrCreate();
    _session = LoadSessionFromData();
    (void)AutoConnectAsync(std::move(token));
}

// Corrects _config in place and logs what it replaces, so it has to run after _logger is chosen
// and before anything reads the settings.
void NakamaService::ApplyLimits() {
    if (_config.BlockSize <= 1024) {
        _logger->LogWarning("Block size cannot be less than 1024 bytes.");
        _config.BlockSize = NakamaServiceConfig::DefaultBlockSize;
    }
    if (const auto shortest = engine::TimeSpan::FromSeconds(10); _config.TokenExpirationOverlap < shortest) {
        _logger->LogWarning("Token expiration time cannot be less than 10 seconds.");
        _config.TokenExpirationOverlap = shortest;
    }
    if (_config.Authenticators.empty()) {
        _logger->LogWarning("Missing authenticators.Added DeviceIdAuthenticator by default.");
        _config.Authenticators.push_back(std::make_shared<DeviceIdAuthenticator>());
    }
    if (!_config.GameSavesPurgeSelector)
        _config.GameSavesPurgeSelector = NakamaServicePurgeSelectors::CreateCountLimiter(4);
}

Task<> NakamaService::AutoConnectAsync(Token token) {
    constexpr int shortestPause = 5'000, longestPause = 300'000;  // in milliseconds
    // The first pass runs at once. While attempts keep failing, the pauses are 5, 10, 20, 40, 80,
    // 160 and then 300 seconds. A pass with nothing to do resets the pause to 0, which the clamp
    // raises to 5 seconds, so a return of the network is noticed soon.
    for (int pause = 0;; co_await engine::Delay(pause, token)) {
        if (_sessionReady || (_data.AuthToken.empty() && !_isLoginUnfinished) ||
            engine::Device::Current().Reachability() == engine::Reachability::None)
            pause = 0;
        else
            co_await TryConnectAsync(token);
        pause = std::clamp(2 * pause, shortestPause, longestPause);
    }
}

Task<> NakamaService::TryConnectAsync(Token token) {
    // A refusal has dropped the session, but the server may accept its player later.
    if (!_session) _session = LoadSessionFromData();
    try {
        // An unfinished login goes first, because it may create an account, while GetSession can
        // only return or renew a session that exists.
        if (_isLoginUnfinished)
            co_await LoginAsync(token);
        else if (const OptionalSession session = co_await GetSession(token))
            co_await InitializeSessionAsync(*session, token);
    } catch (...) {
        // The failure stops here so that the background loop lives on and tries again after a
        // longer pause.
        _logger->LogError("Failed to connect to server.", std::current_exception());
    }
}

// Logging in and out.

Task<> NakamaService::LoginAsync(Token token) {
    // A log-out during one of the waits changes the counter, which marks this login's result as
    // outdated.
    const int logouts = _logoutCount;
    // Cleared before the first wait, so that the background loop doesn't repeat a login that is
    // still running.
    _isLoginUnfinished = false;
    _isLoggingIn = true;
    const engine::ScopeExit done([this] { _isLoggingIn = false; });
    try {
        OptionalSession session = co_await GetSession(token);
        if (!session) {
            session = co_await AuthenticateAsync(true, token);
            // Refusal by all authenticators ends quietly. After a log-out the new session is
            // discarded before it can be stored.
            if (!session || logouts != _logoutCount) co_return;
            SetSession(*session);
        }
        if (!_sessionReady) co_await InitializeSessionAsync(*session, token);
    } catch (...) {
        // A log-out in the meantime also cancels the wish to log in, so the failure then asks for
        // no repeat.
        _isLoginUnfinished = logouts == _logoutCount;
        throw;
    }
}

Task<> NakamaService::LogoutAsync(Token token) {
    // Everything local is cleared before the first wait, so no other coroutine can pick up the old
    // session while the server is being told.
    ++_logoutCount;
    _isLoginUnfinished = false;
    // The copy keeps the tokens that SignOut needs after the member is reset.
    const OptionalSession session = _session;
    DropSession();
    // Also without a session: a failed renewal leaves tokens behind, which the next start would use.
    NakamaServiceData::Remove();
    // The tokens in memory must go too, or the next background pass would load the session from
    // them again.
    _data = {};
    if (!session) co_return;
    _logger->LogInfo("Close session: " + session->ToString());
    try {
        co_await Client().SignOut(*session, token);
    } catch (...) {
        // The tokens are gone from the device, and expire by themselves.
    }
}

Task<> NakamaService::InitializeSessionAsync(Session session, Token token) {
    co_await FetchAccountAsync(session, token);
    // During the request the player may have logged out or changed, and _session may be empty.
    if (!IsOfCurrentPlayer(session)) co_return;
    // The request may have renewed the session.
    co_await TryLinkAccountsAsync(*_session, token);
    // A login and the automatic connection can run at the same time. The first to end announces the session.
    if (!IsOfCurrentPlayer(session) || _sessionReady) co_return;
    // Set before the event, so that its handlers already find the session ready.
    _sessionReady = true;
    // If the background connection finishes first while a login is running, the mode is still
    // Login.
    UserAuthenticated(_isLoggingIn ? AuthenticationMode::Login : AuthenticationMode::RestoreSession);
}

// Tries the authenticators in their configured order, and the first session wins, even after
// earlier failures. If none gives one, a single unanswered attempt makes the result a failure
// instead of a refusal: with one refused and one timed out, the timeout is thrown, so callers
// don't drop a session that may still be good.
Task<OptionalSession> NakamaService::AuthenticateAsync(bool createAccount, Token token) {
    const AuthenticationContext context = Context();
    std::exception_ptr unanswered;
    for (const auto& authenticator : _config.Authenticators) {
        try {
            if (auto session = co_await authenticator->AuthenticateAsync(context, createAccount, token))
                co_return session;
        } catch (const engine::CloudRefusal&) {
            _logger->LogError("Failed to authenticate.", std::current_exception());
        } catch (...) {
            // A cancellation ends the whole attempt instead of moving on to the next
            // authenticator.
            token.ThrowIfCancelled();
            _logger->LogError("Failed to authenticate.", std::current_exception());
            unanswered = std::current_exception();
        }
    }
    if (unanswered) std::rethrow_exception(unanswered);
    co_return std::nullopt;
}

Task<OptionalSession> NakamaService::ReauthenticateAsync(Token token) {
    // Passing false asks the authenticators not to create an account, which only a login may do.
    return AuthenticateAsync(false, std::move(token));
}

// The account.

Task<> NakamaService::FetchAccountAsync(Session session, Token token) {
    const int logouts = _logoutCount;
    const engine::CloudAccount account = co_await SendAsync(&engine::CloudServer::ReadAccount, session, token);
    // An answer from before a log-out must not replace the account that was read last.
    if (logouts == _logoutCount) _account = account;
}

Task<> NakamaService::FetchAccountAsync(Token token) {
    co_await FetchAccountAsync(co_await GetRequiredSession(token), token);
}

Task<> NakamaService::TryLinkAccountsAsync(Session session, Token token) {
    const AuthenticationContext context = Context();
    for (const auto& authenticator : _config.Authenticators) {
        try {
            co_await authenticator->LinkAsync(context, session, token);
        } catch (...) {
            // One identity's failure doesn't keep the others from being linked, but a cancellation
            // stops the loop.
            token.ThrowIfCancelled();
            _logger->LogError("Failed to link.", std::current_exception());
        }
    }
}

Task<> NakamaService::TryLinkAccountsAsync(Token token) {
    if (const OptionalSession session = co_await GetSession(token)) co_await TryLinkAccountsAsync(*session, token);
}

// The current session.

Task<OptionalSession> NakamaService::GetSession(Token token) {
    if (!_session || !IsSessionExpired(*_session)) co_return _session;
    _logger->LogInfo("Session has expired.");
    co_return co_await RenewSessionAsync(*_session, token);
}

Task<OptionalSession> NakamaService::RenewSessionAsync(Session former, Token token) {
    const int logouts = _logoutCount;
    OptionalSession renewed = co_await TryRefreshSessionAsync(former, token);
    // The refresh token is tried first, then the authenticators. A lost answer throws out of
    // either call and leaves the current session in place.
    if (!renewed) renewed = co_await ReauthenticateAsync(token);
    // Returns without touching _session, which may already belong to a later login.
    if (logouts != _logoutCount) co_return std::nullopt;

    // The phone's player may have changed. The caller's work was meant for the former account.
    if (renewed && _sessionReady && renewed->UserId() != former.UserId()) renewed.reset();
    if (renewed) {
        SetSession(*renewed);
    } else {
        DropSession();
        _logger->LogWarning("No available session.");
    }
    co_return renewed;
}

Task<engine::CloudSession> NakamaService::GetRequiredSession(Token token) {
    const OptionalSession session = co_await GetSession(token);
    if (!session) throw InvalidSessionException();
    co_return *session;
}

bool NakamaService::IsSessionExpired(const Session& session) const {
    // With an overlap of 10 seconds, a token that ends in 8 counts as expired, so a request
    // doesn't set out with a token about to lapse.
    return session.IsExpiredAt(engine::Clock::UtcNow() + _config.TokenExpirationOverlap);
}

Task<OptionalSession> NakamaService::TryRefreshSessionAsync(Session session, Token token) {
    if (session.RefreshToken().empty() || session.IsRefreshExpired()) co_return std::nullopt;
    _logger->LogInfo("Attempt to refresh the existing session.");
    try {
        // Only a refusal becomes none. Other errors pass through, so being offline doesn't lead to
        // reauthentication.
        co_return co_await Client().Refresh(session, token);
    } catch (const engine::CloudRefusal&) {
        _logger->LogInfo("Couldn't refresh the session so reauthenticate.");
        co_return std::nullopt;
    }
}

// Only rebuilds the session from the tokens. An expired one is returned too, and GetSession renews
// it later.
OptionalSession NakamaService::LoadSessionFromData() {
    if (_data.AuthToken.empty()) return std::nullopt;
    try {
        Session session = Session::FromTokens(_data.AuthToken, _data.RefreshToken);
        _logger->LogInfo("Loaded session: " + session.ToString());
        return session;
    } catch (const engine::FormatError& error) {
        _logger->LogWarning(error.Message());
        return std::nullopt;
    }
}

void NakamaService::SetSession(const Session& session) {
    // Compared before _session is overwritten. A renewal for the same player stays ready and isn't
    // announced again, while another player's session has to be initialized first.
    if (_session && _session->UserId() != session.UserId()) _sessionReady = false;
    _session = session;
    _data.AuthToken = session.AccessToken();
    _data.RefreshToken = session.RefreshToken();
    _data.Save();
    _logger->LogInfo("New session: " + session.ToString());
}

// Leaves the tokens in _data, from which TryConnectAsync can try again after a refusal.
// LogoutAsync erases them itself.
void NakamaService::DropSession() {
    _session.reset();
    _sessionReady = false;
}

}  // namespace cloud
