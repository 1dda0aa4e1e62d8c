#pragma once

#include "engine/core/Object.h"
#include "engine/scene/SceneObject.h"

#include <cstdint>

namespace engine {

class Collider;
class RectTrigger;

/// What gives a scene object its behaviour. A type overrides the hooks it needs and registers itself with
/// REGISTER_TYPE; in its class it may say
///
///     static constexpr int UpdateOrder = -100;           // before the others; cameras move before what follows them
///     static constexpr bool OnePerObject = true;
///     using Companions = engine::TypeList<CanvasGroup>;  // added with it when missing
///
/// Its methods may be called before Awake, and on templates.
class Component : public Object {
public:
    ~Component() override;

    SceneObject& Owner() const { return *_owner; }
    Transform& GetTransform() const { return _owner->GetTransform(); }
    const std::string& Name() const override;
    void SetName(std::string name) override;

    /// Its own flag. It works only while its object is active in the hierarchy, too.
    bool IsEnabled() const { return _isEnabled; }
    void SetEnabled(bool enabled);
    bool IsWorking() const { return _isEnabled && !_hasEnded && _owner->IsActiveInHierarchy(); }
    bool IsAwake() const { return _wasAwake; }
    const TypeInfo& Type() const { return *_type; }

    template <class T>
    T* Get() const {
        return _owner->Get<T>();
    }
    template <class T>
    T& Add() const {
        return _owner->Add<T>();
    }

protected:
    Component() = default;
    bool HasEnded() const { return _hasEnded; }  ///< true after OnDestroy

    virtual void Awake() {}     ///< once, when the object is first active
    virtual void OnEnable() {}  ///< at every change of IsWorking, inside the call that causes it
    virtual void OnDisable() {}
    virtual void Start() {}  ///< once, before the first Update
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void OnDestroy() {}  ///< only if Awake ran
    virtual void OnApplicationPause(bool /*paused*/) {}
    virtual void OnApplicationQuit() {}

    /// For the engine's own indexes: IsWorking or the object's layer has changed. Comes before all hooks of the game.
    virtual void OnPresenceChanged() {}

    virtual void OnRectChanged() {}         ///< its RectTransform changed size
    virtual void OnCanvasGroupChanged() {}  ///< a group above has changed, or the object has moved below another
    virtual void OnTriggerEnter(Collider& /*other*/) {}
    virtual void OnTriggerLeave(Collider& /*other*/) {}
    virtual void OnRectTriggerEnter(RectTrigger& /*other*/) {}
    virtual void OnRectTriggerLeave(RectTrigger& /*other*/) {}
    virtual void OnParticlesStopped() {}

private:
    friend class SceneObject;
    friend class Lifecycle;
    friend class RectTransform;
    friend class ComponentIndex;
    template <class>
    friend class TriggerContacts;
    template <class>
    friend struct TypeFacts;

    SceneObject* _owner = nullptr;
    ObjectHold _ownerMemory;  ///< a task of a destroyed component may still ask for its owner
    const TypeInfo* _type = nullptr;
    bool _isEnabled = true;
    bool _wasAwake = false;
    bool _wasStarted = false;
    bool _isEnabledNow = false;  ///< between OnEnable and OnDisable
    bool _hasEnded = false;
    bool _isMarked = false;  ///< waits for the destruction step
    std::uint64_t _enabledAt = 0;
    int _indexInType = -1;  ///< its place in the ComponentIndex
};

}  // namespace engine
