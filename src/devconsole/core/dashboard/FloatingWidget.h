#pragma once

#include "devconsole/core/IDevConsole.h"
#include "devconsole/core/dashboard/ToolbarToggleButton.h"
#include "devconsole/core/dashboard/UiMovableObject.h"
#include "engine/assets/Asset.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/images/Sprite.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/RectTransform.h"

#include <string>
#include <string_view>

namespace devconsole {

/// Base of the overlay widgets that a tester drags around and switches in the toolbar. Place and visibility are
/// remembered between runs. Before `InitFloating` the setters only choose the defaults.
class FloatingWidget : public engine::Component,
                       public IConsoleOverlayWidget,
                       public engine::IPointerDown,
                       public engine::IPointerUp {
public:
    static constexpr engine::Vector2 Center{0.5f, 0.5f};

    engine::RectTransform& RectTransform() const override { return engine::RectOf(*this); }

    // `keep` stores the new state for later runs.
    bool Visible() const override { return _visible; }
    void SetVisible(bool visible) override { SetVisible(visible, false); }
    void SetVisible(bool visible, bool keep);
    /// From the overlay's centre.
    engine::Vector2 Position() const { return _movableObject->Position(); }
    /// From `anchor`, a point of the overlay in fractions of its size.
    void SetPosition(engine::Vector2 position, engine::Vector2 anchor = Center, bool keep = false);

protected:
    /// The keys are those of ConsoleStateData.
    FloatingWidget(std::string_view visibleKey, std::string_view positionKey)
        : _visibleKey(visibleKey), _positionKey(positionKey) {}

    /// Adds the toolbar toggle and applies the stored state, or else the defaults.
    void InitFloating(IDevConsoleDesigner& designer, std::string toolbarText);
    bool IsDragging() const { return _movableObject->IsDragging(); }

private:
    engine::Asset<engine::Sprite> _toolbarIcon;
    engine::Ref<UiMovableObject> _movableObject;
    engine::Ref<ToolbarToggleButton> _toolbarToggle;  ///< null until initialized
    std::string _visibleKey, _positionKey;
    bool _visible = true;
    engine::Vector2 _position, _anchor = Center;

    FIELDS(FloatingWidget, _toolbarIcon, _movableObject)
};

}  // namespace devconsole
