#pragma once

#include <vector>

namespace engine {

/// An animation curve: cubic Hermite between its keys, constant before the first and after the last.
class Curve {
public:
    struct Key {
        float Time = 0;
        float Value = 0;
        float In = 0;   ///< incoming tangent
        float Out = 0;  ///< outgoing tangent

        bool operator==(const Key&) const = default;
    };

    /// Eases in and out from 0 to 1.
    Curve() : Curve({{0, 0, 0, 0}, {1, 1, 0, 0}}) {}
    /// The keys may come in any order.
    explicit Curve(std::vector<Key> keys);
    static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);
    static Curve Constant(float value) { return Curve({{0, value, 0, 0}}); }

    /// 0 for a curve without keys.
    float At(float time) const;
    /// The time of the last key.
    float Length() const { return _keys.empty() ? 0 : _keys.back().Time; }
    const std::vector<Key>& Keys() const { return _keys; }

    bool operator==(const Curve&) const = default;

private:
    std::vector<Key> _keys;
};

}  // namespace engine
