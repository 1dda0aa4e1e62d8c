#pragma once

#include "engine/services/SignIn.h"

namespace engine {

/// The desktop's stand-in for platform sign-in, with a single player.
class DesktopSignIn : public SignIn {
public:
    static DesktopSignIn& Current();

    std::optional<SignInStatus> Reply = SignInStatus::Success;  ///< none: it never replies
    std::string UserId = "desktop-player";
    bool IsGameServiceThere = true;

    bool HasGameService() override { return IsGameServiceThere; }
    void Activate() override;
    void Authenticate(Answer answer) override;
    void AuthenticateLocalUser(std::function<void(bool succeeded)> answer) override;
    std::optional<User> LocalUser() override;

private:
    bool _isSignedIn = false;
};

}  // namespace engine
