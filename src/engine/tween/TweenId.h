#pragma once

#include "engine/core/Object.h"

#include <cstdint>
#include <string>
#include <variant>

namespace engine {

/// What a group of tweens belongs to, so that they can be stopped together: mostly the object that animates, otherwise
/// any address, number or text. A scene object, its transform and its components are different ones.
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
    /// Whether it is an object that is destroyed now.
    bool IsGone() const {
        auto object = std::get_if<Ref<const Object>>(&_value);
        return object && object->IsGone();
    }

private:
    std::variant<std::monostate, Ref<const Object>, const void*, std::int64_t, std::string> _value;
};

}  // namespace engine
