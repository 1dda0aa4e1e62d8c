#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <functional>

namespace engine {
class CanvasGroup;
class Text;
}  // namespace engine

namespace game {

/// The spent amount, such as "-3", falling away from the energy counter.
class EnergyCounterDecreaseFx final : public engine::Component {
public:
    void Configure(int value);
    /// The callback comes when the effect has faded, unless it is destroyed first.
    void Spawn(std::function<void()> callback);

private:
    engine::Ref<engine::CanvasGroup> _content;
    engine::Ref<engine::Text> _valueText;

    FIELDS(EnergyCounterDecreaseFx, _content, _valueText)
};

}  // namespace game
