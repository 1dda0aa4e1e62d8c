/*
 * Builds the pages of the game's console and pauses the game around each opening. OnInitialize
 * creates the pages and their windows, whose widgets write straight to the save data, the game
 * managers or the render quality. The touch blockers are left to an initialize action that runs
 * later. OnConsoleOpening remembers the time scale and the level's input state before it changes
 * them, and OnConsoleClosed puts them back, so the two must be called in pairs.
 */
#include "devconsole/game/AppDevConsole.h"

#include "devconsole/core/dashboard/ConsoleDashboard.h"
#include "devconsole/core/dashboard/ConsoleOverlay.h"
#include "devconsole/game/CloudSavesConsoleWindow.h"
#include "devconsole/game/GameplayConsoleWindow.h"
#include "devconsole/game/GeneralConsoleWindow.h"
#include "devconsole/game/SavesConsoleWindow.h"
#include "devconsole/pages/ConsolePage.h"
#include "devconsole/pages/FpsMeterOverlay.h"
#include "devconsole/pages/SystemInfoWindow.h"
#include "devconsole/pages/log/EngineLogConsolePage.h"
#include "devconsole/widgets/Widgets.h"
#include "engine/render/Quality.h"
#include "engine/services/Publisher.h"
#include "engine/time/Time.h"
#include "framework/config/BuildInfo.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/energy/EnergyController.h"
#include "game/hud/GameHudManager.h"
#include "game/level/items/input/GameplayTouchesBlocker.h"
#include "game/level/stages/Level.h"
#include "ui/services/UserInputService.h"

#include <functional>
#include <string>
#include <utility>

