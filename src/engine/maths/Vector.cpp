/*
 * Holds the vector functions that need thresholds or text formatting, with templates so that two
 * and three dimensions share the same rules.
 */
#include "engine/maths/Vector.h"

#include <fmt/format.h>

namespace engine {

namespace {

template <class V>
V Normalize(const V& vector) {
    float length = vector.Length();
    // A NaN length fails this comparison and gives zero as well.
    return length > 1e-5f ? vector / length : V::Zero;
}

template <class V>
float DegreesBetween(const V& a, const V& b) {
    double lengths = std::sqrt(static_cast<double>(a.LengthSquared()) * b.LengthSquared());
    if (lengths < 1e-15) return 0;
    // Rounding can push the quotient just past 1, where the arc cosine would be NaN.
    return static_cast<float>(std::acos(Clamp(Dot(a, b) / lengths, -1, 1)) * (180 / 3.141592653589793));
}

}  // namespace

Vector2 Vector2::Normalized() const { return Normalize(*this); }
Vector3 Vector3::Normalized() const { return Normalize(*this); }

std::string Vector2::ToString() const { return fmt::format("({:.2f}, {:.2f})", x, y); }
std::string Vector3::ToString() const { return fmt::format("({:.2f}, {:.2f}, {:.2f})", x, y, z); }
std::string Vector4::ToString() const { return fmt::format("({:.2f}, {:.2f}, {:.2f}, {:.2f})", x, y, z, w); }

float Angle(Vector2 a, Vector2 b) { return DegreesBetween(a, b); }
float Angle(const Vector3& a, const Vector3& b) { return DegreesBetween(a, b); }

Vector3 Project(const Vector3& vector, const Vector3& direction) {
    float square = direction.LengthSquared();
    // Dividing by the squared length spares normalizing: (3, 4, 0) along (2, 0, 0) gives 6 / 4 =
    // 1.5 and so (3, 0, 0).
    return square > 0 ? direction * (Dot(vector, direction) / square) : Vector3::Zero;
}

}  // namespace engine
