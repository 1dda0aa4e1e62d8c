#include "game/core/content/AddressableHelper.h"

#include "engine/Engine.h"
#include "engine/assets/Content.h"
#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/services/Publisher.h"
#include "framework/config/BuildInfo.h"
#include "game/core/content/AddressableUtils.h"
#include "game/core/content/DownloadOperation.h"
#include "game/core/content/SceneHandle.h"

namespace game {

static constexpr RepeatPolicy defaultPolicy{3};
static constexpr RepeatPolicy defaultInfinityRepeatPolicy{-1};

static engine::StaticState<std::string> endpoint{[] { return std::string(DWELLORY_CONTENT_ADDRESS); }};

/// What comes from there is loaded, so nobody on the way may change it.
static bool IsSafeAddress(std::string_view address) {
    if (address.starts_with("https://")) return true;
    const bool isLocal = address.starts_with("http://127.0.0.1:") || address.starts_with("http://localhost:");
    return isLocal && engine::Engine::Options().IsDevelopmentBuild;
}

const std::string& AddressableHelper::Endpoint() { return *endpoint; }
void AddressableHelper::SetEndpoint(std::string address) { *endpoint = std::move(address); }

engine::Task<> AddressableHelper::Initialize(engine::CancellationToken token) {
    const std::string address = engine::Publisher::Current().ContentAddress();
    if (IsSafeAddress(address))
        SetEndpoint(address);
    else if (!address.empty())
        engine::Log::Error("Nothing is downloaded from the unsafe address '" + address + "'");
    engine::Content::SetValue("ContentAddress", [] { return Endpoint(); });
    const engine::Handle<> handle = engine::Content::Initialize();
    co_await AddressableUtils::WaitForOperationCompleteAsync(handle, nullptr, token);
    // What is installed with the game can be played all the same.
    if (handle.Error()) engine::Log::Exception(handle.Error());
}

engine::Task<> AddressableHelper::DownloadSceneAsync(std::shared_ptr<ISceneHandle> handle, IProgressView* view,
                                                     engine::CancellationToken token) {
    if (handle->IsDownloaded()) co_return;
    co_await defaultInfinityRepeatPolicy.ExecuteAsync(std::make_shared<DownloadOperation>(handle, view), token);
}

engine::Task<> AddressableHelper::LoadSceneAsync(std::shared_ptr<ISceneHandle> handle, IProgressView* view,
                                                 engine::CancellationToken token) {
    const bool wasDownloaded = handle->IsDownloaded();
    co_await DownloadSceneAsync(handle, view, token);
    co_await handle->LoadAsync(wasDownloaded ? nullptr : view, token);
}

engine::Task<bool> AddressableHelper::TryDownloadInBackgroundIfRequiredAsync(std::string key,
                                                                             engine::CancellationToken token) {
    if (AddressableUtils::IsDownloaded(key)) co_return true;
    if (!AddressableUtils::IsInternetReachable()) co_return false;
    auto operation = std::make_shared<DownloadOperation>(key, key, nullptr);
    co_await defaultPolicy.ExecuteAsync(operation, token);
    co_return operation->Status() == OperationStatus::Succeeded;
}

}  // namespace game
