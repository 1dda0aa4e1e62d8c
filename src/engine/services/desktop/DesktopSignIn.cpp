/*
 * Settles sign-in requests from `Reply`: the flag behind LocalUser changes during the call, while
 * the callback goes through AnswerLater with a copied result, so that a later change of `Reply`
 * can't alter it.
 */
#include "engine/services/desktop/DesktopSignIn.h"

#include "engine/core/StaticState.h"
#include "engine/services/desktop/Answers.h"
#include "engine/services/desktop/PhoneLog.h"

namespace engine {

static StaticState<DesktopSignIn> signIn;

SignIn& SignIn::Current() { return *signIn; }
DesktopSignIn& DesktopSignIn::Current() { return *signIn; }

void DesktopSignIn::Activate() { PhoneLog::Add("SignIn.Activate"); }

void DesktopSignIn::Authenticate(Answer answer) {
    PhoneLog::Add("SignIn.Authenticate");
    if (!Reply) return;
    _isSignedIn = *Reply == SignInStatus::Success;
    AnswerLater([answer = std::move(answer), reply = *Reply] { answer(reply); });
}

void DesktopSignIn::AuthenticateLocalUser(std::function<void(bool)> answer) {
    PhoneLog::Add("SignIn.AuthenticateLocalUser");
    // An earlier success is kept. An empty `Reply` equals no status, so a player who isn't signed
    // in gets false here, where Authenticate stays silent.
    _isSignedIn = _isSignedIn || Reply == SignInStatus::Success;
    AnswerLater([answer = std::move(answer), isSignedIn = _isSignedIn] { answer(isSignedIn); });
}

std::optional<SignIn::User> DesktopSignIn::LocalUser() {
    if (!_isSignedIn) return std::nullopt;
    return User{UserId, true};
}

}  // namespace engine
