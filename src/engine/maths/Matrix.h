#pragma once

#include "engine/maths/Quaternion.h"

namespace engine {

/// A column-major matrix, as OpenGL reads it. `a * b` applies b first, then a.
struct Matrix4x4 {
    Vector4 Columns[4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

    static const Matrix4x4 Identity;

    /// Scale, then rotation, then translation.
    static Matrix4x4 Place(const Vector3& position, const Quaternion& rotation, const Vector3& scale = Vector3::One);
    /// For a view along +z; `fieldOfView` is the vertical angle in degrees. Depth comes out between -1 and 1.
    static Matrix4x4 Perspective(float fieldOfView, float aspect, float near, float far);
    static Matrix4x4 Orthographic(float left, float right, float bottom, float top, float near, float far);

    constexpr Vector3 Position() const { return Columns[3].XYZ(); }
    /// Transforms a point, including translation.
    constexpr Vector3 Point(const Vector3& p) const {
        return (Columns[0] * p.x + Columns[1] * p.y + Columns[2] * p.z + Columns[3]).XYZ();
    }
    /// Transforms a vector, without translation.
    constexpr Vector3 Vector(const Vector3& v) const {
        return (Columns[0] * v.x + Columns[1] * v.y + Columns[2] * v.z).XYZ();
    }
    /// The point after the perspective division.
    constexpr Vector3 Projected(const Vector3& p) const {
        Vector4 result = *this * Vector4{p.x, p.y, p.z, 1};
        return result.XYZ() / result.w;
    }
    /// A singular matrix gives zeros.
    Matrix4x4 Inverse() const;
    Matrix4x4 Transposed() const;
    /// Sixteen numbers, column by column.
    const float* Data() const { return &Columns[0].x; }

    constexpr Vector4 operator*(const Vector4& v) const {
        return Columns[0] * v.x + Columns[1] * v.y + Columns[2] * v.z + Columns[3] * v.w;
    }
    constexpr Matrix4x4 operator*(const Matrix4x4& b) const {
        return {{*this * b.Columns[0], *this * b.Columns[1], *this * b.Columns[2], *this * b.Columns[3]}};
    }
};

inline constexpr Matrix4x4 Matrix4x4::Identity{};

}  // namespace engine
