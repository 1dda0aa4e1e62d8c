/*
 * Searches the gifts and then the special gifts for the template with a given GUID, passing over
 * empty entries and objects without a Stuff.
 */
#include "game/level/stages/ItemsLibrary.h"

#include "engine/data/Types.h"
#include "engine/scene/SceneObject.h"
#include "game/level/items/Stuff.h"

namespace game {

Stuff* ItemsLibrary::GetStuff(const engine::Guid& guid) const {
    for (const auto* list : {&_giftStuff, &_specialGiftStuff})
        for (const auto& object : *list)
            if (Stuff* stuff = object ? object->Get<Stuff>() : nullptr; stuff && stuff->Guid() == guid) return stuff;
    return nullptr;
}

REGISTER_TYPE(ItemsLibrary)

}  // namespace game
