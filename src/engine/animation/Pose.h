#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/maths/Quaternion.h"
#include "engine/scene/SceneObject.h"

#include <unordered_map>
#include <vector>

namespace engine {

class Transform;

/// The blended pose of one player's objects. Each frame the playing clips are blended layer by layer, and only the
/// values that they animate are written.
class Pose {
public:
    explicit Pose(const SceneObject& root) : _root(root) {}

    /// Adds the clip, sampled at `time`, to the current layer's blend.
    void Mix(const AnimationClip& clip, float time, float weight) {
        if (weight > 0) _mix.push_back({&clip, time, weight});
    }
    /// Ends a layer. Its values override those of earlier layers.
    void EndLayer() { _mix.push_back({}); }
    /// Evaluates the blend, unless it is unchanged, and writes it to the objects.
    void Write();

private:
    struct Value {
        Ref<Transform> target;
        AnimationClip::Property property;
        Vector3 vector;
        Quaternion rotation;
        float weight = 0;  ///< in the present layer
        bool isSet = false;
        Vector3 mixedVector;
        Quaternion mixedRotation;
    };
    struct Part {
        const AnimationClip* clip = nullptr;  ///< none: the end of a layer
        float time = 0, weight = 0;
        bool operator==(const Part&) const = default;
    };
    const std::vector<int>& ValuesOf(const AnimationClip& clip);
    void Add(const Part& part);
    void CloseLayer();

    const SceneObject& _root;
    std::vector<Part> _mix, _lastMix;
    std::vector<Value> _values;
    /// For each clip the value that each track animates; -1 for an object that isn't there.
    std::unordered_map<std::int32_t, std::vector<int>> _bindings;
};

}  // namespace engine
