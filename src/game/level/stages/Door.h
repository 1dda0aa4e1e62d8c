#pragma once

#include "engine/scene/Component.h"

namespace game {

/// What the places behind it can only be reached through.
class Door : public engine::Component {
public:
    virtual bool IsOpen() const = 0;
};

}  // namespace game
