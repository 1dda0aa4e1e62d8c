/*
 * Turns a document into JSON text and back for one key, flushing after every change; it has no
 * background save of its own, so the inherited one writes at once.
 */
#include "framework/storage/PreferencesStore.h"

#include "engine/data/Json.h"
#include "engine/data/Preferences.h"

namespace framework {

namespace Preferences = engine::Preferences;

bool PreferencesStore::Exists() const { return Preferences::Has(_key); }

void PreferencesStore::Load(const Reader& read) { read(engine::ReadJson(Preferences::GetText(_key), _key)); }

void PreferencesStore::Save(const engine::DataValue& document) {
    Preferences::SetText(_key, engine::WriteJson(document));
    Preferences::Flush();
}

void PreferencesStore::Delete() {
    Preferences::Delete(_key);
    Preferences::Flush();
}

}  // namespace framework
