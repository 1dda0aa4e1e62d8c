/*
 * Plays the state machines of a StateTable, one per layer. In each step every layer advances its
 * clips, follows at most one new transition and runs the behaviours of its active states; then the
 * layers are mixed into one pose, and the functions that the clips asked for are called. Prepare
 * builds the layers from the table on first use, and SetTable drops them, so the public methods
 * begin with Prepare. A layer has a current state and, during a fade, a next one.
 */
#include "engine/animation/Animator.h"

#include "engine/animation/AnimationCall.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Playback.h"
#include "engine/animation/Pose.h"
#include "engine/assets/Resources.h"
#include "engine/core/Callback.h"
#include "engine/data/Records.h"
#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "engine/scene/WorkingList.h"

#include <algorithm>

namespace engine {

// If two states share a name, the first is found.
int AnimatorLayer::Find(std::string_view state) const {
    const auto found = std::ranges::find(States, state, &AnimatorState::NameOrClip);
    return found == States.end() ? -1 : static_cast<int>(found - States.begin());
}

// One layer.

class Animator::Layer {
public:
    Layer(Animator& animator, const AnimatorLayer& table) : _animator(animator), _table(table) {
        // Without a valid start state this is -1, and the layer rests until Play or a transition
        // from any state. The start state's behaviours are entered in the first Advance, not here.
        _now.state = table.Find(table.Start);
        for (const AnimatorState& state : table.States) _behaviours.push_back(Make(state));
        for (const AnimatorTransition& transition : table.Transitions) {
            // An empty From gives -1, which an edge reads as "any state". A transition that names
            // a missing state is left out with a warning.
            const int to = table.Find(transition.To), from = table.Find(transition.From);
            if (to < 0 || (from < 0 && !transition.From.empty()))
                Log::Warning(
                    "A transition from \"" + transition.From + "\" to \"" + transition.To + "\" lacks a state.",
                    &animator);
            else
                _edges.push_back({from, to, &transition});
        }
    }
    // The layer had the behaviours made, so it destroys them; a copy of the layer would do so a
    // second time.
    ~Layer() {
        for (const auto& behaviours : _behaviours)
            for (const Ref<StateBehaviour>& behaviour : behaviours) Destroy(behaviour.Get());
    }
    Layer(const Layer&) = delete;
    Layer& operator=(const Layer&) = delete;

    // `part` is a share of the clip, so 0.5 starts a clip of 2 seconds at 1 second; in a state
    // without a clip it counts as seconds. A fade under way is dropped. The behaviours aren't
    // called here: _wasPlayed makes the next Advance do it.
    void Play(int state, float part) {
        _now.state = state;
        _now.playback.Start(ClipOf(_now) ? part * ClipOf(_now)->Length() : part);
        _next.state = -1;
        _isTouched = _wasPlayed = true;
    }

    // Until Play or a transition has touched the layer, it reports 2, which is past the end, even
    // if its start state is running.
    float NormalizedTime() const { return _isTouched ? PartOf(_now) : 2; }
    bool InTransition() const { return _next.state >= 0; }
    Ref<AnimationClip> Clip() const { return _now.state < 0 ? nullptr : StateOf(_now).Clip; }

    void Advance(float seconds, std::vector<std::string>& calls) {
        // Play may have cut a fade short, so up to then two states can be active; all are left
        // before the new one is entered. A state that is played again is left and entered anew.
        if (_wasPlayed) {
            for (int left : std::exchange(_entered, {})) Leave(left, _now.state);
            Enter(_now.state);
        }
        if (_now.state < 0 && _edges.empty()) return;
        if (_entered.empty() && _now.state >= 0) Enter(_now.state);
        // During a fade both clips run, each at its state's speed. Without a clip the playback
        // just counts seconds, which PartOf uses.
        for (Playing* playing : {&_now, &_next})
            if (const AnimationClip* clip = ClipOf(*playing))
                playing->playback.Advance(
                    *clip, seconds * _table.States[static_cast<std::size_t>(playing->state)].Speed, calls);
            else
                playing->playback.Start(playing->playback.Time() + seconds);
        // Arriving first lets the new state set out again in the same step. While a fade lasts, no
        // other transition is examined, so only Play can interrupt it.
        if (InTransition() && (_faded += seconds) >= _fade) Arrive();
        if (!InTransition()) SetOut();
        // During a fade the old and the new state are both in the list, and both are updated.
        for (int state : std::vector(_entered))
            ForBehaviours(state, [&](StateBehaviour& each) { each.OnUpdate(_animator, LengthOf(state)); });
    }

