/*
 * Builds tweens for transforms by pairing a getter with a setter and handing both to Tweens::New
 * or Tweens::To. Whole values go through To, single coordinates through OneCoordinate, and
 * rotations can add a mix function that replaces linear interpolation. Path animates a fraction
 * from 0 to 1 instead of a property, and CurvedPath turns that fraction into a place at each
 * write. The present value is not read here but later, when the tween begins.
 */
#include "engine/tween/TransformTweens.h"

#include "engine/ui/layout/RectTransform.h"

#include <array>

namespace engine {

namespace {

// Unclamped, so an ease that takes t beyond 1 turns past the end rotation.
TweenValue Turn(const TweenValue& from, const TweenValue& to, double t) {
    return SlerpUnclamped(static_cast<Quaternion>(from), static_cast<Quaternion>(to), static_cast<float>(t));
}

// Both ends become orientations before they are mixed, so whole turns are lost: 0 and 360 degrees
// about one axis are the same orientation.
TweenValue TurnAngles(const TweenValue& from, const TweenValue& to, double t) {
    Quaternion start = Quaternion::Euler(static_cast<Vector3>(from)), end = Quaternion::Euler(static_cast<Vector3>(to));
    return SlerpUnclamped(start, end, static_cast<float>(t)).EulerAngles();
}

// Null selects the linear mix in ValueTween::ShowPart, which treats each angle as a plain number:
// 0 to 360 passes 180 halfway.
Tweens::Mix MixFor(Turning turning) { return turning == Turning::Shortest ? TurnAngles : nullptr; }

/// One coordinate of a vector that is read and written as a whole.
template <auto Get, auto Set, class T>
Tween OneCoordinate(T& target, Coordinate which, float end, float seconds) {
    return Tweens::New(
        &target, [target = &target, i = static_cast<int>(which)] { return TweenValue((target->*Get)()[i]); },
        [target = &target, i = static_cast<int>(which)](const TweenValue& value) {
            // The whole value is read again at each write, so changes made to the other
            // coordinates meanwhile survive. A copy kept from the start would undo them.
            auto whole = (target->*Get)();
            whole[i] = static_cast<float>(value);
            (target->*Set)(whole);
        },
        end, seconds);
}

/// A smooth curve through three points, parameterized by arc length for an even speed.
class CurvedPath {
public:
    // The outer points mirror the control point through each end. On one axis, 0, 1 and 3 become
    // -1, 0, 1, 3 and 5.
    CurvedPath(const Vector3& start, const Vector3& control, const Vector3& end)
        : _points{control * -1 + start * 2, start, control, end, end * 2 - control} {
        for (std::size_t piece = 1; piece < _lengths.size(); ++piece)
            _lengths[piece] = _lengths[piece - 1] + Distance(PointAt(piece - 1), PointAt(piece));
    }

    /// Extrapolates in a straight line before the start and after the end.
    Vector3 After(float part) const {
        // Finds the piece that holds the wanted length, then the share of that piece. With a total
        // of 10 and part 0.5, lengths of 4.8 at sample 8 and 5.3 at sample 9 give piece 9, within
        // 0.4 and PointAt(8.4).
        float length = _lengths.back() * part;
        std::size_t piece = 1;
        while (piece + 1 < _lengths.size() && _lengths[piece] < length) ++piece;
        float span = _lengths[piece] - _lengths[piece - 1];
        // Coinciding samples make a piece of zero length, which must not be divided by.
        float within = span > 0 ? (length - _lengths[piece - 1]) / span : 0;
        // Here within lies below 0 or above 1 and prolongs the first or last chord. The cubic
        // would bend away instead.
        if (part < 0 || part > 1) return LerpUnclamped(PointAt(piece - 1), PointAt(piece), within);
        return PointAt(static_cast<float>(piece - 1) + within);
    }

private:
    static constexpr std::size_t PiecesPerSpan = 10;

