#include "engine/core/Object.h"

#include "engine/core/Errors.h"
#include "engine/core/TypeNames.h"

#include <vector>

namespace engine {

namespace {

std::int32_t lastId = 0;

/// Destroyed objects that nothing holds any more. They are freed when no game code is on the stack.
std::vector<Object*>& Graveyard() {
    static std::vector<Object*> objects;
    return objects;
}

}  // namespace

Object::Object() : _life(new ObjectLife{this}), _id(++lastId) {
    _life->references = 1;
    _life->holds = 1;  // the owner's hold, until MarkDestroyed
}

Object::~Object() {
    _life->destroyed = true;
    _life->object = nullptr;
    _life->Drop();
}

void Object::MarkDestroyed() {
    if (_life->destroyed) return;
    _life->destroyed = true;
    Release();
}

void Object::Release() {
    if (--_life->holds > 0 || _life->buried) return;
    _life->buried = true;
    Graveyard().push_back(this);
}

void Object::FreeDestroyed() {
    // A destructor may destroy further objects.
    while (!Graveyard().empty())
        for (Object* object : std::exchange(Graveyard(), {})) {
            object->_life->buried = false;
            if (object->_life->holds == 0) delete object;
        }
}

ObjectHold::ObjectHold(const Object* object) : _life(object ? object->Life() : nullptr) {
    if (!_life) return;
    ++_life->references;
    ++_life->holds;
}
ObjectHold::ObjectHold(const ObjectHold& other) : ObjectHold(other._life ? other._life->object : nullptr) {}
ObjectHold::~ObjectHold() {
    if (!_life) return;
    if (_life->object) _life->object->Release();
    _life->Drop();
}

void ThrowMissing(const std::type_info& type) {
    throw MissingReference("A " + SimpleTypeName(type) + " was used that does not exist any more.");
}

}  // namespace engine
