#pragma once

#include "devconsole/widgets/Widgets.h"
#include "engine/tasks/Routine.h"

#include <functional>
#include <string>

namespace devconsole {

/// Loads any level, forces a special event, and switches balance flags, the recording hand and the gifts.
class GameplayConsoleWindow final : public CustomConsoleWindow, public IConsoleOpeningHandler {
public:
    static constexpr const char* DefaultEventName = "<none>";

    explicit GameplayConsoleWindow(std::function<void()> closeConsole);
    void OnConsoleOpening() override;

private:
    void AddHeading(std::string text);
    void AddRemoteConfig();
    void AddHands();
    void FillLevels();
    void LoadSelectedLevel();
    void UnlockSelectedEvent() const;

    std::function<void()> _closeAction;
    StringDropdown *_levelName = nullptr, *_eventName = nullptr, *_handType = nullptr;
    engine::RoutineHandle _restart;  ///< may wait for a running load
};

}  // namespace devconsole
