#pragma once

#include "engine/maths/Matrix.h"

namespace engine {

/// An axis-aligned area of the plane; (x, y) is its lower left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    static constexpr Rect FromMinMax(Vector2 min, Vector2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }

    constexpr Vector2 Min() const { return {x, y}; }
    constexpr Vector2 Max() const { return {x + width, y + height}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    /// The lower and left border count, the upper and right one don't, so that a point is in one of two neighbours.
    constexpr bool Contains(Vector2 point) const {
        return point.x >= x && point.y >= y && point.x < x + width && point.y < y + height;
    }
    constexpr bool Overlaps(const Rect& other) const {
        return other.x < x + width && x < other.x + other.width && other.y < y + height && y < other.y + other.height;
    }
    constexpr bool operator==(const Rect&) const = default;
};

/// A half-line from an origin.
struct Ray {
    Vector3 Origin;
    Vector3 Direction = Vector3::Forward;  ///< of length 1

    constexpr Vector3 At(float distance) const { return Origin + Direction * distance; }
};

/// An axis-aligned box.
struct Bounds {
    Vector3 Center;
    Vector3 Size;

    static constexpr Bounds FromMinMax(const Vector3& min, const Vector3& max) { return {(min + max) / 2, max - min}; }

    constexpr Vector3 Extents() const { return Size / 2; }
    constexpr Vector3 Min() const { return Center - Size / 2; }
    constexpr Vector3 Max() const { return Center + Size / 2; }
    /// Includes the border.
    bool Contains(const Vector3& point) const;
    bool Intersects(const Bounds& other) const;
    /// 0 for boxes that are apart.
    float IntersectionVolume(const Bounds& other) const;
    /// The point itself when it is inside.
    Vector3 ClosestPoint(const Vector3& point) const;

    /// Grows until it holds the point or box.
    void Encapsulate(const Vector3& point);
    void Encapsulate(const Bounds& other);
    /// Encapsulate for a running union that starts empty: a box without size is replaced instead of extended.
    void Join(const Bounds& other);
    /// The axis-aligned box around this one after the transformation.
    Bounds Transformed(const Matrix4x4& matrix) const;

    constexpr bool operator==(const Bounds&) const = default;
};

/// All points p for which Dot(Normal, p) + Distance is 0.
struct Plane {
    Vector3 Normal = Vector3::Up;  ///< of length 1
    float Distance = 0;

    static Plane Through(const Vector3& point, const Vector3& normal);

    constexpr float SignedDistance(const Vector3& point) const { return Dot(Normal, point) + Distance; }
    constexpr Vector3 ClosestPoint(const Vector3& point) const { return point - Normal * SignedDistance(point); }

    struct Meeting {
        bool Meets;
        float Distance;  ///< along the ray; 0 for a parallel one, negative for a plane behind it

        explicit operator bool() const { return Meets; }
    };
    Meeting Raycast(const Ray& ray) const;
};

}  // namespace engine