namespace devconsole {

using game::Currency;
using game::GameManager;

constexpr const char* analyticsPlacement = "dev_console";

// The click handler keeps a reference to the input field, so it adds the number that stands there
// at the moment of the click; `defaultAmount` is just the starting value. The field has to live as
// long as the button.
static void AddResourceRow(ConsoleWindow& window, std::string title, int defaultAmount, std::function<void(int)> add) {
    ConsolePropertyLayout& row = window.AddPropertyLayout(std::move(title));
    const IntInputField& amount = row.AddIntInputField().SetValue(defaultAmount);
    row.AddButton("Add").SetFixedWidth(200).AddClickHandler([&amount, add = std::move(add)] {
        // Until the game manager is initialized, a click is ignored.
        if (GameManager::Instance()->IsInited()) add(amount.Value());
    });
}

static void AddResourcesWindow(ConsolePage& page) {
    // Makes the handler for one currency. The HUD is given the total that Change returns, not the
    // amount typed in, so the order of the two calls matters.
    const auto adding = [](Currency currency) {
        return [currency](int amount) {
            const int total = game::GameSaveData::Instance()->Change(currency, amount, analyticsPlacement);
            GameManager::Instance()->HudManager().SetCurrency(currency, total, 0.5f);
        };
    };
    ConsoleWindow& window = page.AddWindow("Resources");
    AddResourceRow(window, "Money", 100'000, adding(Currency::Gems));
    AddResourceRow(window, "Stars", 10, adding(Currency::Stars));
    AddResourceRow(window, "Tickets", 1, adding(Currency::Tickets));
    AddResourceRow(window, "Energy", 1, [](int amount) {
        GameManager::Instance()->EnergyController().ChangeEnergy(amount, {.placement = analyticsPlacement});
    });
}

// Ties a dropdown to one field of the render quality through a member pointer. The field is read
// once, when the page is built, and written on each later change of the dropdown.
template <class Dropdown, class Value>
static void BindToQuality(Dropdown& dropdown, Value engine::RenderQuality::* field) {
    dropdown.SetValue(engine::Quality().*field).AddValueChangedHandler([field](Dropdown& sender) {
        engine::Quality().*field = sender.Value();
    });
}

static void AddGraphicsWindow(ConsolePage& page) {
    using engine::RenderQuality;
    using engine::ShadowKind;
    ConsoleWindow& window = page.AddWindow("Graphics");
    // The number of an item is the very value stored in the field: choosing "SMAA 4x" writes 4,
    // and "Disabled" writes 0.
    BindToQuality(window.AddIntDropdownProperty("Anti Aliasing")
                      .AddItems({{0, "Disabled"}, {2, "SMAA 2x"}, {4, "SMAA 4x"}, {8, "SMAA 8x"}}),
                  &RenderQuality::AntiAliasing);
    BindToQuality(
        window.AddEnumDropdownProperty<ShadowKind>("Shadows").AddItems({{ShadowKind::None, "Disabled"},
                                                                        {ShadowKind::Hard, "Hard Shadows Only"},
                                                                        {ShadowKind::All, "Hard and Soft Shadows"}}),
        &RenderQuality::Shadows);
    BindToQuality(window.AddEnumDropdownProperty<engine::ShadowResolution>("Shadows Resolution"),
                  &RenderQuality::ShadowResolution);
    BindToQuality(window.AddIntDropdownProperty("V Sync").AddItems(
                      {{0, "Disabled"}, {1, "Every VBlank"}, {2, "Every 2nd VBlank"}}),
                  &RenderQuality::VSync);
}

void AppDevConsole::OnInitialize(IDevConsoleDesigner& designer) {
    // For the windows that have to close the console before or after their own action.
    const auto close = [this] { Close(); };
    // Left of the progress bar: the variant panel needs the whole lower edge.
    AddFpsMeterOverlay(designer).SetDefaultPosition({116, -200}, {0, 1});
    AddEngineLogPage(designer).SetShowErrors(true);

    ConsolePage& general = AddPage(designer, "General", true);
    // The log page was added before this one, so the General page is selected explicitly.
    MoveToPage(general);
    general.AddNew<GeneralConsoleWindow>(*this);
    AddResourcesWindow(general);
    general.AddNew<GameplayConsoleWindow>(close);

    ConsolePage& misc = AddPage(designer, "Misc", true);
    misc.AddNew<SavesConsoleWindow>();
    misc.AddNew<CloudSavesConsoleWindow>(close);
    AddGraphicsWindow(misc);

    AddSystemInfoWindow(AddPage(designer, "", true))
        .GetOrAddSection("Project")
        .AddOrReplaceRecord("VantorKit version", engine::Publisher::Current().Version())
        .AddOrReplaceRecord("Version", framework::BuildInfo::Version().ToString())
        .AddOrReplaceRecord("Commit id", framework::BuildInfo::CommitId());

    // The floating button exists only once the triggers are bound.
    designer.AddInitializeAction([this](IDevConsoleDesigner&) {
        // The dashboard and the floating widgets each get a blocker of their own, because the
        // widgets belong to the overlay.
        Dashboard()->Add<game::GameplayTouchesBlocker>();
        for (FloatingWidget* widget : Overlay()->Owner().AllBelow<FloatingWidget>(true))
            widget->Add<game::GameplayTouchesBlocker>();
    });
}

void AppDevConsole::OnConsoleOpening() {
    // Registered only while the console is open, so that the back button closes it;
    // OnConsoleClosed removes the handler again.
    if (auto* input = ui::UserInputService::Instance()) input->AddBackButtonHandler(*this);
    // Has to be read before the scale is set to 0. Otherwise 0 would be cached, and closing the
    // console would leave the game stopped.
    _cachedTimeScale = engine::Time::Scale();
    engine::Time::SetScale(0);
    game::Level* level = game::Level::Current();
    // A level that finishes loading behind the console decides about its input itself.
    _cachedUserInputEnable = level && level->IsUserInputEnable();
    // Comes after the state was cached, so that the cache holds what was set before the opening.
    if (level) level->DisableUserInput();
}

void AppDevConsole::OnConsoleClosed() {
    if (auto* input = ui::UserInputService::Instance()) input->RemoveBackButtonHandler(*this);
    // A pause screen that went away behind the console has restarted the time already.
    if (engine::Time::Scale() == 0) engine::Time::SetScale(_cachedTimeScale);
    // The level is looked up again, since it may have been replaced meanwhile. Input that was
    // already disabled at the opening stays disabled.
    if (game::Level* level = game::Level::Current(); level && _cachedUserInputEnable) level->EnableUserInput();
}

void AppDevConsole::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    args.Suppress();
    Close();
}

}  // namespace devconsole
