#pragma once

#include "engine/services/cloud/CloudServer.h"
#include "engine/tasks/Task.h"

#include <optional>
#include <string>
#include <utility>

namespace cloud {

class ILogger;
class NakamaServiceData;

/// The parts of the service that an authenticator uses; they live as long as the service.
struct AuthenticationContext {
    const engine::CloudServer& Client;
    const engine::CloudAccount& Account;  ///< the account that was read last
    NakamaServiceData& Data;
    ILogger& Logger;
};

/// One method of authenticating the player to the server.
class INakamaAuthenticator {
public:
    using SessionTask = engine::Task<std::optional<engine::CloudSession>>;

    virtual ~INakamaAuthenticator() = default;
    /// None when this identity isn't available. `createAccount` lets the server make an account for an unknown one.
    virtual SessionTask AuthenticateAsync(AuthenticationContext context, bool createAccount,
                                          engine::CancellationToken token) = 0;
    /// Adds this identity to the session's account.
    virtual engine::Task<> LinkAsync(AuthenticationContext context, engine::CloudSession session,
                                     engine::CancellationToken token) = 0;
};

/// The device's unique id, or a stored random one where the device has none.
class DeviceIdAuthenticator final : public INakamaAuthenticator {
public:
    SessionTask AuthenticateAsync(AuthenticationContext context, bool createAccount,
                                  engine::CancellationToken token) override;
    engine::Task<> LinkAsync(AuthenticationContext context, engine::CloudSession session,
                             engine::CancellationToken token) override;

private:
    static constexpr auto DeviceIdKey = "deviceId";
    static std::string GetDeviceId(NakamaServiceData& data);
};

/// An id of the application's choice; without one, the id that worked last.
class CustomIdAuthenticator final : public INakamaAuthenticator {  ///< unused
public:
    explicit CustomIdAuthenticator(std::string customId = {}) : _customId(std::move(customId)) {}

    SessionTask AuthenticateAsync(AuthenticationContext context, bool createAccount,
                                  engine::CancellationToken token) override;
    engine::Task<> LinkAsync(AuthenticationContext context, engine::CloudSession session,
                             engine::CancellationToken token) override;

private:
    static constexpr auto CustomIdKey = "customId";
    std::string GetCustomId(const NakamaServiceData& data);

    std::string _customId;
};

/// The player's id at the phone's game service, sent as a custom id. That proves nothing by itself: docs/saves.md says
/// what the server has to check.
class EngineSocialAuthenticator final : public INakamaAuthenticator {
public:
    explicit EngineSocialAuthenticator(std::string userId = {}) : _userId(std::move(userId)) {}

    SessionTask AuthenticateAsync(AuthenticationContext context, bool createAccount,
                                  engine::CancellationToken token) override;
    engine::Task<> LinkAsync(AuthenticationContext context, engine::CloudSession session,
                             engine::CancellationToken token) override;

private:
    std::string GetUserId() const;

    std::string _userId;
};

}  // namespace cloud
