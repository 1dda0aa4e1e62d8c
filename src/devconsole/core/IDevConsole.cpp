/*
 * Gives elements their default visibility, read from and written to the scene object that owns
 * their rectangle.
 */
#include "devconsole/core/IDevConsole.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/RectTransform.h"

namespace devconsole {

bool IConsoleElement::Visible() const { return RectTransform().Owner().IsActive(); }
void IConsoleElement::SetVisible(bool visible) { RectTransform().Owner().SetActive(visible); }

}  // namespace devconsole
