#include "cloud/sync/CloudSavesHelper.h"

#include "cloud/backend/NakamaService.h"
#include "cloud/backend/NakamaServiceUtils.h"
#include "cloud/data/GameSaveMetadata.h"
#include "cloud/screens/CloudSaveAlertScreen.h"
#include "cloud/screens/SaveSelectionScreen.h"
#include "cloud/sync/CloudSaveRules.h"
#include "cloud/sync/VantorKitNakamaLogger.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/ScopeExit.h"
#include "engine/core/StaticState.h"
#include "engine/data/Preferences.h"
#include "engine/services/Analytics.h"
#include "engine/services/Publisher.h"
#include "engine/services/SignIn.h"
#include "engine/services/desktop/FolderCloud.h"
#include "engine/time/Clock.h"
#include "framework/config/BuildInfo.h"
#include "framework/device/PlatformSignIn.h"
#include "framework/storage/DataProvider.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "game/economy/purchases/PurchaseRules.h"
#include "ui/alerts/AlertsService.h"

#include <algorithm>
#include <memory>
#include <set>
#include <string_view>
#include <utility>

namespace cloud {

using engine::CancellationToken;
using engine::Task;
using game::GameManager;
using game::GameSaveData;
using Result = CheckCloudSaveResult;

namespace {

constexpr std::string_view serverAddress = DWELLORY_CLOUD_ADDRESS, serverKey = DWELLORY_CLOUD_KEY;

struct SyncState {
    bool AllowSaveUploading = false;
    bool UploadSaveInProgress = false;
    bool HasUnsentPurchases = false;      ///< the cloud save that the player chose has got purchases of the device's
    std::set<std::string> MergedSaves;    ///< ids of cloud saves whose purchases are all in the device's save
    std::vector<std::string> OtherSaves;  ///< ids of the older ones that the last upload has found
    engine::DateTime NewestCloudTime;     ///< the upload time of the save that the last check has found
    Task<Result> Check;                   ///< the latest
    std::string CheckedUserId;
    std::unique_ptr<engine::CancellationSource> AutoUpload;  ///< set while the timed loop runs
};
engine::StaticState<SyncState> state;

/// In the preferences from the start of a login until it succeeds or the player signs out: when the server can't be
/// reached in this run, the next one logs in.
constexpr auto wantsLoginKey = "WantsCloudLogin";

NakamaService& Service() { return NakamaService::Instance(); }
const CloudSaveSettings& Settings() { return game::GameSettings::Instance().CloudSaveSettings; }
CancellationToken GlobalToken() { return engine::CancellationSource::Global().Token(); }

// Logging.

constexpr auto vantorKitEvent = "cloud_save";

void LogInfo(const std::string& message) {
    engine::Log::Info(message);
    engine::Analytics::Current().Event(vantorKitEvent, {"info", message});
}

void LogError(std::string message, const std::exception_ptr& failure = nullptr) {
    if (failure) message += "\n" + engine::Describe(failure);
    engine::Log::Error(message);
    engine::Analytics::Current().Event(vantorKitEvent, {"error", message});
}

void LogUserAuthenticated(AuthenticationMode) {
    const auto shown = [](const std::string& id) {
        return id.empty() ? "undefined" : NakamaServiceUtils::ShortenId(id);
    };
    const std::string platformId = engine::SignIn::Current().LocalUser().value_or(engine::SignIn::User{}).Id;
    engine::Analytics::Current().Event("nakama_token", {shown(Service().UserId()), shown(platformId)});
}

// Uploading.

bool CanUpload() { return state->AllowSaveUploading && Service().SessionReady() && GameSaveData::Instance(); }

/// Selects all saves but the newest. Those with purchases that the device's save may lack stay until it has got them.
std::vector<std::string> SelectSavesToPurge(const GameSavesRegistry& registry) {
    std::vector<std::string> ids = NakamaServicePurgeSelectors::CreateCountLimiter(1)(registry);
    const auto isMerged = [](const std::string& id) { return state->MergedSaves.contains(id); };
    const auto others = std::ranges::stable_partition(ids, isMerged);
    state->OtherSaves.assign(others.begin(), others.end());
    ids.erase(others.begin(), others.end());
    return ids;
}

/// Grants the device's save what was paid for in the other saves that the last upload has found. False when there were
/// none. Damaged saves are skipped; any other failure throws.
Task<bool> KeepPurchasesOfOtherSavesAsync(CancellationToken token) {
    const std::vector<std::string> ids = std::exchange(state->OtherSaves, {});
    for (const std::string& id : ids) {
        try {
            const auto other = co_await Service().DownloadGameSave<GameSaveData>(id, token);
            game::IapServiceHelper::KeepPurchases(*other);
        } catch (const engine::FormatError&) {
            LogError("Failed to read another cloud save.", std::current_exception());
        }
        state->MergedSaves.insert(id);
    }
    co_return !ids.empty();
}

/// Now, unless a phone's clock is wrong: a game without `KnownCloudSaves` recognizes a later save by its time, in
/// minutes, so an upload must not get an earlier time than those before it.
engine::DateTime TimeOfUpload(const GameSaveData& save) {
    const engine::DateTime now = engine::Clock::UtcNow(), last = std::max(save.CloudSaveTime, state->NewestCloudTime);
    return now < last ? last.AddSeconds(60) : now;
}

Task<> UploadOnceAsync(CancellationToken token) {
    GameSaveData& save = *GameSaveData::Instance();
    GameSaveMetadata metadata = GameSaveMetadata::Create(save);
    metadata.CloudSaveTime = TimeOfUpload(save);
    const std::string id = GameSaveHeader::GenerateId();
    // Stored before the request: its answer can get lost, and the game can be killed before it comes. Then the next
    // check would take the upload for another phone's.
    save.CloudSaveTime = metadata.CloudSaveTime;
    save.KnownCloudSaves[Service().UserId()].insert(id);
    GameSaveData::SaveInBackground("saving the id of an upload");
    std::string json = engine::WriteJson(engine::WriteRecord(save));
    state->MergedSaves.insert(
        co_await Service().UploadGameSave(std::move(json), engine::WriteRecord(metadata), id, token));
}

Task<> SendCurrentSaveAsync(CancellationToken token) {
    LogInfo("Trying to upload game save.");
    try {
        co_await UploadOnceAsync(token);
        // Another upload stores what was granted, and deletes the saves that it came from. Once is enough: two phones
        // that upload at the same time would go on for ever.
        if (co_await KeepPurchasesOfOtherSavesAsync(token) && CanUpload()) co_await UploadOnceAsync(token);
        LogInfo("Game save uploaded successfully.");
    } catch (...) {
        LogError("Failed to upload game save.", std::current_exception());
    }
}

void StartAutoUploadIfEnabled();
void StopAutoUpload() {
    if (const auto source = std::exchange(state->AutoUpload, nullptr)) source->Cancel();
}

Task<> UploadCloudGameSaveAsync(int delaySeconds, bool stopAutoUpload, CancellationToken token) {
    if (!CanUpload()) co_return;
    if (state->UploadSaveInProgress) {
        LogInfo("Save uploading skipped. Previous operation is still in progress.");
        co_return;
    }
    state->UploadSaveInProgress = true;
    const engine::ScopeExit done([] { state->UploadSaveInProgress = false; });
    if (stopAutoUpload) StopAutoUpload();
    // Even a delay of 0 takes a frame, in which the caller finishes changing the save.
    constexpr int longestDelaySeconds = 24 * 3600;
    if (delaySeconds >= 0) co_await engine::Delay(std::min(delaySeconds, longestDelaySeconds) * 1000);
    // The account may have changed during the delay.
    if (CanUpload()) co_await SendCurrentSaveAsync(token);
    if (stopAutoUpload) StartAutoUploadIfEnabled();
}

/// After a check that wasn't possible: until one succeeds, uploads are blocked. Not a part of the timed loop, which a
/// question to the player cancels.
Task<> RepeatCheckAsync() {
    const Result result = co_await CloudSavesHelper::CheckCloudSaveAsync(GlobalToken());
    if (result != Result::UsedCloudSave) co_await CloudSavesHelper::UploadSaveAsync(GlobalToken());
}

Task<> AutoUploadGameSaveRoutine(CancellationToken token) {
    constexpr int shortestMinutes = 3, longestMinutes = 7 * 24 * 60;
    const int period = std::clamp(Settings().Timer, shortestMinutes, longestMinutes) * 60'000;
    while (!token.IsCancelled()) {
        co_await engine::Delay(period, token);
        if (state->Check && state->Check.IsDone() && state->Check.Result() == Result::None)
            (void)RepeatCheckAsync();
        else
            co_await UploadCloudGameSaveAsync(0, false, token);
    }
}

void StartAutoUploadIfEnabled() {
    if (state->AutoUpload || !Settings().IsEnabled || !Settings().IsTriggerEnabled(CloudSaveTriggers::Timer)) return;
    state->AutoUpload = std::make_unique<engine::CancellationSource>();
    (void)AutoUploadGameSaveRoutine(state->AutoUpload->Token());
}

// Applying a cloud save.

/// Replaces the local save with the downloaded one, in memory and on disk. After a failure both are unchanged.
bool ReplaceLocalSave(const std::shared_ptr<GameSaveData>& save) {
    state->HasUnsentPurchases =
        game::PurchaseRules::KeepPurchases(game::GameSettings::Instance(), *GameSaveData::Instance(), *save);
    const auto provider = GameSaveData::DataProvider();
    const auto former = provider->Data();
    provider->SetData(save);
    try {
        provider->Save();
    } catch (...) {
        LogError("Failed to store cloud game save.", std::current_exception());
        provider->SetData(former);
        return false;
    }
    // The HUD outlives the restart: its counters follow the new record, and hear its amounts now.
    save->CurrencyChanged.TakeFrom(former->CurrencyChanged);
    for (const auto currency : {game::Currency::Gems, game::Currency::Stars, game::Currency::Tickets})
        save->CurrencyChanged(static_cast<int>(currency), save->Get(currency), 0, vantorKitEvent);
    return true;
}

/// Downloads the save and restarts the game from it. When it can't be stored, the game restarts from the device's.
/// Throws StorageObjectNotFoundException when another phone has replaced the save meanwhile.
Task<bool> ApplyCloudSaveAsync(GameSaveMetadata metadata, CancellationToken token) {
    if (!Service().SessionReady()) co_return false;
    std::shared_ptr<GameSaveData> save;
    try {
        // Reading the record runs its migrations.
        save = co_await Service().DownloadGameSave<GameSaveData>(metadata.Id, token);
    } catch (const StorageObjectNotFoundException&) {
        throw;
    } catch (...) {
        LogError("Failed to get cloud game save.", std::current_exception());
        co_return false;
    }
    save->CloudSaveTime = metadata.CloudSaveTime;
    save->KnownCloudSaves[Service().UserId()] = {metadata.Id};
    save->IsCloudSaveActivated = true;

    GameManager* game = GameManager::Instance();
    if (!game) co_return ReplaceLocalSave(save);
    bool isReplaced = false;
    co_await game->ReapplyGameSaveAndRestartLevelAsync(token, [&] { isReplaced = ReplaceLocalSave(save); });
    co_return isReplaced;
}

// The check.

/// Until no location or level is loading: it would open above the question.
Task<> WaitForGameAsync(CancellationToken token) {
    while (GameManager::Instance() && !GameManager::Instance()->IsSettled()) co_await engine::Yield{token};
}

/// Whether the player chose the cloud save; none when the screen couldn't be shown.
Task<std::optional<bool>> AskPlayerAsync(GameSaveMetadata cloud, CancellationToken token) {
    struct Answer {
        std::optional<bool> UseCloudSave;
        bool IsOver = false;
    };
    // The player may have left for another place while the registry was read.
    co_await WaitForGameAsync(token);
    const auto answer = std::make_shared<Answer>();
    const GameSaveMetadata local = GameSaveMetadata::Create(*GameSaveData::Instance());
    SaveSelectionScreen::Show({.Parameters = {.LocalSave = {local.LevelNumber, local.StarsAmount, local.MoneyAmount,
                                                            engine::Clock::UtcNow(), false},
                                              .CloudSave = {cloud.LevelNumber, cloud.StarsAmount, cloud.MoneyAmount,
                                                            cloud.CloudSaveTime, true}},
                               .Closed = [answer](bool useCloudSave) { *answer = {useCloudSave, true}; },
                               .Failed = [answer] { answer->IsOver = true; }});
    co_await engine::WaitUntil([answer] { return answer->IsOver; }, token);
    co_return answer->UseCloudSave;
}

Task<Result> CompareWithCloudAsync(CancellationToken token);

Task<Result> ResolveConflictAsync(GameSaveMetadata metadata, CancellationToken token) {
    const std::optional<bool> useCloudSave = co_await AskPlayerAsync(metadata, token);
    if (!useCloudSave) co_return Result::None;
    if (!*useCloudSave) co_return Result::UsedLocalSave;
    std::optional<bool> isApplied;
    try {
        isApplied = co_await ApplyCloudSaveAsync(metadata, token);
    } catch (const StorageObjectNotFoundException&) {
        LogInfo("The chosen cloud save has been replaced.");
    }
    if (!isApplied) co_return co_await CompareWithCloudAsync(token);
    if (!*isApplied) {
        ui::AlertsService::Instance().ShowHint("The cloud save could not be loaded.", "failed_cloud_save_key", 1);
        co_return Result::None;
    }
    co_return Result::UsedCloudSave;
}

/// The device's last upload, and the save that its game goes on from, have nothing to merge.
void RecognizeOwnSave(const GameSaveMetadata& cloud) {
    const GameSaveData& save = *GameSaveData::Instance();
    // A save that was accepted by its time alone may be another phone's, with purchases that this one lacks. The save
    // file keeps only the milliseconds.
    const bool isLast = cloud.CloudSaveTime.ToUnixMilliseconds() == save.CloudSaveTime.ToUnixMilliseconds();
    if (isLast && save.KnowsCloudSave(cloud.Id)) state->MergedSaves.insert(cloud.Id);
}

Task<Result> CompareWithCloudAsync(CancellationToken token) {
    GameSavesRegistry registry;
    try {
        registry = co_await Service().GetGameSavesRegistryAsync(token);
    } catch (...) {
        // Not "no cloud save": the upload that follows would delete the real one.
        LogError("Failed to get game saves registry.", std::current_exception());
        co_return Result::None;
    }
    if (registry.empty()) {
        GameSaveData::Instance()->KnownCloudSaves[Service().UserId()].clear();
        co_return Result::NoData;
    }
    const std::optional<GameSaveMetadata> metadata = CloudSaveRules::NewestSave(registry);
    if (!metadata) {
        LogError("Failed to read the metadata of the newest cloud save.");
        co_return Result::None;
    }

    if (!CloudSaveRules::CheckGameVersion(metadata->GameVersion, framework::BuildInfo::Version())) {
        CloudSaveAlertScreen::ShowOnce({.Parameters = {CloudSaveRules::WithoutPrefix(metadata->GameVersion)}});
        co_return Result::VersionMismatch;
    }
    state->NewestCloudTime = metadata->CloudSaveTime;
    RecognizeOwnSave(*metadata);
    if (!CloudSaveRules::ShouldShowSaveSelectionScreen(*GameSaveData::Instance(), *metadata,
                                                       Settings().SyncDeltaSeconds)) {
        GameSaveData::Instance()->KnownCloudSaves[Service().UserId()] = {metadata->Id};
        co_return Result::AsIs;
    }

    StopAutoUpload();
    const Result result = co_await ResolveConflictAsync(*metadata, token);
    RecognizeOwnSave(*metadata);
    StartAutoUploadIfEnabled();
    co_return result;
}

Task<Result> RunCheckAsync(std::string userId, CancellationToken token) {
    state->AllowSaveUploading = false;
    co_await WaitForGameAsync(token);
    // An upload on its way would purge the save that the player is asked about.
    while (state->UploadSaveInProgress) co_await engine::Yield{token};
    const auto isSameAccount = [&] { return Service().SessionReady() && Service().UserId() == userId; };
    if (!isSameAccount()) co_return Result::None;

    const Result result = co_await CompareWithCloudAsync(token);
    state->AllowSaveUploading = Settings().IsEnabled && isSameAccount() && CloudSaveRules::AllowsUploads(result);
    if (std::exchange(state->HasUnsentPurchases, false)) (void)CloudSavesHelper::UploadSaveAsync(GlobalToken());
    co_return result;
}

Task<> OnUserAuthenticated(AuthenticationMode mode) {
    state->AllowSaveUploading = false;
    // A login that failed in the settings can still succeed later, in the background.
    GameSaveData::Instance()->IsCloudSaveActivated = true;
    engine::Preferences::Delete(wantsLoginKey);
    StartAutoUploadIfEnabled();
    const std::string prefix = "Check cloud save. Mode = '" + engine::NameOf(mode) + "'";
    LogInfo(prefix + ".");
    const Result result = co_await CloudSavesHelper::CheckCloudSaveAsync(GlobalToken());
    const bool needUpload = CloudSaveRules::NeedsUpload(mode, result);
    LogInfo(prefix + "; rs = '" + engine::NameOf(result) + "'; needUpload = '" + (needUpload ? "True" : "False") +
            "'.");
    if (needUpload) co_await CloudSavesHelper::UploadSaveAsync(GlobalToken());
}

// Logging in.

Task<bool> AuthenticateEngineSocialAsync(CancellationToken token) {
    co_await framework::AuthenticateLocalUserAsync(token);
    co_return engine::SignIn::Current().LocalUser().value_or(engine::SignIn::User{}).IsAuthenticated;
}

Task<bool> NakamaLoginAsync(CancellationToken token) {
    try {
        co_await Service().LoginAsync(token);
        co_return Service().SessionReady();
    } catch (...) {
        LogError("Failed to login to Nakama Service.", std::current_exception());
        co_return false;
    }
}

Task<> AutoLoginAsync(CancellationToken token) {
    co_await CloudSavesHelper::EnableCloudSavesAsync(token);
    GameSaveData::Instance()->IsCloudSaveActivated = Service().HasSession();
}

Task<> CallAtEnd(Task<> task, std::function<void()> callback) {
    co_await task;
    if (callback) callback();
}

}  // namespace

bool CloudSavesHelper::HasServer() { return !serverAddress.empty() || engine::Engine::Options().IsDevelopmentBuild; }

void CloudSavesHelper::Configure(NakamaServiceConfig& config) {
    config.BlockSize = 524'288;
    config.ServerUrl = serverAddress;
    config.ServerKey = serverKey;
    if (serverAddress.empty() && HasServer()) {
        config.ServerUrl = "folder://" + engine::FolderCloud::Current().Folder();
        config.ServerKey = "stand-in";
    }
    config.PurgeAfterSave = true;
    config.GameSavesPurgeSelector = &SelectSavesToPurge;
    config.Authenticators.push_back(std::make_shared<EngineSocialAuthenticator>());
    config.Loggers.push_back(std::make_shared<EngineLogger>(LogLevel::Information));
    config.Loggers.push_back(std::make_shared<VantorKitNakamaLogger>(LogLevel::Information));
    Service().UserAuthenticated.Add(&LogUserAuthenticated);
}

void CloudSavesHelper::Run(CancellationToken token) {
    // The flag is uploaded with the save, so that the player's other phones have no adverts either.
    GameSaveData::Instance()->VantorKitIsPremium = engine::Publisher::Current().IsPremium();
    if (!Settings().IsEnabled || !Service().IsEnabled()) return;

    Service().UserAuthenticated.Add([](AuthenticationMode mode) { (void)OnUserAuthenticated(mode); });
    if (Service().SessionReady()) (void)OnUserAuthenticated(AuthenticationMode::RestoreSession);
    if (Service().HasSession())
        StartAutoUploadIfEnabled();
    else if (Settings().AutoLoginOnStart() || GameSaveData::Instance()->IsCloudSaveActivated ||
             engine::Preferences::Has(wantsLoginKey))
        (void)AutoLoginAsync(std::move(token));
}

Task<bool> CloudSavesHelper::EnableCloudSavesAsync(CancellationToken token) {
    engine::Preferences::SetInt(wantsLoginKey, 1);
    engine::Preferences::Flush();
    bool isEnabled = co_await AuthenticateEngineSocialAsync(token);
    if (isEnabled) isEnabled = co_await NakamaLoginAsync(token);
    StartAutoUploadIfEnabled();
    co_return isEnabled;
}

void CloudSavesHelper::EnableCloudSaves(std::function<void(bool)> callback) {
    (void)EnableCloudSavesAsync(GlobalToken()).Then([callback = std::move(callback)](const Task<bool>& task) {
        if (callback) callback(task.IsDone() && task.Result());
    });
}

void CloudSavesHelper::DisableCloudSaves(std::function<void()> callback) {
    state->AllowSaveUploading = false;
    StopAutoUpload();
    // Before the request, which a kill can interrupt.
    engine::Preferences::Delete(wantsLoginKey);
    GameSaveData::Instance()->IsCloudSaveActivated = false;
    GameSaveData::SaveInBackground("signing out");
    (void)CallAtEnd(Service().LogoutAsync(GlobalToken()), std::move(callback));
}

Task<Result> CloudSavesHelper::CheckCloudSaveAsync(CancellationToken token) {
    const auto isChecking = [] { return state->Check && !state->Check.IsOver(); };
    while (isChecking() && state->CheckedUserId != Service().UserId()) co_await engine::Yield{token};
    if (!Service().SessionReady()) co_return Result::None;
    if (!isChecking()) {
        state->CheckedUserId = Service().UserId();
        state->Check = RunCheckAsync(state->CheckedUserId, token);
    }
    const Task<Result> check = state->Check;
    co_return co_await check;
}

Task<> CloudSavesHelper::UploadSaveAsync(CancellationToken token) {
    return UploadCloudGameSaveAsync(0, true, std::move(token));
}

Task<> CloudSavesHelper::UploadSaveAsync(CloudSaveTriggers trigger, int delaySeconds, CancellationToken token) {
    if (Settings().IsTriggerEnabled(trigger)) co_await UploadCloudGameSaveAsync(delaySeconds, true, token);
}

void CloudSavesHelper::UploadSave(std::function<void()> callback) {
    (void)CallAtEnd(UploadSaveAsync(GlobalToken()), std::move(callback));
}

void CloudSavesHelper::UploadSave(CloudSaveTriggers trigger, int delaySeconds, std::function<void()> callback) {
    (void)CallAtEnd(UploadSaveAsync(trigger, delaySeconds, GlobalToken()), std::move(callback));
}

}  // namespace cloud
