#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

namespace game {

class ButtonContainerBase;

/// The pay button for a bonus such as a hint or a gift. Each way of paying is a container among its children, and only
/// the one with the highest priority is shown: free for subscribers, else one ticket, else a rewarded video. The owner
/// grants the bonus when `UseCompleted` reports success, and never needs to know how it was paid.
///
/// Templates: `ui/ComplexButton` and `ui/RoundComplexButton`.
class ComplexButton final : public engine::Component {
public:
    engine::Event<ComplexButton&> UseStarting;
    engine::Event<ComplexButton&, ButtonContainerBase&, bool> UseCompleted;

    /// Hands the placements to every container; the shown one stays the same.
    void Initialize(std::string adsPlacement, std::string ticketsPlacement);

protected:
    void Awake() override { PreInitializeButtons(); }
    void OnEnable() override { UpdateButtons(); }
    void OnDisable() override;

private:
    void PreInitializeButtons();
    void UpdateButtons();

    std::vector<engine::Ref<ButtonContainerBase>> _buttons;

    FIELDS(ComplexButton)
};

}  // namespace game
