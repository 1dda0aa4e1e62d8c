#pragma once

#include "engine/core/Object.h"
#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <array>
#include <vector>

namespace engine {
struct Quaternion;
struct Vector3;
}  // namespace engine

namespace game {

class Vfx;

enum class FXType { Poof, Box_Unpack, Premiumbox_Unpack, Furniture_Box_Unpack, Stars_Surface, Big_Poof };
ENUM_NAMES(FXType, Poof, Box_Unpack, Premiumbox_Unpack, Furniture_Box_Unpack, Stars_Surface, Big_Poof)

/// Plays a level's particle effects. Each type has a small pool, below a child named like the type in lower case; a
/// request is dropped while all of them are busy.
class FXManager final : public engine::Component {
public:
    /// Returns the effect that plays, or null. An effect that is waiting for its delay still counts as free.
    Vfx* PlayEffect(FXType type);
    Vfx* PlayEffect(const engine::Vector3& position, FXType type, float delay = 0);
    Vfx* PlayEffect(const engine::Vector3& position, const engine::Quaternion& rotation, FXType type, float delay = 0);

    /// The first idle effect of that type, or none.
    Vfx* GetUnusedEffect(FXType type) const;
    void StopAllEffects();

protected:
    void Awake() override;

private:
    std::array<std::vector<engine::Ref<Vfx>>, 6> _fxs;  ///< by type

    FIELDS(FXManager)
};

}  // namespace game
