#pragma once

#include "engine/animation/ClipPlayer.h"
#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "meta/city/characters/INavMeshCharacter.h"
#include "meta/city/characters/ModelAnimations.h"

#include <functional>
#include <vector>

namespace city {

/// Idle states chain random clips without end. The others play one clip, and can call back shortly before it ends.
enum class CustomerState {
    None = -1,
    Idle,
    Walk,
    Order,
    Reaction,
    DatingIdleSpa,
    DatingIdleStand,
    DatingIdleSit,
    Home_CustomAnimations,
    Carry_Walk,
    Carry_Place,
    Carry_Idle,
    Hugging
};

enum class CustomerOutfit { Normal, Bikini, Leika, Naked };
ENUM_NAMES(CustomerOutfit, Normal, Bikini, Leika, Naked)

/// Base of every person in the game: the player, partners, customers and passers-by.
///
/// The controller sits on the character's root and owns its animation *state* and *outfit*. The *model* below it has
/// the `ClipPlayer` and the `ModelAnimations`. A `NavigationController` moves the root and calls `Walk` and `Stay`.
/// Templates come from `CharactersLibrary`.
class CustomerController : public engine::Component, public INavMeshCharacter {
public:
    using State = CustomerState;
    using Outfit = CustomerOutfit;
    using Callback = std::function<void()>;
    /// Seconds of the cross-fade between two clips.
    static constexpr float TransitionTime = 0.25f;

    /// While set, `Walk` and `Stay` use the carry clips.
    bool CarryBox = false;

    // Animation. A pending callback is dropped when the state changes or the character is disabled.

    State ActiveState() const { return _activeState; }
    /// Calls back after `duration` seconds of game time; for a one-shot state a duration up to 0 means the clip's
    /// length less the cross-fade. In the same state already, it replays nothing and calls back at once.
    void SetState(State state, float duration = -1, Callback callback = {});
    /// Always replays. Returns the seconds until the callback.
    float RunCustomHomeAnimation(Home_CustomAnimations type, Callback callback = {});
    void Walk() override { SetState(CarryBox ? State::Carry_Walk : State::Walk); }
    void Stay() override { SetState(CarryBox ? State::Carry_Idle : State::Idle); }
    /// Poses the model now instead of in the next frame.
    void ForcedUpdateAnimator() { _animator->Step(0); }          ///< unused
    engine::ClipPlayer& Animator() const { return *_animator; }  ///< unused
    city::ModelAnimations& ModelAnimations() const;

    // Looks.

    /// Shows only the outfit's parts among the model's children. Does nothing when the character lacks the outfit.
    void ApplyOutfit(Outfit outfit);
    void ApplyNormalOutfit() { ApplyOutfit(Outfit::Normal); }
    /// Sets the layer of the character and all of its descendants.
    void SetLayer(int layer) { Owner().SetLayerBelow(layer); }
    engine::Vector3 GetCenter() const;

    // Walking.

    engine::SceneObject& CharacterObject() const override { return Owner(); }
    float AgentSpeed() const override { return _agentSpeed; }
    void SetAgentSpeed(float speed) { _agentSpeed = speed; }  ///< unused
    float AgentRadius() const override { return _agentRadius; }
    float AgentHeight() const override { return _agentHeight; }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    struct OutfitSettings {
        Outfit outfit = Outfit::Normal;
        std::vector<engine::Ref<engine::SceneObject>> _visibleParts;

        FIELDS(OutfitSettings, outfit, _visibleParts)
    };

    city::ModelAnimations::Clip GetNextAnimationForState(State state);
    void PlayIdleLoop();
    /// Returns the seconds until the fade to a following clip should begin.
    float PlayOnce(const city::ModelAnimations::Clip& clip);
    void CallAfter(float seconds, Callback callback);

    engine::Ref<engine::ClipPlayer> _animator;
    float _agentSpeed = 2.2f;
    float _agentRadius = 0.8f;
    float _agentHeight = 6;
    std::vector<OutfitSettings> _outfitSettings;
    State _activeState = State::None;

    FIELDS(CustomerController, _animator, _agentSpeed, _agentRadius, _agentHeight, _outfitSettings)
};

}  // namespace city
