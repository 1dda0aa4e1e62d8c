/*
 * Enters the mask in its rectangle's node while it is enabled, reporting its coming and going as a
 * change of order and a new rectangle as one of geometry.
 */
#include "engine/ui/Mask.h"

#include "engine/data/Types.h"
#include "engine/ui/CanvasContent.h"
#include "engine/ui/UiNode.h"
#include "engine/ui/layout/RectTransform.h"

namespace engine {

void Mask::OnEnable() {
    RectOf(*this).Node().Mask = this;
    CanvasContent::MarkOrder(RectOf(*this));
}

void Mask::OnDisable() {
    CanvasContent::MarkOrder(RectOf(*this));
    RectOf(*this).Node().Mask = nullptr;
}

void Mask::OnRectChanged() { CanvasContent::MarkGeometry(RectOf(*this)); }

REGISTER_TYPE(Mask)

}  // namespace engine
