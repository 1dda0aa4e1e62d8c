/*
 * Lets animations call methods by name. Static initialisers fill a table from each name to the
 * types that have such a method, and Run goes through an object's components and calls the entry
 * that fits each one's type.
 */
#include "engine/animation/AnimationCall.h"

#include "engine/core/Callback.h"
#include "engine/data/Types.h"

#include <map>
#include <string>
#include <vector>

namespace engine::AnimationCalls {

namespace {

struct Known {
    const std::type_info& Type;
    Function Call;
};

/// Filled by static initialisers, before main.
std::map<std::string, std::vector<Known>, std::less<>>& All() {
    static std::map<std::string, std::vector<Known>, std::less<>> functions;
    return functions;
}

}  // namespace

bool Add(std::string_view name, const std::type_info& type, Function call) {
    All()[std::string(name)].push_back({type, call});
    return true;
}

void Run(const SceneObject& object, std::string_view name) {
    bool isHeard = false;
    const auto known = All().find(name);
    const auto components = object.Components();
    // Works on a copy, since a called function may add or remove components.
    for (Component* component : std::vector(components.begin(), components.end())) {
        if (known == All().end() || component->IsDestroyed()) continue;
        for (const Known& function : known->second) {
            if (!Types::IsA(component->Type().Type, function.Type)) continue;
            isHeard = true;
            Guarded(component->Type().Name + "::" + std::string(name), [&] { function.Call(*component); });
            // One call per component: if a type and its base are both registered, the entry added
            // first wins.
            break;
        }
    }
    if (!isHeard) Log::Error("An animation calls \"" + std::string(name) + "\", which no component here has.", &object);
}

}  // namespace engine::AnimationCalls
