#include "engine/assets/Content.h"

#include "engine/assets/Bundle.h"
#include "engine/assets/BundleStore.h"
#include "engine/assets/Catalogue.h"
#include "engine/assets/ContentFiles.h"
#include "engine/core/Callback.h"
#include "engine/core/StaticState.h"
#include "engine/scene/Scene.h"
#include "engine/services/Web.h"

#include <algorithm>
#include <map>
#include <optional>

namespace engine {

namespace {

/// A bundle on its way, for all who wait for it.
struct Fetching {
    std::shared_ptr<std::int64_t> received = std::make_shared<std::int64_t>();
    Task<> task;
};

struct Delivery {
    Catalogue catalogue;
    std::map<std::string, std::string> paths;  ///< of all content files on the device, by key
    std::map<std::string, std::function<std::string()>> values;
    std::map<std::string, Fetching> fetching;                                 ///< by the bundle's hash
    std::unordered_map<Ref<const Scene>, std::shared_ptr<LoadState>> scenes;  ///< the loads that hold them
};
StaticState<std::optional<Delivery>> current;

void AddKeys(const std::vector<std::string>& paths) {
    for (const std::string& path : paths) (*current)->paths.emplace(Catalogue::KeyOf(path), path);
}

void TakeIn(const BundleInfo& bundle) {
    auto files = Bundle::Open(BundleStore::PathOf(bundle));
    ContentFiles::Add(files);
    AddKeys(files->Paths());
}

Delivery& Current() {
    if (*current) return **current;
    current->emplace();
    Guarded("the content catalogue", [] {
        constexpr const char* file = "catalogue.json";
        if (auto json = ContentFiles::ReadText(file)) (*current)->catalogue = Catalogue(*json, file);
    });
    AddKeys(ContentFiles::Below(""));
    BundleStore::RemoveAllBut((*current)->catalogue);
    for (const BundleInfo& bundle : (*current)->catalogue.Bundles())
        if (BundleStore::Has(bundle)) Guarded("a downloaded bundle", [&] { TakeIn(bundle); });
    Scenes::OnUnloaded([](const Scene& scene) {
        if (auto found = (*current)->scenes.extract(&scene)) found.mapped()->Release();
    });
    return **current;
}

/// The bundles that a key stands for; none for an unknown one.
std::optional<std::vector<const BundleInfo*>> BundlesFor(const ContentKey& key) {
    std::optional<std::vector<const BundleInfo*>> all;
    for (const std::string& one : key.Keys) {
        auto bundles = Current().catalogue.BundlesFor(one);
        if (bundles.empty() && !Current().paths.contains(one)) continue;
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
    if (all) std::erase_if(*all, [](auto* bundle) { return BundleStore::Has(*bundle); });
    return all;
}

std::string FillIn(std::string address) {
    for (const auto& [name, value] : Current().values)
        for (auto at = address.find("{" + name + "}"); at != std::string::npos; at = address.find("{" + name + "}"))
            address.replace(at, name.size() + 2, value());
    if (!Web::IsTrusted(address)) throw WebError("Content isn't taken from " + address + ".");
    return address;
}

Task<> Fetch(BundleInfo bundle, std::shared_ptr<std::int64_t> received) {
    co_await BundleStore::Fetch(bundle, FillIn(bundle.Address), received);
    TakeIn(bundle);
}

/// Whoever wants a bundle that is on its way waits with the others.
Fetching& FetchOnce(const BundleInfo& bundle) {
    Fetching& fetching = Current().fetching[bundle.Hash];
    if (!fetching.task || fetching.task.IsOver()) fetching.task = Fetch(bundle, fetching.received);
    return fetching;
}

Task<> FetchAll(std::vector<const BundleInfo*> bundles, std::shared_ptr<LoadState> state) {
    std::vector<Fetching> all;
    for (const BundleInfo* bundle : bundles) {
        all.push_back(FetchOnce(*bundle));
        state->TotalBytes += bundle->Size;
    }
    auto isOver = [](const Fetching& fetching) { return fetching.task.IsOver(); };
    while (true) {
        state->ReceivedBytes = 0;
        for (const Fetching& fetching : all) state->ReceivedBytes += *fetching.received;
        state->Progress = static_cast<float>(state->ReceivedBytes) / static_cast<float>(state->TotalBytes);
        if (std::ranges::all_of(all, isOver)) break;
        co_await Yield();
    }
    for (const Fetching& fetching : all) co_await fetching.task;
}

/// Ends a handle as its work ends.
Task<> Follow(Task<> work, std::shared_ptr<LoadState> state) {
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

Handle<std::int64_t> Content::AskDownloadSize(const ContentKey& key) {
    auto state = std::make_shared<LoadStateWith<std::int64_t>>();
    state->Result = DownloadSize(key);
    state->Finish(state->Result < 0 ? std::make_exception_ptr(InvalidKey(key.ToString())) : nullptr);
    return Handle<std::int64_t>(state);
}

Handle<> Content::Download(const ContentKey& key) {
    auto state = std::make_shared<LoadState>();
    auto missing = BundlesFor(key);
    if (!missing)
        state->Finish(std::make_exception_ptr(InvalidKey(key.ToString())));
    else if (missing->empty())
        state->Finish();
    else
        (void)Follow(FetchAll(*missing, state), state);
    return Handle<>(state);
}

}  // namespace engine
