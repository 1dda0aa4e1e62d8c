#pragma once

#include "engine/data/FieldMacros.h"
#include "game/level/items/stuff/AbstractStuffExtension.h"

#include <cstdint>
#include <string>

namespace game {

/// The hash that matches rails and hooks with what hangs on them. Case is ignored.
std::int32_t HangleHash(std::string_view name);

/// Whether the item hangs on rails and hooks of that name.
bool HangsOn(const std::string& name, const Stuff& stuff);

/// Lets an item hang on rails and hooks of the same name.
class HangableStuff final : public AbstractStuffExtension {
public:
    std::string WhereCanHangle;

    void Init(Stuff& baseStuff) override;
    std::int32_t WhereCanHangleHash() const { return HangleHash(WhereCanHangle); }

    FIELDS(HangableStuff, WhereCanHangle)
};

}  // namespace game