    void Mix(Pose& pose) const {
        // With a fade of 0.2 seconds, 0.05 of them gone, the new clip has a share of 0.25 and the
        // old one 0.75. The division needs no check for zero, since SetOut completes a transition
        // without a fade at once.
        const float share = InTransition() ? _faded / _fade : 0;
        if (const AnimationClip* clip = ClipOf(_now)) pose.Mix(*clip, _now.playback.ClipTime(*clip), 1 - share);
        if (const AnimationClip* clip = ClipOf(_next)) pose.Mix(*clip, _next.playback.ClipTime(*clip), share);
        pose.EndLayer();
    }

private:
    struct Playing {
        int state = -1;
        Playback playback;
    };
    struct Edge {
        int from;  ///< -1: any state
        int to;
        const AnimatorTransition* rules;
    };

    const AnimatorState& StateOf(const Playing& playing) const {
        return _table.States[static_cast<std::size_t>(playing.state)];
    }
    const AnimationClip* ClipOf(const Playing& playing) const {
        return playing.state < 0 ? nullptr : StateOf(playing).Clip.Get();
    }
    // A state without a clip starts at 1, so it counts as ended from the beginning and an AtEnd
    // transition can leave it right away.
    float PartOf(const Playing& playing) const {
        const AnimationClip* clip = ClipOf(playing);
        return clip ? playing.playback.Part(*clip) : 1 + playing.playback.Time();
    }
    float LengthOf(int state) const {
        const AnimationClip* clip = ClipOf({.state = state, .playback = {}});
        return clip ? clip->Length() : 0;
    }

    // Transitions.

    bool IsMet(const AnimatorCondition& condition) const {
        // Parameters of every kind are compared as floats. One that isn't known has the value 0
        // and so meets False.
        const float value = _animator.ValueOf(condition.Parameter);
        using enum Comparison;
        switch (condition.Is) {
            case True: return value != 0;
            case False: return value == 0;
            case Greater: return value > condition.Value;
            case Less: return value < condition.Value;
            case Equal: return value == condition.Value;
            case NotEqual: return value != condition.Value;
        }
        return false;
    }
    // Only triggers are reset; other parameters keep their values after a transition has used
    // them.
    void UseUp(const AnimatorTransition& rules) {
        for (const AnimatorCondition& condition : rules.If)
            for (const AnimatorParameter& parameter : _animator._table->Parameters)
                if (parameter.Kind == ParameterKind::Trigger && parameter.Name == condition.Parameter)
                    _animator.ResetTrigger(parameter.Name);
    }
    // Takes the first edge that fits, in the order of the table, so earlier transitions have
    // priority.
    void SetOut() {
        for (const Edge& edge : _edges) {
            if (edge.from >= 0 && edge.from != _now.state) continue;
            if (edge.rules->AtEnd && PartOf(_now) < 1) continue;
            if (!std::ranges::all_of(edge.rules->If, [this](const auto& condition) { return IsMet(condition); }))
                continue;
            UseUp(*edge.rules);
            // The trigger is consumed even so; otherwise it would interrupt the next state.
            if (edge.from < 0 && edge.to == _now.state) continue;
            _isTouched = true;
            _next = {.state = edge.to, .playback = {}};
            _fade = edge.rules->Fade;
            _faded = 0;
            Enter(edge.to);
            // A behaviour may call Play while it is entered, which cancels the transition; hence
            // the second look at InTransition().
            if (InTransition() && _fade <= 0) Arrive();
            return;
        }
    }
    void Arrive() {
        const int left = _now.state;
        // Also sets the next state back to -1, so the transition is over by the time OnExit runs.
        _now = std::exchange(_next, {});
        // A state that leads back to itself stays in the list: it has been entered again.
        if (const auto place = std::ranges::find(_entered, left); place != _entered.end()) _entered.erase(place);
        if (left >= 0) Leave(left, _now.state);
    }

