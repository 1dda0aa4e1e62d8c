/*
 * Keeps one shared number: the setter replaces it, the getter reads it.
 */
#include "ui/screens/OpenScreens.h"

#include "engine/core/StaticState.h"

namespace ui {

static engine::StaticState<int> openScreens;

int OpenScreens::Count() { return *openScreens; }
void OpenScreens::SetCount(int count) { *openScreens = count; }

}  // namespace ui
