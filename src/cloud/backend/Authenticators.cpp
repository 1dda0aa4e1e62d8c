/*
 * Signs the player in to the cloud server by one of three identities, or links that identity to an
 * account that is already signed in. Each authenticator first finds its id, from the service's
 * stored data, the device, the phone's game service or its constructor. It then passes the id to
 * the server's client. A missing id gives an empty result or a skipped link, while errors from the
 * client pass on to the caller.
 */
#include "cloud/backend/Authenticators.h"

#include "cloud/backend/Loggers.h"
#include "cloud/backend/NakamaServiceData.h"
#include "cloud/backend/NakamaServiceUtils.h"
#include "engine/core/Guid.h"
#include "engine/services/Device.h"
#include "engine/services/SignIn.h"
#include "framework/device/PlatformSignIn.h"

namespace cloud {

using engine::CancellationToken;
using engine::CloudSession;
using engine::Task;
using NakamaServiceUtils::ShortenId;
using SessionTask = INakamaAuthenticator::SessionTask;

// Device id.

std::string DeviceIdAuthenticator::GetDeviceId(NakamaServiceData& data) {
    // A stored id wins over the device's own, so the player keeps the same account even if the
    // device later reports another id.
    std::string id = data.GetString(DeviceIdKey);
    if (!id.empty()) return id;
    id = engine::Device::Current().Facts().UniqueId;
    // A random id differs on each call, so it must be stored below; otherwise the next sign-in
    // would use a different identity.
    if (id == "n/a") id = engine::Guid::New().ToString();
    data.SetString(DeviceIdKey, id);
    return id;
}

// The context is taken by value: the coroutine keeps its own copy of the references while it waits
// for the server.
SessionTask DeviceIdAuthenticator::AuthenticateAsync(AuthenticationContext context, bool createAccount,
                                                     CancellationToken token) {
    const std::string id = GetDeviceId(context.Data);
    context.Logger.LogInfo("Authenticate with device ID: " + ShortenId(id));
    co_return co_await context.Client.SignInWithDevice(id, createAccount, token);
}

Task<> DeviceIdAuthenticator::LinkAsync(AuthenticationContext context, CloudSession session, CancellationToken token) {
    const std::string id = GetDeviceId(context.Data);
    context.Logger.LogInfo("Link device ID: " + ShortenId(id));
    co_await context.Client.LinkDevice(session, id, token);
}

// Custom id.

std::string CustomIdAuthenticator::GetCustomId(const NakamaServiceData& data) {
    // An id from the constructor comes first. The stored one is read once and then kept; while
    // both are empty, each call looks again.
    if (_customId.empty()) _customId = data.GetString(CustomIdKey);
    return _customId;
}

SessionTask CustomIdAuthenticator::AuthenticateAsync(AuthenticationContext context, bool createAccount,
                                                     CancellationToken token) {
    const std::string id = GetCustomId(context.Data);
    if (id.empty()) {
        context.Logger.LogInfo("Skip authentication. Missing custom ID.");
        co_return std::nullopt;
    }
    context.Logger.LogInfo("Authenticate with custom ID: " + ShortenId(id));
    const CloudSession session = co_await context.Client.SignInWithCustomId(id, createAccount, token);
    // Stored only after the server has accepted it. If the sign-in throws, the previously stored
    // id remains.
    context.Data.SetString(CustomIdKey, id);
    co_return session;
}

Task<> CustomIdAuthenticator::LinkAsync(AuthenticationContext context, CloudSession session, CancellationToken token) {
    const std::string id = GetCustomId(context.Data);
    if (id.empty()) {
        context.Logger.LogInfo("Skip linking. Missing custom ID.");
        co_return;
    }
    context.Logger.LogInfo("Link custom id: " + ShortenId(id));
    co_await context.Client.LinkCustomId(session, id, token);
    // As with signing in, a failed link leaves the stored id alone.
    context.Data.SetString(CustomIdKey, id);
}

// The phone's game service.

std::string EngineSocialAuthenticator::GetUserId() const {
    // Without a given id the current user is asked for on every call and not remembered, so a
    // change of the phone's player is noticed.
    if (!_userId.empty()) return _userId;
    const auto user = engine::SignIn::Current().LocalUser();
    return user && user->IsAuthenticated ? user->Id : std::string();
}

SessionTask EngineSocialAuthenticator::AuthenticateAsync(AuthenticationContext context, bool createAccount,
                                                         CancellationToken token) {
    // The sign-in during the game's start fails while the device is offline.
    if (GetUserId().empty()) co_await framework::AuthenticateLocalUserAsync(token);
    // Read again, because the sign-in above may have supplied a user; it is still empty if that
    // didn't succeed.
    const std::string id = GetUserId();
    if (id.empty()) {
        context.Logger.LogInfo("Skip authentication. Missing EngineSocial user ID.");
        co_return std::nullopt;
    }
    context.Logger.LogInfo("Authenticate with EngineSocial user ID: " + ShortenId(id));
    // Goes through the same custom-id sign-in as CustomIdAuthenticator, but leaves nothing in the
    // stored data.
    co_return co_await context.Client.SignInWithCustomId(id, createAccount, token);
}

Task<> EngineSocialAuthenticator::LinkAsync(AuthenticationContext context, CloudSession session,
                                            CancellationToken token) {
    const std::string id = GetUserId();
    if (id.empty()) {
        context.Logger.LogInfo("Skip linking. Missing EngineSocial user ID.");
        co_return;
    }
    // The phone's player has changed. The link would replace the owner's id, and lock the owner out of the saves.
    if (const auto& account = context.Account;
        account.UserId == session.UserId() && !account.CustomId.empty() && account.CustomId != id) {
        // Reached when, for example, the session's account has the custom id "A" and the phone now
        // reports "B". With "A" again, or with no custom id on the account yet, linking goes on.
        context.Logger.LogWarning("Skip linking. The account belongs to another EngineSocial user ID.");
        co_return;
    }
    context.Logger.LogInfo("Link EngineSocial user ID: " + ShortenId(id));
    co_await context.Client.LinkCustomId(session, id, token);
}

}  // namespace cloud
