#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/render/LineRenderer.h"
#include "game/level/items/grid/SnapResult.h"
#include "ui/controls/ComponentModule.h"

#include <optional>

namespace game {

class Stuff;

/// A line from an item to where it belongs. It disappears once the item is placed correctly.
class StuffHint final : public ui::ComponentModule<engine::LineRenderer> {
public:
    /// Points at the snap's place, or at `shelf` itself. While the room of the place is hidden, the line ends at the
    /// room's button.
    void ShowHint(Stuff& stuff, const engine::Transform& shelf, const std::optional<SnapResult>& snap,
                  const engine::Transform* roomButton = nullptr);
    void DestroyHint();

protected:
    void Update() override;

private:
    engine::Vector3 Target() const;

    engine::Ref<Stuff> _stuff;
    engine::Ref<const engine::Transform> _shelf, _roomButton;
    engine::Vector3 _localPosition;  ///< on the shelf
    engine::Ref<engine::SceneObject> hintMark;
    float animationSpeed = -1;
    int curvePoints = 10;
    float curveHeight = 0.25f;

    FIELDS(StuffHint, hintMark, animationSpeed, curvePoints, curveHeight)
};

}  // namespace game
