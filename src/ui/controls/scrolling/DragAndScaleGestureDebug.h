/*
 * Declares a component that polls a gesture in LateUpdate and moves images to its points.
 */
#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

#include <vector>

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace ui {

class DragAndScaleGesture;

/// Shows testers the gesture's fingers, focus point and scale.
class DragAndScaleGestureDebug : public engine::Component {  ///< unused
protected:
    void LateUpdate() override;

private:
    void PlaceMark(engine::Image& mark, engine::Vector2 screenPoint) const;

    // Cloned for each finger mark; the template itself is not placed.
    engine::Ref<engine::Image> _touchImageTemplate;
    engine::Ref<engine::Image> _focusPointImage;
    engine::Ref<engine::Text> _info;
    engine::Ref<DragAndScaleGesture> _gesture;

    // Clones by finger index. The list never shrinks, so an entry can be inactive.
    std::vector<engine::Ref<engine::Image>> _touchImages;

    FIELDS(DragAndScaleGestureDebug, _touchImageTemplate, _focusPointImage, _info, _gesture)
};

}  // namespace ui
