#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/core/Quaternion.h"
#include "engine/scene/SceneObject.h"

#include <unordered_map>
#include <vector>

namespace engine {

class Transform;

/// What the clips of one player make of the objects below it. Each frame the clips that play are mixed, layer over
/// layer, and then exactly the values that they animate are written.
class Pose {
public:
    explicit Pose(const SceneObject& root) : _root(root) {}

    /// Takes part in the layer's mix with that weight, at that moment of the clip.
    void Mix(const AnimationClip& clip, float time, float weight);
    /// What was mixed since the last call now covers what earlier layers say of the same values.
    void EndLayer();
    void Write();

private:
    struct Value {
        Ref<Transform> target;
        AnimationClip::Property property;
        Vector3 vector;
        Quaternion rotation;
        float weight = 0;    ///< in the present layer
        bool isSet = false;  ///< in this frame
        Vector3 mixedVector;
        Quaternion mixedRotation;
    };
    const std::vector<int>& ValuesOf(const AnimationClip& clip);

    const SceneObject& _root;
    std::vector<Value> _values;
    /// For each clip the value that each track animates; -1 for an object that isn't there.
    std::unordered_map<std::int32_t, std::vector<int>> _bindings;
};

}  // namespace engine
