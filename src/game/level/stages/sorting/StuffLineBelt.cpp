/*
 * Slides its object between the position it had in `Awake` and an offset from there, a little in
 * each frame. It heads away only while the line above it in the hierarchy is empty and no item is
 * being dragged.
 */
#include "game/level/stages/sorting/StuffLineBelt.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"
#include "game/level/items/input/UserInputController.h"
#include "game/level/items/shelves/StuffLine.h"
#include "game/level/stages/Level.h"

#include <algorithm>

namespace game {

void StuffLineBelt::Awake() { _home = GetTransform().LocalPosition(); }

bool StuffLineBelt::IsNeeded() const {
    const Level* level = Level::Current();
    const StuffLine* line = Owner().InParents<StuffLine>();
    if (!level || !line || !line->IsEmpty()) return true;
    return level->UserInput() && level->UserInput()->TouchType() == UserInputController::UserInputType::DragStuff;
}

void StuffLineBelt::Update() {
    const float step = engine::Time::Delta() / _slideTime;
    const float away = std::clamp(_away + (IsNeeded() ? -step : step), 0.0f, 1.0f);
    if (away == _away) return;
    _away = away;
    // The square makes the belt leave home slowly and speed up: at `_away` 0.5 it has covered a
    // quarter of the way, 4 of the default 16 units.
    GetTransform().SetLocalPosition(_home + _awayOffset * (away * away));
}

REGISTER_TYPE(StuffLineBelt)

}  // namespace game
