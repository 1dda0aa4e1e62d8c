/*
 * Loads assets on request and shares each one by a key of its kind and path. Find chooses the Kind
 * for a type, looks in `Loaded`, and otherwise has LoadFile find the file, run the kind's loader
 * and store the result. Release, DropUnused and DropAll take entries out of that table and destroy
 * their objects. FindSettings builds on Find and keeps its own table by type. The first
 * registration of a type stays, so it has to come before the first request.
 */
#include "engine/assets/Resources.h"

#include "engine/assets/AssetReader.h"
#include "engine/assets/ContentFiles.h"
#include "engine/core/Callback.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/core/TypeNames.h"
#include "engine/data/Json.h"
#include "engine/data/Types.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <map>
#include <optional>
#include <set>
#include <typeindex>
#include <unordered_map>

namespace engine {

namespace {

struct Kind {
    std::string Key;  ///< a sprite and a texture may come from the same picture
    std::string Folder;
    std::vector<std::string> Endings;
    Resources::Loader Load;
};

/// Filled by static initialisers, before main.
std::map<std::type_index, Kind>& Kinds() {
    // Made at the first call, so that registrations from other source files work in whatever order
    // their initialisers run.
    static std::map<std::type_index, Kind> kinds;
    return kinds;
}

struct State {
    std::map<std::string, Ref<Object>> Loaded;  ///< by kind and path
    // The keys whose loaders are running, to notice a file that needs itself.
    std::set<std::string> Loading;
    std::unordered_map<std::type_index, Asset<Object>> Settings;
};
StaticState<State> state;

/// Any other asset whose type has FIELDS: its members as JSON. "type" names the type where the file isn't called like
/// it.
Object* LoadRecord(const ContentFile& file, const std::type_info& expected) {
    DataValue data = ReadJson(file.Text(), file.Path);
    std::string name = file.Path.substr(file.Path.rfind('/') + 1);
    // "settings/Audio.json" becomes "Audio". There is a dot to find because record files are
    // looked up with ".json" appended.
    name.resize(name.rfind('.'));
    const TypeInfo* type = Types::Find(name);
    // Only the first member can name the type; further down, "type" is read as an ordinary field.
    if (auto* members = data.As<DataValue::Object>();
        members && !members->empty() && members->front().first == "type") {
        name = members->front().second.ToText().value_or("");
        type = Types::Find(name);
        if (!type) throw FormatError(file.Path + ": there is no type \"" + name + "\"");
        // Removed so that the record doesn't meet it as a field.
        members->erase(members->begin());
    }
    // A type found by name counts only if it fits the one asked for. A file "Easy.json" with no
    // type called Easy is thus read as the expected type.
    if (!type || !Types::IsA(type->Type, expected)) type = &Types::Get(expected);
    if (!type->New || !type->Record) throw InvalidOperation("A " + type->Name + " can't be read from a file.");
    Object* asset = type->New();
    AssetReader reader(file.Path);
    type->Record->Read(WholeOf(*asset), data, reader);
    return asset;
}

const Kind& KindOf(const std::type_info& type) {
    auto& kinds = Kinds();
    if (auto known = kinds.find(type); known != kinds.end()) return known->second;
    // Components share the kind of SceneObject, so a template asked for by different component
    // types is loaded once.
    if (Types::IsA(type, typeid(Component))) return kinds.at(typeid(SceneObject));
    Resources::AddRecords(type, "settings");
    return kinds.at(type);
}

std::optional<ContentFile> FindFile(const Kind& kind, std::string_view path) {
    std::string name = kind.Folder + "/" + std::string(path);
    // Refuses to climb out of the kind's folder. A name such as "a..b" counts as missing, too.
    if (name.find("..") != std::string::npos) return std::nullopt;
    // The endings are tried in order and the first readable file wins: text "notes" is looked for
    // as "texts/notes", then "texts/notes.txt", then "texts/notes.json".
    for (const std::string& ending : kind.Endings)
        if (auto bytes = ContentFiles::Read(name + ending)) return ContentFile{name + ending, *std::move(bytes)};
    return std::nullopt;
}

Object* LoadFile(const Kind& kind, const std::string& key, std::string_view path) {
    auto file = FindFile(kind, path);
    if (!file) return nullptr;
    // If A loads B and B loads A again, the inner request for A ends here with none, and the outer
    // one goes on.
    if (!state->Loading.insert(key).second) {
        Log::Error(file->Path + " uses itself.");
        return nullptr;
    }
    Object* asset = nullptr;
    Guarded("loading " + file->Path, [&] { asset = kind.Load(*file); });
    // Needed after a failure as well, or the next attempt would be reported as a file that uses
    // itself. A failed load isn't stored, so each request tries again.
    state->Loading.erase(key);
    if (!asset) return nullptr;
    // An asset without a name of its own gets the last part of the path: "shop/Gem" gives "Gem".
    // Without a slash, rfind gives npos, and adding 1 makes it 0, the whole path.
    if (asset->Name().empty()) asset->SetName(std::string(path.substr(path.rfind('/') + 1)));
    state->Loaded[key] = asset;
    return asset;
}

// A template can be held through a component of its root, so those count as uses of the whole
// template.
bool IsUsed(Object& asset) {
    if (asset.Life()->uses > 0) return true;
    auto* root = dynamic_cast<SceneObject*>(&asset);
    return root && std::ranges::any_of(root->Components(), [](auto* part) { return part->Life()->uses > 0; });
}

Component* FindComponent(const SceneObject& object, const std::type_info& type) {
    for (Component* component : object.Components())
        if (Types::IsA(component->Type().Type, type)) return component;
    return nullptr;
}

void End(Object* asset) {
    if (auto* root = dynamic_cast<SceneObject*>(asset))
        DestroyNow(root);
    else
        Destroy(dynamic_cast<AssetObject*>(asset));
}

/// The game's subclass of a framework settings type, or the type itself if there is none.
const TypeInfo& FinalType(const std::type_info& type) {
    static std::unordered_map<std::type_index, const TypeInfo*> known;
    const TypeInfo*& last = known[type];
    if (last) return *last;
    // Keeps the most derived type that can be created. If B derives from A and A from the type
    // asked for, B wins in either order; of two unrelated ones the first stays.
    for (const TypeInfo* derived : Types::DerivedFrom(type))
        if (derived->New && (!last || Types::IsA(derived->Type, last->Type))) last = derived;
    return last ? *last : Types::Get(type);
}

const bool textIsKnown = Resources::AddKind(typeid(TextFile), "texts", {"", ".txt", ".json"},
                                            [](const ContentFile& file) { return new TextFile(file.Bytes); });

}  // namespace

bool Resources::AddKind(const std::type_info& type, std::string folder, std::vector<std::string> endings, Loader load) {
    return Kinds().emplace(type, Kind{type.name(), std::move(folder), std::move(endings), std::move(load)}).second;
}

bool Resources::AddRecords(const std::type_info& type, std::string folder) {
    // The key is the folder rather than the type, so a file asked for by two types of the same
    // folder gives one object. The type is captured by reference, which works because type_info
    // objects last as long as the program.
    Kind records{folder, folder, {".json"}, [&type](const ContentFile& file) { return LoadRecord(file, type); }};
    return Kinds().emplace(type, std::move(records)).second;
}

Object* Resources::Find(const std::type_info& type, std::string_view path) {
    const Kind& kind = KindOf(type);
    std::string key = kind.Key + "/" + std::string(path);
    auto known = state->Loaded.find(key);
    // An entry whose reference gives null is loaded again, and LoadFile overwrites it.
    Object* asset = known != state->Loaded.end() ? known->second.Get() : nullptr;
    if (!asset) asset = LoadFile(kind, key, path);
    auto* root = dynamic_cast<SceneObject*>(asset);
    return root && type != typeid(SceneObject) ? FindComponent(*root, type) : asset;
}

void Resources::Release(Object* asset) {
    // Only objects from the table are destroyed; for any other object this does nothing.
    if (std::erase_if(state->Loaded, [asset](const auto& loaded) { return loaded.second == asset; }) > 0) End(asset);
}

void Resources::DropUnused() {
    std::erase_if(state->Loaded, [](const auto& loaded) {
        Object* asset = loaded.second.Get();
        if (asset && IsUsed(*asset)) return false;
        End(asset);
        return true;
    });
}

void Resources::DropAll() {
    // Walks a detached table, so what runs during destruction can't disturb the loop by changing
    // `Loaded`.
    for (const auto& [path, asset] : std::exchange(state->Loaded, {})) End(asset.Get());
    state->Settings.clear();
    AssetObject::DestroyAll();
}

Object& CloneAsset(const Object& source) {
    const TypeInfo& type = Types::Get(typeid(source));
    if (!type.New || !type.Record) throw InvalidOperation("A " + type.Name + " can't be copied.");
    Object* copy = type.New();
    copy->SetName(source.Name());
    type.Record->Copy(WholeOf(*copy), WholeOf(source), CopyMap());
    return *copy;
}

Object* FindSettings(const std::type_info& type, bool make) {
    // The call for the final type below may add an entry; this reference stays valid because an
    // unordered_map doesn't move its elements.
    Asset<Object>& known = state->Settings[type];
    if (known) return known.Get();
    const TypeInfo& final = FinalType(type);
    // The result is stored under both types, so the next request by the base type is answered at
    // once.
    if (final.Type.get() != type) return (known = FindSettings(final.Type, make)).Get();
    known = Resources::Find(type, final.Name);
    // Without `make` the entry stays empty, and a later call looks for the file again or makes the
    // object.
    if (!known && make) {
        known = final.New();
        known->SetName(final.Name);
    }
    return known.Get();
}

}  // namespace engine
