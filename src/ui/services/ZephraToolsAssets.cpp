/*
 * Registers the asset type with the engine and gives access to its settings object.
 */
#include "ui/services/ZephraToolsAssets.h"

#include "engine/assets/Resources.h"
#include "engine/data/Types.h"

namespace ui {

REGISTER_TYPE(ZephraToolsAssets)

ZephraToolsAssets& ZephraToolsAssets::Instance() { return engine::Settings<ZephraToolsAssets>(); }

}  // namespace ui
