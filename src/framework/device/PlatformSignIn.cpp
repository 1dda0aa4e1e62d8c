#include "framework/device/PlatformSignIn.h"

#include "engine/services/SignIn.h"
#include "framework/host/AppHostBuilder.h"

#include <memory>
#include <optional>

namespace framework {

namespace {

engine::Task<> SignInAsync(engine::CancellationToken token) {
    engine::SignIn& platform = engine::SignIn::Current();
    platform.Activate();
    auto status = std::make_shared<std::optional<engine::SignInStatus>>();
    platform.Authenticate([status](engine::SignInStatus answer) { *status = answer; });
    if (!*status) co_await engine::WaitUntil([status] { return status->has_value(); }, token);
    if (**status != engine::SignInStatus::Success) co_return;

    auto isAnswered = std::make_shared<bool>(false);
    platform.AuthenticateLocalUser([isAnswered](bool) { *isAnswered = true; });
    if (!*isAnswered) co_await engine::WaitUntil([isAnswered] { return *isAnswered; }, token);
}

}  // namespace

void AddPlatformSignIn(AppHostBuilder& builder) { builder.AddRunAction("platform sign-in", SignInAsync); }

}  // namespace framework
