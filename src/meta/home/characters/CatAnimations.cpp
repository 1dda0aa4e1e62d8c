/*
 * Picks random clips for the cat and remembers the last pick of each list.
 */
#include "meta/home/characters/CatAnimations.h"

#include "engine/data/Types.h"
#include "framework/extensions/Chance.h"

namespace home {

CatAnimations::Clip CatAnimations::GetRandomAnimation(const std::vector<Clip>& clips, bool exceptLast) {
    if (clips.empty()) return nullptr;
    // The list's address is the key, so a copied list has a history of its own.
    Clip& last = _lastAnimations[&clips];
    last = framework::DrawAvoiding(exceptLast ? last : Clip(), 5, [&] { return framework::GetRandom(clips); });
    return last;
}

REGISTER_TYPE(CatAnimations)

}  // namespace home
