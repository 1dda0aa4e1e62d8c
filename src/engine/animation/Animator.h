#pragma once

#include "engine/animation/StateTable.h"
#include "engine/core/Hash.h"
#include "engine/scene/Component.h"

#include <memory>
#include <unordered_map>
#include <vector>

namespace engine {

class Pose;

/// A parameter's name, or its number, which is the same in every run.
struct ParameterId {
    std::int32_t Hash;

    constexpr ParameterId(std::int32_t hash) : Hash(hash) {}
    constexpr ParameterId(std::string_view name) : Hash(StableHash(name)) {}
    ParameterId(const std::string& name) : Hash(StableHash(name)) {}
    constexpr ParameterId(const char* name) : Hash(StableHash(name)) {}
};

enum class HumanBone { LeftFoot, RightFoot, Head };

/// Plays the states of a table on its object and those below it. All layers play together; a later one covers an
/// earlier one in what its clips animate.
class Animator final : public Component {
public:
    static constexpr bool OnePerObject = true;

    Animator();
    ~Animator() override;

    const Asset<StateTable>& Table() const { return _table; }
    /// Switches to another table and resets the parameters to its defaults.
    void SetTable(const Ref<StateTable>& table);

    /// Plays the state without a fade, from a normalized time. Layer -1 means the first layer that has the state. A
    /// disabled animator waits at that time.
    void Play(std::string_view state, int layer = -1, float time = 0);

    /// 1 at the end of the clip, and growing beyond it whether or not the clip loops; 2 before anything was played.
    /// During a transition it refers to the state being left.
    float NormalizedTime(int layer = 0) const;
    Ref<AnimationClip> Clip(int layer = 0) const;
    bool InTransition(int layer = 0) const;

    bool GetBool(ParameterId id) const { return ValueOf(id) != 0; }
    int GetInt(ParameterId id) const { return static_cast<int>(ValueOf(id)); }
    float GetFloat(ParameterId id) const { return ValueOf(id); }
    void SetBool(ParameterId id, bool value) { _parameters[id.Hash] = value; }
    void SetInt(ParameterId id, int value) { _parameters[id.Hash] = static_cast<float>(value); }
    void SetFloat(ParameterId id, float value) { _parameters[id.Hash] = value; }
    /// Stays set until a transition uses it up.
    void SetTrigger(ParameterId id) { SetBool(id, true); }
    void ResetTrigger(ParameterId id) { SetBool(id, false); }

    /// The transform of that bone, or none.
    Transform* Bone(HumanBone bone) const;

    /// Advances and applies the pose at once, even while disabled.
    void Step(float seconds);
    /// Advances all working animators; called by the frame loop.
    static void StepAll(float seconds);

protected:
    void OnPresenceChanged() override;

private:
    class Layer;
    float ValueOf(ParameterId id) const;
    void Prepare() const;

    Asset<StateTable> _table;
    mutable std::vector<std::unique_ptr<Layer>> _layers;
    mutable std::unordered_map<std::int32_t, float> _parameters;
    std::unique_ptr<Pose> _pose;

    FIELDS(Animator, _table)
};

}  // namespace engine
