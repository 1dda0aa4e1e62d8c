#include "engine/scene/Component.h"

#include "engine/scene/Lifecycle.h"

namespace engine {

Component::~Component() = default;

const std::string& Component::Name() const { return _owner->Name(); }
void Component::SetName(std::string name) { _owner->SetName(std::move(name)); }

void Component::SetEnabled(bool enabled) {
    if (_isEnabled == enabled) return;
    _isEnabled = enabled;
    Lifecycle::EnabledChanged(*this);
}

}  // namespace engine
