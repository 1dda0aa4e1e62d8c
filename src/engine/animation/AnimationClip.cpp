/*
 * Loads animation clips from JSON files. A loader registered with Resources reads the text into a
 * ClipFile, and ClipMaker turns that into an AnimationClip. Its constructor first settles the
 * length, the looping and what is taken over from a used clip; Make then converts the rows of keys
 * to curves, smooth ones for movement and stepped ones for switching objects on and off.
 */
#include "engine/animation/AnimationClip.h"

#include "engine/assets/AssetReader.h"
#include "engine/assets/Resources.h"
#include "engine/core/Errors.h"
#include "engine/data/FieldTypes.h"
#include "engine/data/Json.h"

#include <algorithm>

namespace engine {

AnimationClip::AnimationClip(float length, bool loops, std::vector<Track> tracks, std::vector<Event> events)
    : _length(length), _loops(loops), _tracks(std::move(tracks)), _events(std::move(events)) {
    // Stable, so events at the same time keep their order: those of a used clip come before the
    // file's own.
    std::ranges::stable_sort(_events, {}, &Event::Time);
}

// Files.

namespace {

using Keys = std::vector<std::vector<float>>;

// Each key is a row with its time first, so column 0 is the time and the values start at column 1.
struct TrackFile {
    Keys at, turn, scale, active;
    FIELDS(TrackFile, at, turn, scale, active)
};
struct EventFile {
    float at = 0;
    std::string call;
    FIELDS(EventFile, at, call)
};
struct ClipFile {
    Asset<AnimationClip> use;
    float length = 0;
    bool loops = false;
    std::map<std::string, TrackFile> tracks;
    std::vector<EventFile> events;
    FIELDS(ClipFile, use, length, loops, tracks, events)
};

/// Monotone cubic interpolation: the curve never overshoots its keys, so a hand at rest stays at rest.
Curve Smooth(const Keys& keys, std::size_t column, bool isRing) {
    const std::size_t count = keys.size();
    std::vector<float> slopes;  ///< between a key and the next
    // The lower limit on the time between keys avoids a division by zero when two keys share a
    // time.
    for (std::size_t i = 0; i + 1 < count; ++i)
        slopes.push_back((keys[i + 1][column] - keys[i][column]) / std::max(keys[i + 1][0] - keys[i][0], 1e-5f));
    std::vector<Curve::Key> joined;
    for (std::size_t i = 0; i < count; ++i) {
        const bool isFirst = i == 0, isLast = i + 1 == count;
        float slope = 0;
        if (count > 1 && (isRing || (!isFirst && !isLast))) {
            // In a ring the last key repeats the first, so each takes its missing neighbour from
            // the other end. Both get the same slope, and the loop runs on without a kink.
            const float before = isFirst ? slopes.back() : slopes[i - 1], after = isLast ? slopes.front() : slopes[i];
            // The harmonic mean stays near the flatter side: slopes of 1 and 3 give 1.5. At a
            // peak, such as 2 and then -1, or beside a flat stretch, the slope stays 0.
            if (before * after > 0) slope = 2 * before * after / (before + after);
        }
        joined.push_back({keys[i][0], keys[i][column], slope, slope});
    }
    return Curve(std::move(joined));
}

/// Step interpolation: each value holds until the next key.
Curve Steps(const Keys& keys) {
    std::vector<Curve::Key> steps;
    for (const auto& key : keys) {
        // Repeats the old value at the new key's time, which makes the jump upright: (0, 1) and
        // (0.7, 0) become (0, 1), (0.7, 1), (0.7, 0).
        if (!steps.empty()) steps.push_back({key[0], steps.back().Value, 0, 0});
        steps.push_back({key[0], key[1], 0, 0});
    }
    return Curve(std::move(steps));
}

// Refers to the file and path it is given, so it must not outlive them. Make moves the tracks and
// events out and can be used only once.
class ClipMaker {
public:
    ClipMaker(const ClipFile& file, const std::string& path)
        : _file(file), _path(path), _length(file.length), _loops(file.loops) {
        // The length must be final before any curve is made, because Add compares the last key
        // with it to recognise a ring. Empty keys are passed over here and refused in Add.
        for (const auto& [object, track] : file.tracks)
            for (const Keys* keys : {&track.at, &track.turn, &track.scale, &track.active})
                for (const auto& key : *keys)
                    if (!key.empty()) _length = std::max(_length, key[0]);
        if (!file.use) return;
        _length = std::max(_length, file.use->Length());
        // A file can add looping to the clip it uses but can't take it away.
        _loops |= file.use->Loops();
        _tracks = file.use->Tracks();
        _events = file.use->Events();
    }

    AnimationClip* Make() {
        using enum AnimationClip::Property;
        for (const auto& [object, track] : _file.tracks) {
            Add(object, Position, track.at, 4);
            Add(object, Rotation, track.turn, 4);
            Add(object, Scale, track.scale, 4);
            Add(object, Active, track.active, 2);
        }
        // Unlike tracks, events don't replace those of the used clip but join them.
        for (const EventFile& event : _file.events) _events.push_back({event.at, event.call});
        return new AnimationClip(_length, _loops, std::move(_tracks), std::move(_events));
    }

private:
    void Add(const std::string& object, AnimationClip::Property property, const Keys& keys, std::size_t width) {
        if (keys.empty()) return;
        for (const auto& key : keys)
            if (key.size() != width)
                throw FormatError(_path + ": a key of \"" + object + "\" is no list of " + std::to_string(width) +
                                  " numbers");
        // Drops only the same property of the same object, so a new "turn" leaves the used clip's
        // "at" in place.
        std::erase_if(_tracks, [&](const auto& used) { return used.Path == object && used.Property == property; });
        AnimationClip::Track& track = _tracks.emplace_back(AnimationClip::Track{object, property, {}});
        if (property == AnimationClip::Property::Active) {
            track.Values[0] = Steps(keys);
            return;
        }
        for (std::size_t axis = 0; axis < 3; ++axis) {
            const std::size_t column = axis + 1;
            // Decided for each axis alone: x may close the loop while y, with different first and
            // last values, starts and ends flat.
            const bool isRing = _loops && keys.front()[0] == 0 && keys.back()[0] == _length &&
                                keys.front()[column] == keys.back()[column];
            track.Values[axis] = Smooth(keys, column, isRing);
        }
    }

    const ClipFile& _file;
    const std::string& _path;
    float _length;
    bool _loops;
    std::vector<AnimationClip::Track> _tracks;
    std::vector<AnimationClip::Event> _events;
};

const bool clipsAreKnown = Resources::AddKind(typeid(AnimationClip), "clips", {".json"}, [](const ContentFile& file) {
    ClipFile clip;
    AssetReader reader(file.Path);
    ValueTypeOf<ClipFile>().Read(&clip, ReadJson(file.Text(), file.Path), reader);
    return ClipMaker(clip, file.Path).Make();
});

}  // namespace

}  // namespace engine
