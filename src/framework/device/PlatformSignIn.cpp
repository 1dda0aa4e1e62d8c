/*
 * Runs the sign-in as a start-up action and turns the engine's callbacks into tasks that can be
 * awaited. With a game service, the local user is authenticated only after the service has
 * reported success; without one, isWanted decides.
 */
#include "framework/device/PlatformSignIn.h"

#include "engine/services/SignIn.h"
#include "framework/host/AppHostBuilder.h"

#include <memory>
#include <optional>

namespace framework {

engine::Task<> AuthenticateLocalUserAsync(engine::CancellationToken token) {
    // The callback shares ownership of the flag, so an answer that arrives after this coroutine
    // has ended still finds it alive.
    auto isAnswered = std::make_shared<bool>(false);
    engine::SignIn::Current().AuthenticateLocalUser([isAnswered](bool) { *isAnswered = true; });
    // The callback may already have run inside the call above; then there is nothing to wait for.
    if (!*isAnswered) co_await engine::WaitUntil([isAnswered] { return *isAnswered; }, token);
}

namespace {

engine::Task<> SignInToGameServiceAsync(engine::CancellationToken token) {
    engine::SignIn& platform = engine::SignIn::Current();
    platform.Activate();
    auto status = std::make_shared<std::optional<engine::SignInStatus>>();
    platform.Authenticate([status](engine::SignInStatus answer) { *status = answer; });
    if (!*status) co_await engine::WaitUntil([status] { return status->has_value(); }, token);
    // Any other status ends the sign-in normally, without an exception.
    if (**status == engine::SignInStatus::Success) co_await AuthenticateLocalUserAsync(token);
}

engine::Task<> SignInAsync(std::function<bool()> isWanted, engine::CancellationToken token) {
    if (engine::SignIn::Current().HasGameService())
        co_await SignInToGameServiceAsync(token);
    else if (!isWanted || isWanted())
        co_await AuthenticateLocalUserAsync(token);
}

}  // namespace

void AddPlatformSignIn(AppHostBuilder& builder, std::function<bool()> isWanted) {
    builder.AddRunAction("platform sign-in", [isWanted = std::move(isWanted)](engine::CancellationToken token) {
        return SignInAsync(isWanted, std::move(token));
    });
}

}  // namespace framework
