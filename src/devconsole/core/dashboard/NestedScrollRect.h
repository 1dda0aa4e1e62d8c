#pragma once

#include "engine/core/Event.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/ui/controls/ScrollView.h"

#include <vector>

namespace devconsole {

/// A scroll view inside another one. A drag across its own direction is handed over to the outer view.
class NestedScrollRect final : public engine::ScrollView {
public:
    // Raised after the drag was handled, here or by the outer view.
    engine::Event<engine::PointerData&> InitializePotentialDrag, BeginDrag, Drag, EndDrag;

    /// Also true for a drag that was handed over.
    bool IsDragging() const { return _isDragging; }

    void OnPotentialDrag(engine::PointerData& pointer) override;
    void OnBeginDrag(engine::PointerData& pointer) override;
    void OnDrag(engine::PointerData& pointer) override;
    void OnEndDrag(engine::PointerData& pointer) override;

protected:
    void OnDisable() override;

private:
    void FindLinkedHandlers();
    template <class Handler>
    void Forward(void (Handler::*method)(engine::PointerData&), engine::PointerData& pointer);

    std::vector<engine::Ref<engine::Component>> _linkedComponents;  ///< empty: the nearest scroll view above
    std::vector<engine::Ref<engine::Component>> _linkedHandlers;
    bool _isHandedOver = false;
    bool _isDragging = false;

    FIELDS(NestedScrollRect, _linkedComponents)
};

}  // namespace devconsole
