#pragma once

#include "engine/images/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"

#include <string>

namespace devconsole {

class ToolbarToggleButton;

/// Small services that all parts of the console share.
namespace ConsoleUtils {

std::string Clipboard();  ///< unused
void SetClipboard(const std::string& text);

/// Runs the routines that go on while the dashboard is closed.
engine::Component* RoutinesExecutor();
void SetRoutinesExecutor(engine::Component* executor);
engine::RoutineHandle StartRoutine(engine::Routine routine);

ToolbarToggleButton& CreateToolbarToggleButton(std::string text, engine::Sprite* icon);

}  // namespace ConsoleUtils

}  // namespace devconsole
