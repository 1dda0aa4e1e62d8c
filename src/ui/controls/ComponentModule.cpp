/*
 * Holds the parts of the ComponentModule template that don't need its type parameter: the error
 * for a missing main component and the field rule.
 */
#include "ui/controls/ComponentModule.h"

#include "engine/core/Log.h"
#include "engine/core/TypeNames.h"
#include "engine/data/Fields.h"

namespace ui {

void LogMissingMainComponent(const engine::Component& module, const std::type_info& wanted) {
    // typeid on the reference yields the dynamic type, so the message names the concrete module.
    engine::Log::Error(engine::FullTypeName(typeid(module)) + " requires a component of type '" +
                           engine::FullTypeName(wanted) + "' to bind to.",
                       &module);
}

void ApplyComponentModuleRules(engine::FieldTable& fields) { fields["_mainComponent"].Former("button"); }

}  // namespace ui
