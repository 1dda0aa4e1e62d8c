/*
 * Gets scenes and assets by key, downloading their bundles first where needed. BundlesFor turns a
 * key into the list of missing bundles, FetchAll waits for their downloads, and TakeIn makes the
 * files available before the scene or asset is read. Follow runs each such task and passes its
 * outcome to the handle that the caller already holds. All of it shares one Delivery, which
 * Current fills on first use.
 */
#include "engine/assets/Content.h"

#include "engine/assets/Bundle.h"
#include "engine/assets/BundleStore.h"
#include "engine/assets/Catalogue.h"
#include "engine/assets/ContentFiles.h"
#include "engine/assets/Resources.h"
#include "engine/assets/SceneFile.h"
#include "engine/core/Callback.h"
#include "engine/core/ScopeExit.h"
#include "engine/core/StaticState.h"
#include "engine/core/TypeNames.h"
#include "engine/scene/Scene.h"
#include "engine/services/Web.h"

#include <algorithm>
#include <map>
#include <optional>
#include <set>
#include <unordered_map>

namespace engine {

namespace {

/// A running download, shared by all loads that need the bundle.
struct RunningDownload {
    // Shared, because FetchAll works on copies of this struct and must see the count that the
    // running task updates.
    std::shared_ptr<std::int64_t> received = std::make_shared<std::int64_t>();
    Task<> task;
};

// The BundleInfo pointers handed around below point into `catalogue`. It is assigned only while
// Current fills a new delivery, so they stay valid across the frames of a download.
struct Delivery {
    Catalogue catalogue;
    std::set<std::string> keys;  ///< of all content files on the device
    std::map<std::string, std::function<std::string()>> values;
    std::map<std::string, RunningDownload> downloads;  ///< by the bundle's hash
    std::unordered_map<Ref<const Scene>, std::shared_ptr<LoadState>>
        scenes;  ///< the loads of the scenes that are loaded now
};
StaticState<std::optional<Delivery>> current;

void AddKeys(const std::vector<std::string>& paths) {
    for (const std::string& path : paths) (*current)->keys.insert(Catalogue::KeyOf(path));
}

void TakeIn(const BundleInfo& bundle) {
    auto files = Bundle::Open(BundleStore::PathOf(bundle));
    ContentFiles::Add(files);
    AddKeys(files->Paths());
}

Delivery& Current() {
    if (*current) return **current;
    // The delivery must exist before it is filled, because AddKeys and TakeIn reach it through
    // `current`.
    current->emplace();
    Guarded("the content catalogue", [] {
        constexpr const char* file = "catalogue.json";
        const auto json = ContentFiles::ReadText(file);
        if (!json) return;
        (*current)->catalogue = Catalogue(*json, file);
        // Damaged bundles have to go before the loop below, since Has looks only at the size and
        // would let them be opened.
        BundleStore::CleanUp((*current)->catalogue);
    });
    AddKeys(ContentFiles::Below(""));
    for (const BundleInfo& bundle : (*current)->catalogue.Bundles())
        if (BundleStore::Has(bundle)) Guarded("a downloaded bundle", [&] { TakeIn(bundle); });
    Scenes::OnUnloaded([](const Scene& scene) {
        // extract takes the entry out of the map before its load is released.
        if (auto found = (*current)->scenes.extract(&scene)) found.mapped()->Release();
    });
    return **current;
}

/// The bundles that a key stands for; none for an unknown one.
std::optional<std::vector<const BundleInfo*>> BundlesFor(const ContentKey& key) {
    std::optional<std::vector<const BundleInfo*>> all;
    for (const std::string& one : key.Keys) {
        auto bundles = Current().catalogue.BundlesFor(one);
        // A key without bundles can still be known, as a file on the device; it then takes part
        // with an empty list. Unknown keys are skipped, and the result is none only if no key was
        // known.
        if (bundles.empty() && !Current().keys.contains(one)) continue;
        // For keys with the bundles A, B and B, C, Union gives A, B, C, Intersection gives B, and
        // FirstFound stops after A, B.
        if (!all)
            all = bundles;
        else if (key.Merge == KeyMerge::Intersection)
            std::erase_if(*all, [&](auto* bundle) { return std::ranges::find(bundles, bundle) == bundles.end(); });
        else
            for (const BundleInfo* bundle : bundles)
                if (std::ranges::find(*all, bundle) == all->end()) all->push_back(bundle);
        if (key.Merge == KeyMerge::FirstFound) break;
    }
    if (key.Keys.empty()) all.emplace();
    // Bundles on the device are dropped only at the end. Dropped earlier, they could leave a
    // downloaded bundle's name with an empty list, and the test above would take it for unknown.
    if (all) std::erase_if(*all, [](auto* bundle) { return BundleStore::Has(*bundle); });
    return all;
}

std::string FillIn(std::string address) {
    for (const auto& [name, value] : Current().values)
        if (auto at = address.find("{" + name + "}"); at != std::string::npos)
            address.replace(at, name.size() + 2, value());
    // The check must follow the replacing, because a placeholder can stand for the host itself.
    if (!Web::IsTrusted(address)) throw WebError("Content isn't taken from " + address + ".");
    return address;
}

Task<> Fetch(BundleInfo bundle, std::shared_ptr<std::int64_t> received) {
    co_await BundleStore::Fetch(bundle, FillIn(bundle.Address), received);
    // The files are added before the task ends, so every load that waits for the task finds them.
    TakeIn(bundle);
}

/// Starts the bundle's download, or joins the one that is running.
RunningDownload& FetchOnce(const BundleInfo& bundle) {
    RunningDownload& downloads = Current().downloads[bundle.Hash];
    // A finished task is replaced, so asking again after a failure makes a new attempt. The
    // counter stays the same object, and BundleStore::Fetch sets it anew.
    if (!downloads.task || downloads.task.IsOver()) downloads.task = Fetch(bundle, downloads.received);
    return downloads;
}

Task<> FetchAll(std::vector<const BundleInfo*> bundles, std::shared_ptr<LoadState> state) {
    std::vector<RunningDownload> all;
    for (const BundleInfo* bundle : bundles) {
        all.push_back(FetchOnce(*bundle));
        state->TotalBytes += bundle->Size;
    }
    auto isOver = [](const RunningDownload& downloads) { return downloads.task.IsOver(); };
    // With nothing missing the loop is skipped, which also avoids dividing by a total of 0.
    // Otherwise 150 of 300 and 50 of 100 bytes give a progress of 0.5. The numbers are updated
    // before the test for the end, so the last bytes are counted too.
    while (!all.empty()) {
        state->ReceivedBytes = 0;
        for (const RunningDownload& downloads : all) state->ReceivedBytes += *downloads.received;
        state->Progress = static_cast<float>(state->ReceivedBytes) / static_cast<float>(state->TotalBytes);
        if (std::ranges::all_of(all, isOver)) break;
        co_await Yield();
    }
    // The first error is thrown only after all downloads are over, so one failure doesn't cut off
    // the waiting for the others.
    std::exception_ptr error;
    for (const RunningDownload& downloads : all)
        if (auto own = downloads.task.Error(); own && !error) error = own;
    if (error) std::rethrow_exception(error);
}

/// The missing bundles for a load. Of several keys, the first known one is used and returned in `name`.
std::vector<const BundleInfo*> BundlesToLoad(const ContentKey& key, std::string& name) {
    auto missing = BundlesFor(key);
    auto isKnown = [](const std::string& one) { return Content::DownloadSize(one) >= 0; };
    auto first = std::ranges::find_if(key.Keys, isKnown);
    // This throws to the caller of LoadScene or LoadAsset directly, before there is a handle.
    if (!missing || first == key.Keys.end()) throw InvalidKey(key.ToString());
    name = *first;
    return *missing;
}

using ObjectLoad = std::shared_ptr<LoadStateWith<Asset<Object>>>;

Task<> BringScene(std::string name, std::vector<const BundleInfo*> missing, ObjectLoad state) {
    co_await FetchAll(missing, state);
    co_await Yield();  // the scene step of the current frame may still be ahead
    auto roots = ReadScene(name);
    if (!roots) throw FileNotFound("scenes/" + name + ".json");
    TaskSource<> added;
    Scenes::Add(name, *roots, [state, added](Scene& scene) mutable {
        // Remembered so that the handler set in Current can release the load when the scene is
        // unloaded, however that came about.
        Current().scenes[&scene] = state;
        state->Result = &scene;
        // Finishing inside the callback, and not only in Follow, completes the handle while the
        // scene is being added. Follow gets its turn only after added.Task() is done.
        state->Finish();
        added.SetResult();
    });
    co_await added.Task();
}

Task<> EndScene(Handle<Scene> load) {
    co_await load;
    Ref<Scene> scene = load.Result();
    // Without a result there is no scene to unload, and nothing to wait for.
    if (!scene) co_return;
    TaskSource<> ended;
    Scenes::Unload(*scene, [ended]() mutable { ended.SetResult(); });
    co_await ended.Task();
}

// The type comes as a pointer because a type_info can't be copied; the object behind typeid lives
// until the program ends.
Task<> BringAsset(std::string name, const std::type_info* type, std::vector<const BundleInfo*> missing,
                  ObjectLoad state) {
    // With nothing missing, FetchAll never yields, so an asset on the device is there when
    // LoadAsset returns.
    co_await FetchAll(missing, state);
    state->Result = Resources::Find(*type, name);
    if (!state->Result) throw InvalidCast("\"" + name + "\" is no " + SimpleTypeName(*type) + ".");
}

/// Finishes a handle with the outcome of its task.
Task<> Follow(Task<> work, std::shared_ptr<LoadState> state) {
    // If the engine stops first, the callbacks are never called; one that holds its own handle would leak it.
    const ScopeExit dropCallbacks([&state] { state->OnCompleted.clear(); });
    // The callers drop the task of Follow, so an exception that left it would reach nobody. It is
    // caught and handed to the handle instead; a null error means success.
    std::exception_ptr error;
    try {
        co_await work;
    } catch (...) {
        error = std::current_exception();
    }
    state->Finish(error);
}

}  // namespace

std::string ContentKey::ToString() const {
    std::string all;
    for (const std::string& key : Keys) all += (all.empty() ? "" : ", ") + key;
    return all;
}

Handle<> Content::Initialize() {
    Current();
    auto state = std::make_shared<LoadState>();
    state->Finish();
    return Handle<>(state);
}

void Content::SetValue(std::string name, std::function<std::string()> value) {
    Current().values[std::move(name)] = std::move(value);
}

std::int64_t Content::DownloadSize(const ContentKey& key) {
    auto missing = BundlesFor(key);
    if (!missing) return -1;
    std::int64_t size = 0;
    for (const BundleInfo* bundle : *missing) size += BundleStore::MissingBytes(*bundle);
    return size;
}

Handle<> Content::Download(const ContentKey& key) {
    auto state = std::make_shared<LoadState>();
    auto missing = BundlesFor(key);
    // Here an unknown key fails the handle, whereas LoadScene and LoadAsset throw for it.
    if (!missing)
        state->Finish(std::make_exception_ptr(InvalidKey(key.ToString())));
    else if (missing->empty())
        state->Finish();
    else
        (void)Follow(FetchAll(*missing, state), state);
    return Handle<>(state);
}

Handle<Scene> Content::LoadScene(const ContentKey& key) {
    std::string name;
    auto missing = BundlesToLoad(key, name);
    auto state = std::make_shared<LoadStateWith<Asset<Object>>>();
    (void)Follow(BringScene(name, missing, state), state);
    return Handle<Scene>(state);
}

Handle<> Content::UnloadScene(const Handle<Scene>& load) {
    auto state = std::make_shared<LoadState>();
    (void)Follow(EndScene(load), state);
    return Handle<>(state);
}

Handle<Object> Content::LoadAsset(const ContentKey& key, const std::type_info& type, bool mayDownload) {
    std::string name;
    auto missing = BundlesToLoad(key, name);
    auto state = std::make_shared<LoadStateWith<Asset<Object>>>();
    // Without permission to download, the handle fails at once and no transfer is started.
    if (!missing.empty() && !mayDownload)
        state->Finish(std::make_exception_ptr(InvalidOperation("\"" + name + "\" is not on the device.")));
    else
        (void)Follow(BringAsset(name, &type, missing, state), state);
    return Handle<Object>(state);
}

}  // namespace engine
