#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/assets/Asset.h"
#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <map>
#include <vector>

namespace city {

/// What a character can do at a piece of furniture in the home.
enum class Home_CustomAnimations {
    Dance_1,
    Dance_2,
    Dance_3,
    Dance_4,
    Dance_5,
    Exercice_1_Full,
    Table_Eat_Idle,
    Sitting_Sofa,
    Mirror,
    Toilet,
    Sleep_Sofa_Bed_2,
    Sleep_Sofa_Bed_3,
    Sitting_Sofa_TV,
    Watering_Flowers,
    Laying_Idle,
    Swimming_Jump,
    Shower_01,
    Bath_Idle_2,
    Laying_Idle_Full,
    Num  ///< the count, not an animation
};
ENUM_NAMES(Home_CustomAnimations, Dance_1, Dance_2, Dance_3, Dance_4, Dance_5, Exercice_1_Full, Table_Eat_Idle,
           Sitting_Sofa, Mirror, Toilet, Sleep_Sofa_Bed_2, Sleep_Sofa_Bed_3, Sitting_Sofa_TV, Watering_Flowers,
           Laying_Idle, Swimming_Jump, Shower_01, Bath_Idle_2, Laying_Idle_Full, Num)

/// The clips of one character model. It sits beside the model's `ClipPlayer`.
class ModelAnimations final : public engine::Component {
public:
    using Clip = engine::Asset<engine::AnimationClip>;
    /// The lists from which a clip is drawn at random.
    enum class List { Walk, Idle, Reaction, Order, DatingSpa, DatingStand, DatingSit };
    struct Choice {
        ModelAnimations::Clip Clip;
        int Index = -1;  ///< in its list
    };

    /// Tries five times to avoid `exceptIndex` and, with `exceptLast`, the clip that this model drew last from the
    /// list. An empty list gives no clip.
    Choice GetRandomAnimation(List list, bool exceptLast, int exceptIndex);

    const Clip& CarryWalk() const { return _carryWalk; }
    const Clip& CarryPlace() const { return _carryPlace; }
    const Clip& CarryIdle() const { return _carryIdle; }
    const Clip& Hugging() const { return _hugging; }
    /// Throws KeyNotFound when the model has no clip of that type.
    const Clip& GetHomeAnimation(Home_CustomAnimations type) const;

protected:
    void Awake() override;

private:
    struct HomeAnimation {
        Home_CustomAnimations type = Home_CustomAnimations::Dance_1;
        Clip clip;

        FIELDS(HomeAnimation, type, clip)
    };

    const std::vector<Clip>& ClipsOf(List list) const;

    std::vector<Clip> _walkAnimations, _idleAnimations, _reactionAnimations, _orderAnimations;
    std::vector<Clip> _datingSpaAnimations, _datingStandAnimations, _datingSitAnimations;
    Clip _carryWalk, _carryPlace, _carryIdle, _hugging;
    std::vector<HomeAnimation> _homeCustomAnimations;
    std::map<Home_CustomAnimations, Clip> _homeAnimationsIndex;
    std::map<List, Clip> _lastAnimations;

    FIELDS(ModelAnimations, _walkAnimations, _idleAnimations, _reactionAnimations, _orderAnimations,
           _datingSpaAnimations, _datingStandAnimations, _datingSitAnimations, _carryWalk, _carryPlace, _carryIdle,
           _hugging, _homeCustomAnimations)
};

}  // namespace city
