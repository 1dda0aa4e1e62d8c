/*
 * Collects the particle effects found below this object into one list per type and plays them on
 * request. The overloads that take a position or rotation build on the same search for an idle
 * effect, and pass on null when there is none. Effects are never created here, so the scene
 * decides how many of a type can play at once.
 */
#include "game/core/effects/FXManager.h"

#include "engine/data/Types.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/Transform.h"
#include "engine/text/Text.h"
#include "engine/tween/Tween.h"
#include "game/core/effects/Vfx.h"

namespace game {

void FXManager::Awake() {
    for (std::size_t type = 0; type < _fxs.size(); ++type) {
        // Box_Unpack, for example, looks for a child "box_unpack"; without it the type's list
        // stays empty and requests for it return null.
        const std::string name = engine::ToLower(engine::NameOf(static_cast<FXType>(type)));
        const engine::Transform* group = GetTransform().FindChild(name);
        if (!group) continue;
        for (Vfx* effect : group->Owner().InChildren<Vfx>(true)) _fxs[type].emplace_back(effect);
    }
    StopAllEffects();
}

Vfx* FXManager::PlayEffect(FXType type) {
    Vfx* effect = GetUnusedEffect(type);
    if (effect) effect->Play();
    return effect;
}

Vfx* FXManager::PlayEffect(const engine::Vector3& position, FXType type, float delay) {
    Vfx* effect = GetUnusedEffect(type);
    if (!effect) return nullptr;
    // The move happens at once; only the start of playing waits for the delay.
    effect->GetTransform().SetPosition(position);
    engine::DelayedCall(delay, effect, &Vfx::Play);
    return effect;
}

Vfx* FXManager::PlayEffect(const engine::Vector3& position, const engine::Quaternion& rotation, FXType type,
                           float delay) {
    Vfx* effect = PlayEffect(position, type, delay);
    if (effect) effect->GetTransform().SetRotation(rotation);
    return effect;
}

Vfx* FXManager::GetUnusedEffect(FXType type) const {
    // The enum value is the index, so the array's size must grow with the enum.
    for (const engine::Ref<Vfx>& effect : _fxs[static_cast<std::size_t>(type)])
        if (effect && effect->MainSystem() && !effect->MainSystem()->IsAlive()) return effect.Get();
    return nullptr;
}

void FXManager::StopAllEffects() {
    for (const auto& effects : _fxs)
        for (const engine::Ref<Vfx>& effect : effects)
            if (effect) effect->Stop();
}

REGISTER_TYPE(FXManager)

}  // namespace game
