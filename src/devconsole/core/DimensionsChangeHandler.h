#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace devconsole {

/// Reports size changes of its rectangle.
class DimensionsChangeHandler final : public engine::Component {
public:
    engine::Event<> Changed;

protected:
    void OnRectChanged() override;
};

}  // namespace devconsole
