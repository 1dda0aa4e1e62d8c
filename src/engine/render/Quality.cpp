#include "engine/render/Quality.h"

#include "engine/core/StaticState.h"

namespace engine {

namespace {
StaticState<RenderQuality> quality;
}  // namespace

RenderQuality& Quality() { return *quality; }

}  // namespace engine
