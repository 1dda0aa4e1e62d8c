#pragma once

#include "engine/assets/SceneFile.h"
#include "engine/data/Json.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

/// Puts an object into the first scene that is described as in a scene file.
inline SceneObject& MakeDescribed(std::string_view json) {
    SceneObject* described = MakeObjects(ReadJson(json), "the test").at(0);
    SceneObject& made = Clone(*described);
    DestroyNow(described);
    return made;
}

/// The component of that type on the object, or on the one below it that the path names.
template <class T>
T& Find(const SceneObject& object, std::string_view path = {}) {
    Transform* place = path.empty() ? &object.GetTransform() : object.GetTransform().FindPath(path);
    T* found = place ? place->Get<T>() : nullptr;
    return found ? *found : throw std::out_of_range("not found: " + std::string(path));
}

}  // namespace engine
