/*
 * Swaps a placeholder for a clone of the catalogue item whose GUID it stores. The clone takes over
 * the placeholder's parent, name and place before it is initialised, and the placeholder's object
 * is destroyed whether or not an item was found.
 */
#include "game/level/items/stuff/StuffWrapper.h"

#include "engine/core/ScopeExit.h"
#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/catalogue/ItemsLibrary.h"

namespace game {

std::optional<engine::Guid> StuffWrapper::Guid() const {
    if (_guid.empty()) return {};
    return engine::Guid::Parse(_guid);
}

Stuff* StuffWrapper::CreateOriginalObject() {
    const Stuff* original = Guid() ? ItemsLibrary::Instance().GetStuff(*Guid()) : nullptr;
    Stuff* made = nullptr;
    if (original) {
        // The item must be at its position before it measures itself.
        Stuff::SetDoNotIntialise(true);
        // Lifts the block at the end of this scope, so that the Init below runs without it.
        const engine::ScopeExit allowInit([] { Stuff::SetDoNotIntialise(false); });
        engine::Transform* parent = GetTransform().Parent();
        made = &Clone(*original, parent ? &parent->Owner() : nullptr);
        made->SetName(_name);
        made->GetTransform().CopyPlace(GetTransform());
    }
    if (made) made->Init();
    Destroy(&Owner());
    return made;
}

REGISTER_TYPE(StuffWrapper)

}  // namespace game
