#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <typeinfo>

namespace ui {

void LogMissingMainComponent(const engine::Component& module, const std::type_info& wanted);
void ApplyComponentModuleRules(engine::FieldTable& fields);

/// Base of add-ons for a component on the same object, such as a price for a button or localization for a text.
template <class T>
class ComponentModule : public engine::Component {
public:
    /// None if the object has no such component.
    T* MainComponent() const { return _mainComponent.Get(); }
    void TryAssignMainComponent() {
        if (_mainComponent) return;
        _mainComponent = Get<T>();
        if (!_mainComponent) LogMissingMainComponent(*this, typeid(T));
    }

    static void FieldRules(engine::FieldTable& fields) { ApplyComponentModuleRules(fields); }

protected:
    void OnEnable() override { TryAssignMainComponent(); }

private:
    engine::Ref<T> _mainComponent;

    FIELDS(ComponentModule, _mainComponent)
};

}  // namespace ui
