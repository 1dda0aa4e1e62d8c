#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>
#include <utility>

namespace engine {

class Object;

/// What stays of an object for as long as anything points to it. Everything here belongs to the main thread.
struct ObjectLife {
    Object* object;                ///< in memory until `holds` is 0
    std::uint32_t references = 0;  ///< keeps this record
    std::uint32_t holds = 0;       ///< keeps the object's memory
    std::uint32_t uses = 0;        ///< of an asset: who would miss it
    bool destroyed = false;
    bool buried = false;  ///< waits for its memory to be freed

    void Drop() {
        if (--references == 0) delete this;
    }
};

/// Base of all that a scene or the asset library owns. Destroying an object ends its life in the game: every Ref reads
/// as missing at once. Its memory stays until none of its own code can be running any more.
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

/// Keeps an object's memory, not its life: what a running task or routine has of its own object.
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

/// Points to an object, or through an interface to the object behind it, without owning it. It tests false once the
/// object is destroyed, and stays comparable and hashable all the same.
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
    /// Whether there was an object that is destroyed now; false when none was ever named.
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

/// The object as another type that it also is, or none.
template <class T, class U>
Ref<T> As(const Ref<U>& object) {
    return Ref<T>(dynamic_cast<T*>(object.Get()));
}

}  // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
    std::size_t operator()(const engine::Ref<T>& ref) const noexcept { return ref.Hash(); }
};
