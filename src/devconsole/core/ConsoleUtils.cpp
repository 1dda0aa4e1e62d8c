/*
 * Gives the console's parts shared access to the clipboard, to one component that runs routines,
 * and to toolbar toggles cloned from a template. DevConsole::Init sets its view as that component,
 * so StartRoutine is meant for code that runs after this.
 */
#include "devconsole/core/ConsoleUtils.h"

#include "devconsole/core/InternalResources.h"
#include "devconsole/core/dashboard/ToolbarToggleButton.h"
#include "engine/core/Object.h"
#include "engine/core/StaticState.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/Device.h"

#include <utility>

namespace devconsole {

static engine::StaticState<engine::Ref<engine::Component>> routinesExecutor;

std::string ConsoleUtils::Clipboard() { return engine::Device::Current().Clipboard(); }
void ConsoleUtils::SetClipboard(const std::string& text) { engine::Device::Current().SetClipboard(text); }

engine::Component* ConsoleUtils::RoutinesExecutor() { return routinesExecutor->Get(); }
void ConsoleUtils::SetRoutinesExecutor(engine::Component* executor) { *routinesExecutor = executor; }

engine::RoutineHandle ConsoleUtils::StartRoutine(engine::Routine routine) {
    return engine::StartRoutine(RoutinesExecutor(), std::move(routine));
}

ToolbarToggleButton& ConsoleUtils::CreateToolbarToggleButton(std::string text, engine::Sprite* icon) {
    // Cloned without a parent, so the caller has to place the button.
    ToolbarToggleButton& button = engine::Clone(*InternalResources::Instance().DashboardToolbarToggle);
    // Named first, because the next line moves the text away.
    button.SetName(text);
    return button.SetTopText(std::move(text)).SetIcon(icon);
}

}  // namespace devconsole
