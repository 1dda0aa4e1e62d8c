#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"

#include <optional>

namespace game {

/// Raises drag events. A handler returns true to cancel the drag's default effect; all handlers are still called.
class Draggable : public engine::Component,
                  public engine::IBeginDrag,
                  public engine::IDrag,
                  public engine::IEndDrag {  ///< unused
public:
    using Handlers = engine::Question<bool, engine::PointerData&>;
    Handlers DragBegan, Dragged, DragEnded;

    void OnBeginDrag(engine::PointerData& pointer) override;
    void OnDrag(engine::PointerData& pointer) override;
    void OnEndDrag(engine::PointerData& pointer) override;

protected:
    // Whether the last event of each kind was cancelled.
    bool IsDragBeganCancelled = false, IsDraggedCancelled = false, IsDragEndedCancelled = false;

    FIELDS(Draggable)
};

/// Ends a drag when the game is paused in the middle of it.
class DraggableMobile final : public engine::Component,
                              public engine::IBeginDrag,
                              public engine::IDrag,
                              public engine::IEndDrag {  ///< unused
public:
    void OnBeginDrag(engine::PointerData& pointer) override { _activeDrag = pointer; }
    void OnDrag(engine::PointerData&) override {}
    void OnEndDrag(engine::PointerData&) override { _activeDrag.reset(); }

protected:
    void OnApplicationPause(bool paused) override;

private:
    std::optional<engine::PointerData> _activeDrag;

    FIELDS(DraggableMobile)
};

}  // namespace game
