#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

#include <limits>
#include <string>

namespace game {

/// The placements under which one bonus is paid.
struct ComplexButtonConfig {
    std::string adsPlacement;      ///< of the rewarded video
    std::string ticketsPlacement;  ///< reported with the spent ticket
};

/// One way of paying on a `ComplexButton`, with its own look and its own button.
class ButtonContainerBase : public engine::Component {
public:
    /// The priority of a way of paying that the player can't use now.
    static constexpr int Unavailable = std::numeric_limits<int>::min();

    engine::Event<ButtonContainerBase&> UseStarting;
    engine::Event<ButtonContainerBase&, bool> UseCompleted;  ///< true: the bonus is paid for
    engine::Event<ButtonContainerBase&, int> PriorityChanged;

    /// The container with the highest priority is the one shown.
    int Priority() const { return _priority; }

    virtual void Initialize(const ComplexButtonConfig& config) { _config = config; }
    /// Recomputes `Priority`, and raises `PriorityChanged` if `callback` is set.
    virtual void UpdatePriority(bool callback) = 0;
    virtual void SetActive(bool active) { Owner().SetActive(active); }

protected:
    const ComplexButtonConfig& Config() const { return _config; }
    void SetPriority(int priority, bool callback) {
        _priority = priority;
        if (callback) PriorityChanged(*this, priority);
    }

private:
    ComplexButtonConfig _config;
    int _priority = Unavailable;
};

}  // namespace game
