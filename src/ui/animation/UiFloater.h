#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"

namespace ui {

/// Lets an element drift around its parent's origin, with different periods on the two axes.
class UiFloater : public engine::Component {
protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void MoveAcross();
    void MoveUpOrDown();

    float _radius = 7;
    float _time = 2;  ///< seconds for each way
    engine::Vector2 _point;
    engine::RoutineHandle _delayed;

    FIELDS(UiFloater, _radius, _time)
};

}  // namespace ui
