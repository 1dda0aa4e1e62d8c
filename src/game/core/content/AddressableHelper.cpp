/*
 * Gets content onto the device and loads scenes from it. Each download path first checks whether
 * the content is already there, then wraps the work in a DownloadOperation and hands it to a
 * RepeatPolicy. Scene downloads use the endless policy, so a normal return means the scene has
 * arrived. The other paths stop after three attempts and read the outcome from the operation's
 * status, because a failed download is recorded there, not thrown. Initialize has to run first,
 * since it settles the endpoint and starts the content system.
 */
#include "game/core/content/AddressableHelper.h"

#include "engine/assets/Content.h"
#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/services/Publisher.h"
#include "engine/services/Web.h"
#include "game/core/content/AddressableUtils.h"
#include "game/core/content/DownloadOperation.h"
#include "game/core/content/SceneHandle.h"
#include "game/core/splash/SplashTransition.h"
#include "game/hud/GameHudManager.h"
#include "game/level/stages/catalogue/ItemsLibrary.h"
#include "meta/home/HomeUtils.h"

namespace game {

static constexpr RepeatPolicy defaultPolicy{3};
// A negative count fails the policy's `attempts > 0` test, so no number of failed downloads ends
// the loop.
static constexpr RepeatPolicy defaultInfinityRepeatPolicy{-1};

static engine::StaticState<std::string> endpoint{[] { return std::string(DWELLORY_CONTENT_ADDRESS); }};

const std::string& AddressableHelper::Endpoint() { return *endpoint; }
void AddressableHelper::SetEndpoint(std::string address) { *endpoint = std::move(address); }

engine::Task<> AddressableHelper::Initialize(engine::CancellationToken token) {
    const std::string address = engine::Publisher::Current().ContentAddress();
    // Downloaded content is loaded by the game, so the connection must be secure.
    if (engine::Web::IsTrusted(address))
        SetEndpoint(address);
    else if (!address.empty())
        engine::Log::Error("Nothing is downloaded from the unsafe address '" + address + "'");
    // Registers a function, not a string, so the endpoint is looked up at each call and a later
    // SetEndpoint still counts. It is registered before Content::Initialize so that the value
    // exists when initialization starts.
    engine::Content::SetValue("ContentAddress", [] { return Endpoint(); });
    const engine::Handle<> handle = engine::Content::Initialize();
    co_await AddressableUtils::WaitForOperationCompleteAsync(handle, nullptr, token);
    // The installed content can still be played.
    if (handle.Error()) engine::Log::Exception(handle.Error());
}

engine::Task<> AddressableHelper::DownloadSceneAsync(std::shared_ptr<ISceneHandle> handle, IProgressView* view,
                                                     engine::CancellationToken token) {
    if (handle->IsDownloaded()) co_return;
    co_await defaultInfinityRepeatPolicy.ExecuteAsync(std::make_shared<DownloadOperation>(handle, view), token);
}

engine::Task<> AddressableHelper::LoadSceneAsync(std::shared_ptr<ISceneHandle> handle, IProgressView* view,
                                                 engine::CancellationToken token) {
    // Read before the download: afterwards the scene counts as downloaded in either case, and
    // LoadAsync would never get the view.
    const bool wasDownloaded = handle->IsDownloaded();
    co_await DownloadSceneAsync(handle, view, token);
    co_await handle->LoadAsync(wasDownloaded ? nullptr : view, token);
    // The gifts of the home's next zone are downloaded in the background during the level.
    (void)ItemsLibrary::Instance().TryDownloadPack(home::HomeUtils::GetCurrentHomeActiveZoneId(), token);
}

engine::Task<bool> AddressableHelper::TryDownloadIfRequiredAsync(std::string key, bool showLoadingSplash,
                                                                 engine::CancellationToken token) {
    // Checked before the connection, so that content already on the device works offline and
    // brings up no message.
    if (AddressableUtils::IsDownloaded(key)) co_return true;
    if (!AddressableUtils::AssertInternetReachable()) co_return false;
    const engine::Ref<GameHudManager> hud = GameHudManager::Instance();
    auto operation = std::make_shared<DownloadOperation>(key, key, hud->LoadingSplash());
    std::exception_ptr error;
    // C++ doesn't allow co_await in a catch block. The exception is therefore kept, the splash is
    // hidden after the block, and then the exception is thrown again. Hiding uses an empty token,
    // so a cancelled `token` can't interrupt it.
    try {
        if (showLoadingSplash) co_await hud->ShowTransitShadowAsync(token);
        co_await defaultPolicy.ExecuteAsync(operation, token);
    } catch (...) {
        error = std::current_exception();
    }
    // The splash is hidden whatever the outcome.
    if (showLoadingSplash) co_await hud->HideTransitShadowAsync({});
    if (error) std::rethrow_exception(error);
    // Running out of attempts doesn't throw, so the status tells the outcome: after three failed
    // downloads this gives false.
    co_return operation->Status() == OperationStatus::Succeeded;
}

// Shared by both background overloads. Being offline at the start gives false without a message.
// With a null view the policy has nowhere to show an error, but it still waits if the connection
// is lost between attempts.
static engine::Task<bool> DownloadInBackground(engine::ContentKey key, std::string target,
                                               engine::CancellationToken token) {
    if (AddressableUtils::IsDownloaded(key)) co_return true;
    if (!AddressableUtils::IsInternetReachable()) co_return false;
    auto operation = std::make_shared<DownloadOperation>(key, target, nullptr);
    co_await defaultPolicy.ExecuteAsync(operation, token);
    co_return operation->Status() == OperationStatus::Succeeded;
}

engine::Task<bool> AddressableHelper::TryDownloadInBackgroundIfRequiredAsync(std::string key,
                                                                             engine::CancellationToken token) {
    return DownloadInBackground(key, key, std::move(token));
}
engine::Task<bool> AddressableHelper::TryDownloadInBackgroundIfRequiredAsync(engine::AssetRef reference,
                                                                             std::string target,
                                                                             engine::CancellationToken token) {
    // The `||` skips the download check altogether for a reference that is already loaded.
    co_return reference.Loaded() || co_await DownloadInBackground(reference, std::move(target), std::move(token));
}

}  // namespace game
