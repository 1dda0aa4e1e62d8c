/*
 * A window is a widget container with a caption text and a linear layout for its children. The
 * text holds the caption itself, so reading and setting it both go through that object, while a
 * separate root object lets the whole caption row be switched on and off.
 */
#pragma once

#include "devconsole/widgets/FluentApi.h"
#include "devconsole/widgets/containers/BaseContainerView.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"
#include "engine/ui/layout/LayoutGroup.h"

#include <string>

namespace devconsole {

/// A captioned panel with a column of widgets.
class ConsoleWindow final : public BaseContainerView,
                            public InteractableApi<ConsoleWindow>,
                            public LayoutSpacingApi<ConsoleWindow> {
public:
    static ConsoleWindow& Create();

    engine::LinearLayout& Group() const { return *_group; }
    // Refers to the text object's own string; no second copy is kept here.
    const std::string& Caption() const { return _caption->Value(); }
    /// An empty caption hides its row.
    ConsoleWindow& SetCaption(std::string caption);

private:
    engine::Ref<engine::SceneObject> _captionRoot;
    engine::Ref<engine::LinearLayout> _group;
    engine::Ref<engine::Text> _caption;

    FIELDS(ConsoleWindow, _captionRoot, _group, _caption)
};

}  // namespace devconsole
