#pragma once

#include "devconsole/core/ConsoleUtils.h"
#include "framework/host/AppHost.h"
#include "play/PlayTest.h"
#include "support/ConsoleTest.h"

namespace devconsole {

/// A development build of the whole game.
class ConsolePlayTest : public game::PlayTest {
protected:
    using Fingers = engine::Fingers;
    enum Page { Log, General, Misc, SystemInfo };

    ConsolePlayTest() {
        isDevelopmentBuild = true;
        display = engine::Display::Headless;
        Restart();
    }

    static DevConsole& Console() {
        return dynamic_cast<DevConsole&>(*framework::AppHost::Services().GetRequiredService<IDevConsole>());
    }

    static void OpenAt(Page page) {
        Console().Open();
        Console().Dashboard()->MoveToPage(page, false);
        Fingers::Wait(0.05f);
    }

    /// The control in the row that holds the given title or button.
    template <class View>
    static View& Beside(const std::string& label) {
        const engine::Text* text = FindLabel(label);
        if (!text) throw std::runtime_error("no label " + label);
        return *text->Owner().InParents<ConsoleHorizontalLayout>()->Owner().Below<View>();
    }

    /// Chooses an item of the drop-down in that row.
    static void Pick(const std::string& label, const std::string& item) {
        TapControl(Beside<DropdownView>(label).Owner());
        TapLabel(item);
    }
};

}  // namespace devconsole
