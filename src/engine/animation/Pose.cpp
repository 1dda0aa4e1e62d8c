/*
 * Turns the queued clips of a frame into transform values. Each pair of object and property has
 * one shared value, in which the clips of a layer are averaged by weight; closing the layer
 * commits the averages over those of earlier layers. Writing evaluates the queue only if it
 * differs from the last one, then empties it, so the clips must be queued again for every write.
 * What is committed is compared with the objects each time, so changes made to them elsewhere are
 * overwritten.
 */
#include "engine/animation/Pose.h"

#include "engine/core/Log.h"
#include "engine/scene/Transform.h"

#include <algorithm>

namespace engine {

// Paths are looked up once per clip and the result is kept, so the warning also comes once per
// clip and names only the first missing path.
const std::vector<int>& Pose::ValuesOf(const AnimationClip& clip) {
    const auto [place, isNew] = _bindings.try_emplace(clip.Id());
    std::vector<int>& binding = place->second;
    if (!isNew) return binding;
    std::string missing;
    for (const AnimationClip::Track& track : clip.Tracks()) {
        Transform* target = _root.GetTransform().FindPath(track.Path);
        if (!target) {
            if (missing.empty()) missing = track.Path;
            // Keeps the binding parallel to the tracks, which Add reads with the same index.
            binding.push_back(-1);
            continue;
        }
        auto value = std::ranges::find_if(
            _values, [&](const Value& known) { return known.target == target && known.property == track.Property; });
        if (value == _values.end()) value = _values.insert(value, Value{.target = target, .property = track.Property});
        // An index stays valid when later clips make the vector grow.
        binding.push_back(static_cast<int>(value - _values.begin()));
    }
    if (!missing.empty())
        Log::Warning("The clip " + clip.Name() + " animates \"" + missing + "\", which isn't here.", &_root);
    return binding;
}

void Pose::Add(const Part& part) {
    const std::vector<int>& binding = ValuesOf(*part.clip);
    for (std::size_t i = 0; i < binding.size(); ++i) {
        if (binding[i] < 0) continue;
        Value& value = _values[static_cast<std::size_t>(binding[i])];
        const Vector3 now = part.clip->Tracks()[i].At(part.time);
        // Running weighted average, so a value that only one clip animates gets that clip's value in full.
        value.weight += part.weight;
        // The first clip in a layer has share 1 and replaces what the last evaluation left. After
        // a weight of 0.75, one of 0.25 gets 0.25 / 1 = 0.25.
        const float share = part.weight / value.weight;
        if (value.property == AnimationClip::Property::Rotation)
            value.mixedRotation =
                share == 1 ? Quaternion::Euler(now) : Lerp(value.mixedRotation, Quaternion::Euler(now), share);
        else
            value.mixedVector = share == 1 ? now : Lerp(value.mixedVector, now, share);
    }
}

void Pose::CloseLayer() {
    for (Value& value : _values) {
        // No clip of this layer animates it, so the value of an earlier layer stays.
        if (value.weight == 0) continue;
        value.vector = value.mixedVector;
        value.rotation = value.mixedRotation;
        value.weight = 0;
        value.isSet = true;
    }
}

void Pose::Write() {
    if (_mix != _lastMix) {
        // Values that only clips of the previous mix animated are no longer written.
        for (Value& value : _values) value.isSet = false;
        for (const Part& part : _mix) part.clip ? Add(part) : CloseLayer();
        _lastMix = _mix;
    }
    _mix.clear();
    // Compares exactly, component by component; this needs x to come first and the others to
    // follow without gaps.
    auto isSame = [](const auto& a, const auto& b) { return std::equal(&a.x, &a.x + sizeof a / sizeof a.x, &b.x); };
    for (std::size_t i = 0; i < _values.size(); ++i) {
        Value& value = _values[i];
        if (!value.isSet || !value.target) continue;
        Transform& target = *value.target;
        // Unchanged values aren't written, so that a held pose doesn't mark its objects as moved.
        switch (value.property) {
            case AnimationClip::Property::Position:
                if (!isSame(target.LocalPosition(), value.vector)) target.SetLocalPosition(value.vector);
                break;
            case AnimationClip::Property::Rotation:
                if (!isSame(target.LocalRotation(), value.rotation)) target.SetLocalRotation(value.rotation);
                break;
            case AnimationClip::Property::Scale:
                if (!isSame(target.LocalScale(), value.vector)) target.SetLocalScale(value.vector);
                break;
            case AnimationClip::Property::Active: target.Owner().SetActive(value.vector.x >= 0.5f); break;
        }
    }
}

}  // namespace engine
