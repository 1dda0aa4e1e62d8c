#include "devconsole/core/DevConsole.h"

#include "engine/assets/Resources.h"
#include "engine/data/Types.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "framework/host/AppHostBuilder.h"

#include <utility>

namespace devconsole {

bool DevConsole::IsOpen() const { return _dashboard->IsActive(); }

void DevConsole::Open() {
    if (IsOpen()) return;
    OnConsoleOpening();
    _dashboard->SetActive(true);
}

void DevConsole::Close() {
    if (!IsOpen()) return;
    _dashboard->SetActive(false);
    OnConsoleClosed();
}

void DevConsole::Init(const DevConsoleConfig& config) {
    engine::Scenes::Persist(Owner());
    Get<engine::Canvas>()->SetSortingOrder(config.SortingOrder);
    _closeButton->Clicked.Add(this, &DevConsole::Close);
    for (const auto& trigger : config.ConsoleTriggers) trigger->BindToDevConsole(*this);
}

void AddDevConsole(framework::AppHostBuilder& builder, std::function<void(DevConsoleConfig&)> configure,
                   std::function<bool()> isEnabled) {
    builder.AddRunAction("developer console", [configure = std::move(configure), isEnabled = std::move(isEnabled)] {
        if (!isEnabled()) return;
        DevConsoleConfig config;
        configure(config);
        engine::Clone(*engine::Resources::Load<DevConsole>("DevConsole")).Init(config);
    });
}

REGISTER_TYPE(DevConsole)

}  // namespace devconsole
