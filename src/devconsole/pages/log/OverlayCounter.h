#pragma once

#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/layout/RectTransform.h"

#include <utility>

namespace devconsole {

/// A number at the screen's edge that shows for a second and slides out, leaving a small indicator behind.
class OverlayCounter final : public engine::Component {
public:
    static constexpr float ShowDuration = 0.5f;  ///< seconds; the time constant of the slide

    void Init();
    /// Does nothing while the overlay is hidden.
    void Show(int count);
    void Clear();
    void StopShowRoutine() { engine::StopRoutine(std::exchange(_showRoutine, {})); }

private:
    engine::Routine Slide(int count);
    engine::Vector2 CollapsedPosition() const;

    engine::Ref<engine::Image> _indicator;
    engine::Ref<engine::RectTransform> _content;
    engine::Ref<engine::Text> _counter;
    engine::Vector2 _expandedPosition;
    engine::RoutineHandle _showRoutine;

    FIELDS(OverlayCounter, _indicator, _content, _counter)
};

}  // namespace devconsole