    // Behaviours.

    static std::vector<Ref<StateBehaviour>> Make(const AnimatorState& state) {
        std::vector<Ref<StateBehaviour>> made;
        const auto* wanted = state.Behaviours.As<DataValue::Object>();
        if (!wanted) return made;
        for (const auto& [name, fields] : *wanted) {
            const TypeInfo* type = Types::Find(name);
            // The name must belong to a registered type that can be created and is a
            // StateBehaviour; anything else is skipped with a warning.
            auto* behaviour = type && type->New ? dynamic_cast<StateBehaviour*>(type->New()) : nullptr;
            if (!behaviour) {
                Log::Warning("There is no state behaviour \"" + name + "\".");
                continue;
            }
            // Kept before its fields are read, so that the destructor also finds a behaviour whose
            // fields couldn't be read.
            made.push_back(behaviour);
            Guarded("reading a " + name,
                    [&] { ReadRecord(RecordAddress(*behaviour), fields, ReadMode::Content, name); });
        }
        return made;
    }
    template <class Call>
    void ForBehaviours(int state, Call&& call) {
        for (const Ref<StateBehaviour>& behaviour : _behaviours[static_cast<std::size_t>(state)])
            if (behaviour) Guarded("a state behaviour", [&] { call(*behaviour); });
    }
    // True when the state has a group and the other state isn't in it, or when there is no other
    // state (-1). Moving between two states of one group therefore calls neither OnGroupEnter nor
    // OnGroupExit in a transition.
    bool IsOtherGroup(int state, int from) const {
        const std::string& group = _table.States[static_cast<std::size_t>(state)].Group;
        return !group.empty() && (from < 0 || _table.States[static_cast<std::size_t>(from)].Group != group);
    }
    void Enter(int state) {
        // Cleared before the behaviours run, so that a Play from one of them is noticed in the
        // next step.
        _wasPlayed = false;
        if (state < 0) return;
        // Read before the new state joins the list: in a transition this is the state being left.
        const int from = _entered.empty() ? -1 : _entered.back();
        _entered.push_back(state);
        ForBehaviours(state, [&](StateBehaviour& each) {
            if (IsOtherGroup(state, from)) each.OnGroupEnter(_animator);
            each.OnEnter(_animator, LengthOf(state));
        });
    }
    void Leave(int state, int to) {
        ForBehaviours(state, [&](StateBehaviour& each) {
            each.OnExit(_animator, LengthOf(state));
            if (IsOtherGroup(state, to)) each.OnGroupExit(_animator);
        });
    }

