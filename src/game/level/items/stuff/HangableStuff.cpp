/*
 * Matches an item with rails and hooks by comparing lower-cased name hashes, and adds the two
 * rotations in which it hangs to those the item already has.
 */
#include "game/level/items/stuff/HangableStuff.h"

#include "engine/core/Hash.h"
#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "engine/text/Text.h"
#include "game/level/items/stuff/Stuff.h"

namespace game {

using engine::Vector3;

std::int32_t HangleHash(std::string_view name) { return engine::StableHash(engine::ToLower(name)); }

bool HangsOn(const std::string& name, const Stuff& stuff) {
    const auto* hangable = stuff.GetExtension<HangableStuff>();
    return hangable && hangable->WhereCanHangleHash() == HangleHash(name);
}

void HangableStuff::Init(Stuff& baseStuff) {
    AbstractStuffExtension::Init(baseStuff);
    const StuffView& view = baseStuff.VerticalView() ? *baseStuff.VerticalView() : baseStuff.DefaultView();
    // AddPossibleRotation records the transform's angles at that moment, and the size is measured
    // in the same pose, so each turn must come before its call.
    baseStuff.ApplyDefaultRotation();
    GetTransform().RotateInWorld(Vector3::Forward, 90);
    baseStuff.AddPossibleRotation(ShelfOrientation::Floor, ShelfOrientation::Wall_ZY, view.Bounds().Size);
    GetTransform().RotateInWorld(Vector3::Up, -90);
    baseStuff.AddPossibleRotation(ShelfOrientation::Floor, ShelfOrientation::Wall_XY, view.Bounds().Size);
    baseStuff.ApplyDefaultRotation();
}

REGISTER_TYPE(HangableStuff)

}  // namespace game
