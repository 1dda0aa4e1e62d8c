/*
 * Tells whether a point of the screen is covered by a part of the HUD that should keep the touch.
 * AnyBlocks asks the blockers in the scene one by one until BlockTouch agrees; without blockers
 * the answer is false.
 */
#include "game/level/items/input/GameplayTouchesBlocker.h"

#include "engine/data/Types.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"

#include <algorithm>

namespace game {

bool GameplayTouchesBlocker::BlockTouch(engine::Vector2 screenPosition) const {
    const auto* button = Get<engine::Button>();
    // A blocker without a button skips the second test and blocks by its area alone.
    if (!IsWorking() || (button && !button->IsInteractableInHierarchy())) return false;
    if (!engine::CanvasGroup::At(Owner()).BlocksTouches) return false;
    const engine::Canvas* canvas = engine::Canvas::Of(Owner());
    // The area is compared through the canvas's camera, or with null if there is no canvas.
    return ContainsScreenPoint(engine::RectOf(*this), screenPosition, canvas ? canvas->WorldCamera() : nullptr);
}

bool GameplayTouchesBlocker::AnyBlocks(engine::Vector2 screenPosition) {
    const auto all = engine::FindAll<GameplayTouchesBlocker>();
    return std::any_of(all.begin(), all.end(),
                       [&](const auto* blocker) { return blocker->BlockTouch(screenPosition); });
}

REGISTER_TYPE(GameplayTouchesBlocker)
REGISTER_TYPE(ScreenTapDetector)

}  // namespace game
