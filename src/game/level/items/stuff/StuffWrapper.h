#pragma once

#include "engine/core/Guid.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <optional>
#include <string>

namespace game {

class Stuff;

/// A placeholder for an item of the catalogue; it is replaced when its box is set up.
class StuffWrapper final : public engine::Component {
public:
    std::optional<engine::Guid> Guid() const;
    /// Replaces this placeholder with the item. Null when the catalogue has no such item.
    Stuff* CreateOriginalObject();

private:
    std::string _guid;
    std::string _name;  ///< the item's name

    FIELDS(StuffWrapper, _guid, _name)
};

}  // namespace game
