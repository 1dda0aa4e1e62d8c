/*
 * Builds scripts that live on a scene object, made fresh or cloned from a template, and ties the
 * object's life to the shared pointer that is returned.
 */
#include "meta/home/actions/MapActionScriptEntities.h"

#include "engine/assets/Resources.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace home {

using engine::SceneObject;

/// The script on the object, owning that object. An object without a script is destroyed.
static std::shared_ptr<IMapActionScript> TakeScript(SceneObject& object) {
    IMapActionScript* script = object.Get<IMapActionScript>();
    if (!script) {
        engine::Destroy(&object);
        return nullptr;
    }
    // The deleter ignores the script pointer and destroys the object instead: the script is a
    // component of it, so deleting the script directly would end it twice.
    return {script, [owner = engine::Ref(&object), memory = engine::ObjectHold(dynamic_cast<engine::Object*>(script))](
                        IMapActionScript*) { engine::Destroy(owner); }};
}

std::shared_ptr<IMapActionScript> EngineComponentActionEntity::Create() const {
    SceneObject& object = SceneObject::New(Id());
    object.Add(_type);
    return TakeScript(object);
}

std::shared_ptr<IMapActionScript> EngineResourceActionEntity::Create() const {
    const auto source = engine::Resources::Load<SceneObject>(_resourcePath);
    return source ? TakeScript(engine::Clone(*source)) : nullptr;
}

}  // namespace home