    Vector3 PointAt(std::size_t piece) const { return PointAt(static_cast<float>(piece)); }
    Vector3 PointAt(float piece) const {
        // Piece 14 gives t = 1.4, so span 1 at 0.4. Piece 20 is span 1 at t = 1, which keeps span
        // + 3 inside the five points.
        float t = piece / PiecesPerSpan;
        std::size_t span = t < 1 ? 0 : 1;
        t -= static_cast<float>(span);
        const Vector3 &a = _points[span], &b = _points[span + 1], &c = _points[span + 2], &d = _points[span + 3];
        // A Catmull-Rom spline: it yields b at t = 0 and c at t = 1, so the two spans meet in the
        // control point.
        return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) /
               2;
    }

    std::array<Vector3, 5> _points;  ///< with one more on each side, which settles the direction there
    // Distance from the start to each sample, summed over straight chords. Entry 0 stays 0 and the
    // last one is the total.
    std::array<float, 2 * PiecesPerSpan + 1> _lengths{};
};

}  // namespace

namespace Tweens {

Tween Position(Transform& target, const Vector3& end, float seconds) {
    return To<&Transform::Position, &Transform::SetPosition>(target, end, seconds);
}
Tween Position(Transform& target, Coordinate which, float end, float seconds) {
    return OneCoordinate<&Transform::Position, &Transform::SetPosition>(target, which, end, seconds);
}
Tween LocalPosition(Transform& target, const Vector3& end, float seconds) {
    return To<&Transform::LocalPosition, &Transform::SetLocalPosition>(target, end, seconds);
}
Tween LocalPosition(Transform& target, Coordinate which, float end, float seconds) {
    return OneCoordinate<&Transform::LocalPosition, &Transform::SetLocalPosition>(target, which, end, seconds);
}
Tween Scale(Transform& target, const Vector3& end, float seconds) {
    return To<&Transform::LocalScale, &Transform::SetLocalScale>(target, end, seconds);
}
// Each axis moves from its own start to the same end, so an uneven scale evens out on the way.
Tween Scale(Transform& target, float end, float seconds) { return Scale(target, Vector3::One * end, seconds); }
Tween Scale(Transform& target, Coordinate which, float end, float seconds) {
    return OneCoordinate<&Transform::LocalScale, &Transform::SetLocalScale>(target, which, end, seconds);
}

Tween Rotation(Transform& target, const Quaternion& end, float seconds) {
    return To<&Transform::Rotation, &Transform::SetRotation>(target, end, seconds, Turn);
}
Tween LocalRotation(Transform& target, const Quaternion& end, float seconds) {
    return To<&Transform::LocalRotation, &Transform::SetLocalRotation>(target, end, seconds, Turn);
}
Tween EulerAngles(Transform& target, const Vector3& end, float seconds, Turning turning) {
    return To<&Transform::EulerAngles, &Transform::SetEulerAngles>(target, end, seconds, MixFor(turning));
}
Tween LocalEulerAngles(Transform& target, const Vector3& end, float seconds, Turning turning) {
    return To<&Transform::LocalEulerAngles, &Transform::SetLocalEulerAngles>(target, end, seconds, MixFor(turning));
}

Tween AnchoredPosition(RectTransform& target, Vector2 end, float seconds) {
    return To<&RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition>(target, end, seconds);
}
Tween AnchoredPosition(RectTransform& target, Coordinate which, float end, float seconds) {
    return OneCoordinate<&RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition>(target, which, end,
                                                                                                seconds);
}
Tween Size(RectTransform& target, Vector2 end, float seconds) {
    return To<&RectTransform::Size, &RectTransform::SetSize>(target, end, seconds);
}
Tween Size(RectTransform& target, Coordinate which, float end, float seconds) {
    return OneCoordinate<&RectTransform::Size, &RectTransform::SetSize>(target, which, end, seconds);
}

// The curve is measured once, here, and kept in the setter. Since the getter gives 0 whatever the
// target's position, the target jumps to the start point when the tween begins.
Tween Path(Transform& target, const Vector3& start, const Vector3& control, const Vector3& end, float seconds) {
    return New(
        &target, [] { return TweenValue(0); },
        [target = &target, path = CurvedPath(start, control, end)](const TweenValue& part) {
            target->SetPosition(path.After(static_cast<float>(part)));
        },
        1, seconds);
}

}  // namespace Tweens
}  // namespace engine
