#pragma once

#include "engine/tween/Tween.h"

namespace engine {

class RectTransform;
class Transform;

enum class Coordinate { X, Y, Z };

/// How a rotation tween interpolates.
enum class Turning {
    Shortest,
    ByAngles  ///< each angle as a number, so that 360 is a full turn
};

namespace Tweens {

// With a coordinate, only that one is read and written, so that two tweens can share a value.

Tween Position(Transform& target, const Vector3& end, float seconds);
Tween Position(Transform& target, Coordinate which, float end, float seconds);
Tween LocalPosition(Transform& target, const Vector3& end, float seconds);
Tween LocalPosition(Transform& target, Coordinate which, float end, float seconds);
Tween Scale(Transform& target, const Vector3& end, float seconds);
Tween Scale(Transform& target, float end, float seconds);
Tween Scale(Transform& target, Coordinate which, float end, float seconds);

Tween Rotation(Transform& target, const Quaternion& end, float seconds);
Tween LocalRotation(Transform& target, const Quaternion& end, float seconds);
Tween EulerAngles(Transform& target, const Vector3& end, float seconds, Turning turning = Turning::Shortest);
Tween LocalEulerAngles(Transform& target, const Vector3& end, float seconds, Turning turning = Turning::Shortest);

Tween AnchoredPosition(RectTransform& target, Vector2 end, float seconds);
Tween AnchoredPosition(RectTransform& target, Coordinate which, float end, float seconds);
Tween Size(RectTransform& target, Vector2 end, float seconds);
Tween Size(RectTransform& target, Coordinate which, float end, float seconds);

/// In the world, through the control point on a smooth curve, at an even speed.
Tween Path(Transform& target, const Vector3& start, const Vector3& control, const Vector3& end, float seconds);

}  // namespace Tweens
}  // namespace engine
