#pragma once

#include "engine/scene/Component.h"

namespace events {

/// The HUD's sign of the event that runs.
class SpecialEventIndicator final : public engine::Component {
public:
    /// There is nothing to see without an event.
    void SetVisible(bool visible);
};

/// The HUD's offer of an event that could begin. None is offered yet.
class SpecialEventProposal final : public engine::Component {
public:
    void SetVisible(bool /*visible*/) { Owner().SetActive(false); }
};

}  // namespace events
