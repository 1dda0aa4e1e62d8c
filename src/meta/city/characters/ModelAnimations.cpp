/*
 * Holds the clips of a model and hands them out by name, by home animation type, or by a random
 * draw from a list. Awake turns the home animations into an index, so GetHomeAnimation works after
 * it. The random draw remembers the last clip per list, to make repeats rare.
 */
#include "meta/city/characters/ModelAnimations.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "framework/extensions/Chance.h"

namespace city {

constexpr int maxDraws = 5;

void ModelAnimations::Awake() {
    // When a type is entered twice, the later clip replaces the earlier one.
    for (const HomeAnimation& animation : _homeCustomAnimations) _homeAnimationsIndex[animation.type] = animation.clip;
    for (int i = 0; i < static_cast<int>(Home_CustomAnimations::Num); ++i)
        if (const auto type = static_cast<Home_CustomAnimations>(i); !_homeAnimationsIndex.contains(type))
            engine::Log::Error("Home Animation '" + engine::NameOf(type) + "' not found in " + Name());
}

ModelAnimations::Choice ModelAnimations::GetRandomAnimation(List list, bool exceptLast, int exceptIndex) {
    const std::vector<Clip>& clips = ClipsOf(list);
    Choice choice;
    if (clips.empty()) return choice;
    Clip& last = _lastAnimations[list];
    // The limit keeps the loop from running forever when nothing qualifies. With two clips, if
    // index 0 is excluded and this model last drew clip 1, all five draws are refused and the
    // fifth one stands.
    for (int draw = 0; draw < maxDraws; ++draw) {
        choice.Clip = framework::GetRandom(clips, choice.Index);
        if (choice.Index != exceptIndex && !(exceptLast && choice.Clip == last)) break;
    }
    // last is a reference into the map, so this stores the clip for the next draw from the same
    // list.
    last = choice.Clip;
    return choice;
}

const ModelAnimations::Clip& ModelAnimations::GetHomeAnimation(Home_CustomAnimations type) const {
    const auto found = _homeAnimationsIndex.find(type);
    if (found == _homeAnimationsIndex.end()) throw engine::KeyNotFound(engine::NameOf(type));
    return found->second;
}

const std::vector<ModelAnimations::Clip>& ModelAnimations::ClipsOf(List list) const {
    switch (list) {
        case List::Walk: return _walkAnimations;
        case List::Reaction: return _reactionAnimations;
        case List::Order: return _orderAnimations;
        case List::DatingSpa: return _datingSpaAnimations;
        case List::DatingStand: return _datingStandAnimations;
        case List::DatingSit: return _datingSitAnimations;
        case List::Idle: break;
    }
    return _idleAnimations;
}

REGISTER_TYPE(ModelAnimations)

}  // namespace city
