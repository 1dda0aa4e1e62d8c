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

/// Plays the effects of a level. There are a few of each type, below a child that is called like the type in lower
/// case; while all of them are busy, one more is not missed.
class FXManager final : public engine::Component {
public:
    /// The effect that plays, or none. One that waits for its delay still counts as free.
    Vfx* PlayEffect(FXType type);
    Vfx* PlayEffect(const engine::Vector3& position, FXType type, float delay = 0);
    Vfx* PlayEffect(const engine::Vector3& position, const engine::Quaternion& rotation, FXType type, float delay = 0);

    /// The first one of which nothing is to be seen, or none.
    Vfx* GetUnusedEffect(FXType type) const;
    void StopAllEffects();

protected:
    void Awake() override;

private:
    std::array<std::vector<engine::Ref<Vfx>>, 6> _fxs;  ///< by type

    FIELDS(FXManager)
};

}  // namespace game
