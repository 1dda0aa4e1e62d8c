#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>
#include <utility>

namespace engine {

class Object;

/// The control block of an object; it lives as long as any reference to the object. Main thread only.
struct ObjectLife {
    Object* object;                ///< in memory until `holds` is 0
    std::uint32_t references = 0;  ///< keeps this record
    std::uint32_t holds = 0;       ///< keeps the object's memory
    std::uint32_t uses = 0;        ///< the number of Asset<T> references
    bool destroyed = false;
    bool buried = false;  ///< waits for its memory to be freed

    void Drop() {
        if (--references == 0) delete this;
    }
};

/// Base of everything that a scene or the asset library owns. Once an object is destroyed, every Ref to it reads as
/// missing. Its memory is freed later, when none of its code can still be running.
class Object {
public:
    Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    virtual const std::string& Name() const { return _name; }
    virtual void SetName(std::string name) { _name = std::move(name); }
    /// Unique in this run of the program, never stored.
    std::int32_t Id() const { return _id; }
    bool IsDestroyed() const { return _life->destroyed; }
    ObjectLife* Life() const { return _life; }

    /// Frees the memory of what was destroyed. Only the frame loop calls this, when no game code is running.
    static void FreeDestroyed();

protected:
    /// Ends the object's life; its owner calls this once.
    void MarkDestroyed();

private:
    friend class ObjectHold;
    void Release();

    ObjectLife* _life;
    std::string _name;
    std::int32_t _id;
};

/// Keeps an object's memory allocated without keeping it alive. Running tasks and routines hold their object this way.
class ObjectHold {
public:
    ObjectHold() = default;
    explicit ObjectHold(const Object* object);
    ObjectHold(const ObjectHold& other);
    ObjectHold(ObjectHold&& other) noexcept : _life(std::exchange(other._life, nullptr)) {}
    ObjectHold& operator=(ObjectHold other) noexcept {
        std::swap(_life, other._life);
        return *this;
    }
    ~ObjectHold();

private:
    ObjectLife* _life = nullptr;
};

/// Throws MissingReference, naming the type that was expected.
[[noreturn]] void ThrowMissing(const std::type_info& type);

/// A weak reference to an object, or to one of its interfaces. It tests false once the object is destroyed, and stays
/// comparable and hashable.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : _target(target) {
        if (!target) return;
        if constexpr (std::is_base_of_v<Object, T>)
            _life = target->Life();
        else if (auto object = dynamic_cast<const Object*>(target))
            _life = object->Life();
        if (_life) ++_life->references;
    }
    Ref(const Ref& other) : _target(other._target), _life(other._life) {
        if (_life) ++_life->references;
    }
    Ref(Ref&& other) noexcept
        : _target(std::exchange(other._target, nullptr)), _life(std::exchange(other._life, nullptr)) {}
    template <class U>
        requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
    Ref(const Ref<U>& other) : Ref(other.Get()) {}
    Ref& operator=(Ref other) noexcept {
        std::swap(_target, other._target);
        std::swap(_life, other._life);
        return *this;
    }
    ~Ref() {
        if (_life) _life->Drop();
    }

    /// The object, or none once it is destroyed.
    T* Get() const { return _life && !_life->destroyed ? _target : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }
    /// Whether it pointed to an object that is now destroyed; false for a null reference.
    bool IsGone() const { return _life && _life->destroyed; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (T* target = Get()) return *target;
        ThrowMissing(typeid(T));
    }

    friend bool operator==(const Ref& a, const Ref& b) { return a._life == b._life; }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }
    std::size_t Hash() const { return std::hash<const void*>()(_life); }

protected:
    ObjectLife* Life() const { return _life; }

private:
    T* _target = nullptr;
    ObjectLife* _life = nullptr;
};

/// A dynamic cast; null when the object is of another type.
template <class T, class U>
Ref<T> As(const Ref<U>& object) {
    return Ref<T>(dynamic_cast<T*>(object.Get()));
}

}  // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
    std::size_t operator()(const engine::Ref<T>& ref) const noexcept { return ref.Hash(); }
};
