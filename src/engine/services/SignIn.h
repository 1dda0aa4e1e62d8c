#pragma once

#include <functional>
#include <optional>
#include <string>

namespace engine {

enum class SignInStatus { Success, InternalError, Cancelled };

/// Sign-in with the phone's games platform.
class SignIn {
public:
    using Answer = std::function<void(SignInStatus)>;

    static SignIn& Current();
    virtual ~SignIn() = default;

    /// Whether the platform has a games service that signs players in. Others know only the local user.
    virtual bool HasGameService() { return true; }
    virtual void Activate() = 0;
    /// Start-up waits for this answer, so it comes in any case: after 30 seconds without a reply it is InternalError.
    /// Seconds in which a sign-in window keeps the game paused don't count.
    void Authenticate(Answer answer);
    /// Lets LocalUser know who was signed in.
    virtual void AuthenticateLocalUser(std::function<void(bool succeeded)> answer) = 0;

    struct User {
        std::string Id;
        bool IsAuthenticated = false;
    };
    virtual std::optional<User> LocalUser() = 0;

protected:
    virtual void AskPlatform(Answer answer) = 0;
};

}  // namespace engine