    Animator& _animator;
    // A reference into the animator's table, as are the rules in _edges, so a layer must not
    // outlive that table.
    const AnimatorLayer& _table;
    std::vector<Edge> _edges;
    // Has the same indices as _table.States.
    std::vector<std::vector<Ref<StateBehaviour>>> _behaviours;  ///< of each state
    Playing _now, _next;
    float _fade = 0, _faded = 0;
    bool _isTouched = false;
    bool _wasPlayed = false;    ///< by the game, since the last step
    std::vector<int> _entered;  ///< states whose behaviours are running
};

// The component.

Animator::Animator() = default;
// Defined here because the unique_ptrs need the complete Layer to delete it, and the class is
// defined only in this source file.
Animator::~Animator() = default;

// Const and lazy, so that even the getters can build the layers. try_emplace leaves a value that
// is already there, so a default doesn't overwrite a parameter that was set earlier.
void Animator::Prepare() const {
    if (!_table) return _layers.clear();
    if (!_layers.empty()) return;
    for (const AnimatorParameter& parameter : _table->Parameters)
        _parameters.try_emplace(StableHash(parameter.Name), parameter.Value);
    for (const AnimatorLayer& layer : _table->Layers)
        _layers.push_back(std::make_unique<Layer>(const_cast<Animator&>(*this), layer));
}

void Animator::SetTable(const Ref<StateTable>& table) {
    // The layers refer to the old table and go before it does. Parameters start again from the new
    // table's defaults.
    _layers.clear();
    _parameters.clear();
    _table = table;
}

// A negative layer searches all of them from the first and plays the state in the one that has it;
// otherwise only the given layer is tried.
void Animator::Play(std::string_view state, int layer, float time) {
    Prepare();
    for (int i = std::max(layer, 0); i < static_cast<int>(_layers.size()); ++i) {
        const int found = _table->Layers[static_cast<std::size_t>(i)].Find(state);
        if (found >= 0) return _layers[static_cast<std::size_t>(i)]->Play(found, time);
        if (layer >= 0) break;
    }
    Log::Warning("An animator has no state \"" + std::string(state) + "\".", this);
}

// A layer that doesn't exist reports 2, like one that hasn't been touched.
float Animator::NormalizedTime(int layer) const {
    Prepare();
    return layer < static_cast<int>(_layers.size()) ? _layers[static_cast<std::size_t>(layer)]->NormalizedTime() : 2;
}
Ref<AnimationClip> Animator::Clip(int layer) const {
    Prepare();
    return layer < static_cast<int>(_layers.size()) ? _layers[static_cast<std::size_t>(layer)]->Clip() : nullptr;
}
bool Animator::InTransition(int layer) const {
    Prepare();
    return layer < static_cast<int>(_layers.size()) && _layers[static_cast<std::size_t>(layer)]->InTransition();
}

float Animator::ValueOf(ParameterId id) const {
    Prepare();
    const auto found = _parameters.find(id.Hash);
    return found == _parameters.end() ? 0 : found->second;
}

Transform* Animator::Bone(HumanBone bone) const {
    // Indexed by HumanBone, so the names must keep the order of its values.
    static constexpr std::string_view names[] = {"LeftFoot", "RightFoot", "Head"};
    const auto parts = Owner().AllBelow<Transform>(true);
    const auto found = std::ranges::find(parts, names[static_cast<std::size_t>(bone)],
                                         [](const Transform* part) -> std::string_view { return part->Name(); });
    return found == parts.end() ? nullptr : *found;
}

void Animator::Step(float seconds) {
    Prepare();
    if (_layers.empty()) return;
    // Behaviours and called functions may destroy this animator in the middle of the step, while
    // the lines below still use its members.
    const ObjectHold memory(this);
    // Collected while the layers advance and called after the pose is written, so the functions
    // find the object in this step's pose.
    std::vector<std::string> calls;
    for (const auto& layer : _layers) layer->Advance(seconds, calls);
    // A playing ClipPlayer on the same object takes precedence: the states and their behaviours go
    // on, but the animator writes no pose.
    const auto* other = Get<ClipPlayer>();
    if (!other || !other->IsPlaying()) {
        if (!_pose) _pose = std::make_unique<Pose>(Owner());
        for (const auto& layer : _layers) layer->Mix(*_pose);
        _pose->Write();
    }
    for (const std::string& call : calls)
        if (!IsDestroyed()) AnimationCalls::Run(Owner(), call);
}

void Animator::StepAll(float seconds) {
    // With a time scale of 0 nothing is stepped, so transitions and triggers wait as well.
    if (seconds <= 0) return;
    const auto& working = WorkingList<Animator>::All();
    // A step can destroy animators or switch them off, which would change the list during the
    // loop. Each one is therefore checked again just before its turn.
    const std::vector<Ref<Animator>> animators(working.begin(), working.end());
    for (const Ref<Animator>& animator : animators)
        if (animator && animator->IsWorking()) animator->Step(seconds);
}

void Animator::OnPresenceChanged() { WorkingList<Animator>::Note(*this); }

REGISTER_TYPE(StateTable)
REGISTER_TYPE(Animator)

static const bool tablesAreKnown = Resources::AddRecords(typeid(StateTable), "animators");

}  // namespace engine
