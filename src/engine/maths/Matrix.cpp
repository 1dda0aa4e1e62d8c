/*
 * Builds placement and projection matrices and inverts them. Each inner brace is a column, so
 * translation sits in the last one. Both projections look along +z and put the near plane at -1
 * and the far plane at 1.
 */
#include "engine/maths/Matrix.h"

namespace engine {

Matrix4x4 Matrix4x4::Place(const Vector3& position, const Quaternion& rotation, const Vector3& scale) {
    // Scaling the rotated axes equals scaling in local space before the rotation. The quaternion
    // has to be of length 1, or it adds a scale of its own.
    Vector3 x = rotation * Vector3::Right * scale.x, y = rotation * Vector3::Up * scale.y;
    Vector3 z = rotation * Vector3::Forward * scale.z;
    return {{{x.x, x.y, x.z, 0}, {y.x, y.y, y.z, 0}, {z.x, z.y, z.z, 0}, {position.x, position.y, position.z, 1}}};
}

Matrix4x4 Matrix4x4::Perspective(float fieldOfView, float aspect, float near, float far) {
    float height = 1 / std::tan(fieldOfView * (DegreesToRadians / 2)), depth = far - near;
    // The 1 in the third column copies z into w for the later division. With near 1 and far 3, z =
    // 1 gives (2 - 3) / 1 = -1 and z = 3 gives (6 - 3) / 3 = 1.
    return {{{height / aspect, 0, 0, 0},
             {0, height, 0, 0},
             {0, 0, (far + near) / depth, 1},
             {0, 0, -2 * far * near / depth, 0}}};
}

Matrix4x4 Matrix4x4::Orthographic(float left, float right, float bottom, float top, float near, float far) {
    float width = right - left, height = top - bottom, depth = far - near;
    // w stays 1, so size doesn't depend on depth. From left 0 to right 800, x = 800 gives 2 - 1 =
    // 1.
    return {{{2 / width, 0, 0, 0},
             {0, 2 / height, 0, 0},
             {0, 0, 2 / depth, 0},
             {-(right + left) / width, -(top + bottom) / height, -(far + near) / depth, 1}}};
}

Matrix4x4 Matrix4x4::Inverse() const {
    // Laplace expansion by the 2 x 2 minors of the upper and lower half.
    const auto& [a, b, c, d] = Columns;
    // The s minors come from the x and y rows, the t minors from z and w.
    float s0 = a.x * b.y - b.x * a.y, s1 = a.x * c.y - c.x * a.y, s2 = a.x * d.y - d.x * a.y;
    float s3 = b.x * c.y - c.x * b.y, s4 = b.x * d.y - d.x * b.y, s5 = c.x * d.y - d.x * c.y;
    float t0 = a.z * b.w - b.z * a.w, t1 = a.z * c.w - c.z * a.w, t2 = a.z * d.w - d.z * a.w;
    float t3 = b.z * c.w - c.z * b.w, t4 = b.z * d.w - d.z * b.w, t5 = c.z * d.w - d.z * c.w;
    float determinant = s0 * t5 - s1 * t4 + s2 * t3 + s3 * t2 - s4 * t1 + s5 * t0;
    // Has to come before the division by the determinant below.
    if (determinant == 0) return {{Vector4::Zero, Vector4::Zero, Vector4::Zero, Vector4::Zero}};
    Matrix4x4 result{{{b.y * t5 - c.y * t4 + d.y * t3, -a.y * t5 + c.y * t2 - d.y * t1, a.y * t4 - b.y * t2 + d.y * t0,
                       -a.y * t3 + b.y * t1 - c.y * t0},
                      {-b.x * t5 + c.x * t4 - d.x * t3, a.x * t5 - c.x * t2 + d.x * t1, -a.x * t4 + b.x * t2 - d.x * t0,
                       a.x * t3 - b.x * t1 + c.x * t0},
                      {b.w * s5 - c.w * s4 + d.w * s3, -a.w * s5 + c.w * s2 - d.w * s1, a.w * s4 - b.w * s2 + d.w * s0,
                       -a.w * s3 + b.w * s1 - c.w * s0},
                      {-b.z * s5 + c.z * s4 - d.z * s3, a.z * s5 - c.z * s2 + d.z * s1, -a.z * s4 + b.z * s2 - d.z * s0,
                       a.z * s3 - b.z * s1 + c.z * s0}}};
    for (Vector4& column : result.Columns) column /= determinant;
    return result;
}

Matrix4x4 Matrix4x4::Transposed() const {
    Matrix4x4 result;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column) result.Columns[row][column] = Columns[column][row];
    return result;
}

}  // namespace engine
