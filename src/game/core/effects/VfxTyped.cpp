/*
 * Creates timed effects through the scene's factory and passes their playback on to the Vfx beside
 * them. Create places an effect, plays it and schedules its end.
 */
#include "game/core/effects/VfxTyped.h"

#include "engine/core/Errors.h"
#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "framework/config/Singleton.h"
#include "game/core/effects/Vfx.h"

namespace game {

VfxFactory* VfxFactory::Instance() { return framework::Singleton<VfxFactory>::Instance(); }

VfxTyped& VfxTyped::Create(int typeIndex, const engine::Vector3& position, const engine::Vector3& scale) {
    VfxFactory* factory = VfxFactory::Instance();
    if (!factory) throw engine::InvalidOperation("There is no VfxFactory in the loaded scenes");
    // A product of another class makes this cast throw std::bad_cast.
    auto& effect = dynamic_cast<VfxTyped&>(factory->Create(typeIndex));
    // Placed and scaled before Play, so the particles start out where the caller wants them.
    effect.GetTransform().SetPosition(position);
    effect.GetTransform().SetLocalScale(scale);
    effect.Play();
    // A lifetime of 0 is still scheduled; only a negative one is not.
    if (effect._lifetime >= 0) effect.DestroyWithDelay(effect._lifetime);
    return effect;
}

void VfxTyped::Play() { Get<Vfx>()->Play(); }
void VfxTyped::Stop() { Get<Vfx>()->Stop(); }
void VfxTyped::SetVelocity(const engine::RigidBody* body) { Get<Vfx>()->ApplyVelocityFrom(body, _lifetime); }

REGISTER_TYPE(VfxFactory)
REGISTER_TYPE(VfxTyped)

}  // namespace game
