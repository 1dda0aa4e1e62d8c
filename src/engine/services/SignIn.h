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
    /// Answers in a later frame, after the player has closed a sign-in window if there is one.
    virtual void Authenticate(Answer answer) = 0;
    /// Lets LocalUser know who was signed in.
    virtual void AuthenticateLocalUser(std::function<void(bool succeeded)> answer) = 0;

    struct User {
        std::string Id;
        bool IsAuthenticated = false;
    };
    virtual std::optional<User> LocalUser() = 0;
};

}  // namespace engine
