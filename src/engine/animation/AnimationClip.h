#pragma once

#include "engine/assets/Asset.h"
#include "engine/maths/Curve.h"
#include "engine/maths/Vector.h"

#include <array>
#include <string>
#include <vector>

namespace engine {

/// A movement of an object and of those below it. The files in clips/ are written by hand:
///
///     { "loops": true,
///       "tracks": { "Hips": { "at": [[0, 0, 2.9, 0], [0.5, 0, 3, 0]], "turn": [[0, 0, -5, 0], [0.5, 0, 5, 0]] },
///                   "Hips/Hat": { "active": [[0, true], [0.7, false]] } },
///       "events": [{ "at": 0.5, "call": "PlayStep" }] }
///
/// A key is a time and its values; between keys the movement is smooth. Angles count as numbers: 360 is a full turn.
/// The clip is as long as its last key, unless "length" says more. "use" takes over another clip; the tracks beside it
/// replace the same ones of that.
class AnimationClip final : public AssetObject {
public:
    enum class Property { Position, Rotation, Scale, Active };
    struct Track {
        std::string Path;  ///< relative to the player's object; empty for that object
        AnimationClip::Property Property;
        std::array<Curve, 3> Values;

        Vector3 At(float time) const { return {Values[0].At(time), Values[1].At(time), Values[2].At(time)}; }
    };
    /// Calls a function of the components beside the player; see ANIMATION_CALL.
    struct Event {
        float Time;
        std::string Function;
    };

    AnimationClip(float length, bool loops, std::vector<Track> tracks, std::vector<Event> events);

    float Length() const { return _length; }
    bool Loops() const { return _loops; }
    const std::vector<Track>& Tracks() const { return _tracks; }
    const std::vector<Event>& Events() const { return _events; }  ///< sorted by time

private:
    float _length;
    bool _loops;
    std::vector<Track> _tracks;
    std::vector<Event> _events;
};

}  // namespace engine
