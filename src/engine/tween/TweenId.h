#pragma once

#include "engine/core/Object.h"

#include <cstdint>
#include <string>
#include <variant>

namespace engine {

/// The key by which a group of tweens is stopped together: usually the animating object, otherwise any address, number
/// or text. A scene object, its transform and its components are different keys.
class TweenId {
public:
    TweenId() = default;
    TweenId(int number) : _value(std::int64_t{number}) {}
    TweenId(std::string text) : _value(std::move(text)) {}
    TweenId(const char* text) : TweenId(std::string(text)) {}
    template <class T>
    TweenId(const Ref<T>& owner) : _value(Ref<const Object>(owner)) {}
    template <class T>
        requires std::is_class_v<T>
    TweenId(const T& owner) : TweenId(&owner) {}
    template <class T>
        requires std::is_class_v<T>
    TweenId(const T* owner) {
        if (!owner) return;
        if constexpr (std::is_base_of_v<Object, T>) {
            _value = Ref<const Object>(owner);
        } else if constexpr (std::is_polymorphic_v<T>) {
            // An interface stands for the object behind it.
            if (auto object = dynamic_cast<const Object*>(owner))
                _value = Ref<const Object>(object);
            else
                _value = dynamic_cast<const void*>(owner);
        } else {
            _value = static_cast<const void*>(owner);
        }
    }

    explicit operator bool() const { return _value.index() != 0; }
    bool operator==(const TweenId& other) const { return _value == other._value; }
    /// Whether the key is an object that has been destroyed.
    bool IsGone() const {
        auto object = std::get_if<Ref<const Object>>(&_value);
        return object && object->IsGone();
    }

private:
    std::variant<std::monostate, Ref<const Object>, const void*, std::int64_t, std::string> _value;
};

}  // namespace engine
