/*
 * Runs a fixed series of checks on one item and collects a message for each that finds something
 * wrong. One mistake doesn't stop the later checks, so the result can hold several messages, in
 * the order of the checks, and is empty when none applies.
 */
#include "game/level/items/stuff/StuffMistakes.h"

#include "engine/maths/Numbers.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Transform.h"
#include "game/level/items/shelves/PhysicsContainerShelf.h"
#include "game/level/items/stuff/HangableStuff.h"
#include "game/level/items/stuff/PhysicsStuff.h"
#include "game/level/items/stuff/StackableStuff.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/stages/room/Furniture.h"

#include <cmath>

namespace game {

static bool IsQuarterTurn(const engine::Vector3& angles) {
    // The remainder is the signed distance to the nearest multiple of 90: -90, 0 and 270 give 0
    // and pass, 89 gives -1 and fails. There is no tolerance.
    for (int axis = 0; axis < 3; ++axis)
        if (std::remainder(angles[axis], 90) != 0) return false;
    return true;
}

template <class T>
static bool HasSeveral(const engine::SceneObject& object) {
    return object.GetAll<T>().size() > 1;
}

std::vector<std::string> FindMistakes(const Stuff& stuff) {
    const engine::SceneObject& object = stuff.Owner();
    const engine::Transform* parent = stuff.GetTransform().Parent();
    // The search starts at the parent, so the item can't be taken for its own holder.
    const Stuff* holder = parent ? parent->Owner().InParents<Stuff>() : nullptr;
    engine::Guid guid;

    std::vector<std::string> mistakes;
    const auto check = [&](bool isWrong, const char* mistake) {
        if (isWrong) mistakes.emplace_back(mistake);
    };
    // Manual verification silences only these two checks.
    if (!stuff.ManuallyVerified) {
        check(!IsQuarterTurn(stuff.DefaultRotation()), "its default rotation isn't made of quarter turns");
        check(HasSeveral<engine::Collider>(object), "it has several colliders");
    }
    check(stuff.VerticalView() && HasSeveral<engine::Collider>(stuff.VerticalView()->Owner()),
          "its other view has several colliders");
    check(HasSeveral<StackableStuff>(object) || HasSeveral<PhysicsStuff>(object) || HasSeveral<HangableStuff>(object),
          "it has the same extension twice");
    check(object.Get<Furniture>(), "it is furniture, too");
    // A holder implies a parent, so the dereference is reached only with one.
    check(holder && !parent->Owner().InParents<PhysicsContainerShelf>(), "it is a part of another item");
    check(!stuff.TargetPlaces().Editor_IsValid(), "a place where it belongs is missing");
    // An empty GUID passes; only text that can't be parsed is reported.
    check(!stuff.GuidString().empty() && !engine::Guid::TryParse(stuff.GuidString(), guid), "its GUID is none");
    return mistakes;
}

}  // namespace game
