/*
 * Offers the gameplay tools of the console: loading a level, forcing a special event, config
 * flags, the hand and the gifts. The constructor builds the widgets, but the level and event lists
 * are filled on opening. Loading closes the console first and then runs RestartLevel as a routine,
 * which waits for the game to settle before it clears the screens. The flags are written to the
 * shared GameSettings directly, so a restarted level runs with them already set.
 */
#include "devconsole/game/GameplayConsoleWindow.h"

#include "devconsole/core/ConsoleUtils.h"
#include "devconsole/widgets/ConsoleToggle.h"
#include "devconsole/widgets/containers/ColumnsLayout.h"
#include "devconsole/widgets/containers/ConsoleColumnsLayout.h"
#include "devconsole/widgets/containers/HorizontalOrVerticalLayout.h"
#include "engine/scene/Scene.h"
#include "engine/ui/layout/Alignment.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/tutorials/HandForCreatives.h"
#include "game/level/stages/Level.h"
#include "meta/city/data/BuildingSettings.h"
#include "meta/events/SpecialEventsController.h"
#include "ui/screens/BaseUIScreen.h"
#include "ui/screens/UIScreenLayout.h"

#include <utility>
#include <vector>

namespace devconsole {

using game::GameManager;
using game::GameSettings;

constexpr float buttonWidth = 258;

// Marks each gift of the unlocking order as unlocked and moves the progression behind the last
// one: with five gifts the index becomes 5 and the step 0.
static void UnlockAllGifts() {
    game::GameSaveData& save = *game::GameSaveData::Instance();
    const auto& order = GameSettings::Instance().GiftsUnlockingOrder;
    for (game::GiftType gift : order) save.SetGiftUnlocked(gift);
    save.GiftProgressionIndex = static_cast<int>(order.size());
    save.GiftProgressionStep = 0;
}

/// Starts a level from its beginning; without a known `levelId`, the current one.
static engine::Routine RestartLevel(std::string levelId) {
    // This runs over several frames, so the level id is taken by value: the dropdown may change
    // while the routine waits.
    GameManager& game = *GameManager::Instance();
    // Two loads at once would leave two places on the screen.
    while (!game.IsSettled()) co_yield engine::NextFrame{};

    // An id that the settings don't know leaves the current level in place, and that one is
    // restarted.
    if (auto level = GameSettings::Instance().GetLevelSettings(levelId)) game.SetCurrentLevel(std::move(level));
    // Leaves before any screen is closed, since there would be no level to show in their place.
    if (!game.CurrentLevel()) co_return;

    // Closes the home or the city, and every screen above: a pause screen would keep the new level paused.
    for (ui::BaseUIScreen* screen : ui::UIScreenLayout::Screens()) {
        ui::UIScreenLayout::RemoveScreen(*screen);
        engine::Scenes::Unload(*screen->Owner().Scene());
    }
    game.SetDefaultLightEnabled(true);
    game.HudManager().SetBackground(nullptr);
    game.RestartLevel();
}

GameplayConsoleWindow::GameplayConsoleWindow(std::function<void()> closeConsole)
    : CustomConsoleWindow("Gameplay"), _closeAction(std::move(closeConsole)) {
    AddHeading("Level");
    ConsoleHorizontalLayout& level = AddHorizontalLayout();
    // The value of the selected item is the level id that LoadSelectedLevel passes on.
    _levelName = &level.AddStringDropdown().SetMaxLines(25);
    level.AddButton("Load").SetFixedWidth(buttonWidth).AddClickHandler([this] { LoadSelectedLevel(); });

    AddSplitter();
    AddHorizontalLayout()
        .SetAlignment(engine::Alignment::MiddleCenter)
        .AddButton("Show/Hide Debug Controls")
        .SetFixedWidth(800)
        .AddClickHandler([this] {
            GameManager::Instance()->HudManager().ToggleDebugControls();
            _closeAction();
        });

    AddHeading("SpecialEvent");
    ConsoleHorizontalLayout& event = AddHorizontalLayout();
    _eventName = &event.AddStringDropdown();
    event.AddButton("Unlock").SetFixedWidth(buttonWidth).AddClickHandler([this] { UnlockSelectedEvent(); });

    AddRemoteConfig();
    AddHands();

    AddSplitter();
    ConsoleHorizontalLayout& last = AddHorizontalLayout();
    last.AddButton("Unlock All").AddClickHandler(UnlockAllGifts);
    // The toggles have written their flags already, so only the restart is left to do, and the
    // handler is the same as that of "Load".
    last.AddButton("Apply All and Restart").AddClickHandler([this] { LoadSelectedLevel(); });
}

void GameplayConsoleWindow::AddHeading(std::string text) {
    AddSplitter();
    AddText(std::move(text));
}

void GameplayConsoleWindow::AddRemoteConfig() {
    AddHeading("Remote Config");
    ConsoleColumnsLayout& columns = AddColumnsLayout().SetColumnsCount(2).SetFillMode(ColumnsLayoutFillMode::ByRows);
    // Builds a toggle for one flag, given as a member pointer. It shows the flag's value at
    // construction and writes each change back at once, without waiting for a restart.
    const auto addFlag = [&columns](std::string title, bool GameSettings::* flag) {
        columns.AddToggleProperty(std::move(title))
            .SetValue(GameSettings::Instance().*flag)
            .AddValueChangedHandler([flag](ConsoleToggle& toggle) { GameSettings::Instance().*flag = toggle.Value(); });
    };
    addFlag("DisablePackingStage", &GameSettings::DisablePackingStage);
    addFlag("DisableFurnitureBoxes", &GameSettings::DisableFurnitureBoxes);
    addFlag("OnlyUnpackingMode", &GameSettings::OnlyUnpackingMode);
}

void GameplayConsoleWindow::AddHands() {
    AddHeading("Hand Type");
    ConsoleHorizontalLayout& row = AddHorizontalLayout();
    // In the order of HandForCreatives::HandType.
    _handType = &row.AddStringDropdown()
                     .AddItems(std::vector<std::string>{"White1", "White2", "RedNail1", "RedNail2", "RedNail3", "Hand"})
                     .SetSelectedItemIndex(0);
    row.AddButton("Enable Hand").SetFixedWidth(buttonWidth).AddClickHandler([this] {
        // The hand is chosen by index, not by name: "RedNail1" passes 2. Reordering the items
        // would therefore enable the wrong hand.
        game::HandForCreatives::EnableHand(_handType->SelectedItemIndex());
        _closeAction();
    });
    row.AddButton("Disable Hand").SetFixedWidth(buttonWidth).AddClickHandler([this] {
        game::HandForCreatives::DisableHand();
        _closeAction();
    });
}

void GameplayConsoleWindow::FillLevels() {
    GameSettings& settings = GameSettings::Instance();
    // Comes before the loops so that they read the updated queues.
    settings.UpdateLevelQueues();
    // The prefix belongs to the label alone. A VIP level with the id "A7" is listed as "vip: A7",
    // but its value remains "A7", which is what the level lookup needs.
    const auto add = [this](const std::string& prefix, const std::string& id) { _levelName->AddItem(id, prefix + id); };
    for (const auto& level : settings.MainLevels) add("", level->Id);
    for (const auto& level : settings.VipLevels) add("vip: ", level->Id);
    for (const auto& level : settings.SortingLevels) add("sorting: ", level->Id);
    for (const auto& building : settings.BuildingsSettings) add("event: ", building->UnlockLevelId);
}

void GameplayConsoleWindow::OnConsoleOpening() {
    // The lists are filled at the first opening and kept afterwards, so later openings add no
    // duplicates. A list that is still empty is tried again.
    if (_levelName->Items().Count() == 0) FillLevels();
    if (_eventName->Items().Count() == 0) {
        // The default entry comes first and is selected, so no event is forced until one is
        // picked.
        _eventName->AddItem(DefaultEventName).SetSelectedItemIndex(0);
        for (const auto& event : GameSettings::Instance().SpecialEventsSettings.EventsSettings)
            _eventName->AddItem(event->Id);
    }
    // Selects the running level, so "Load" restarts it unless another one is chosen. This has to
    // follow FillLevels, which adds the items. Without a level, the last choice stays.
    if (game::Level::Current()) _levelName->SetValue(GameManager::Instance()->CurrentLevelScene());
}

void GameplayConsoleWindow::LoadSelectedLevel() {
    _closeAction();
    // An earlier request may still be waiting for the game to settle. Stopping it makes the last
    // click win, instead of restarting twice.
    engine::StopRoutine(_restart);
    _restart = ConsoleUtils::StartRoutine(RestartLevel(_levelName->Value()));
}

void GameplayConsoleWindow::UnlockSelectedEvent() const {
    if (!GameManager::Instance()->IsInited()) return;
    events::SpecialEventsController& events = GameManager::Instance()->SpecialEventsController();
    // Choosing the default entry takes back the forced event and unlocks nothing.
    if (_eventName->Value() == DefaultEventName) return events.DebugUnlockedEvent.clear();
    // Stored before the call below, so the controller already holds the forced event when it looks
    // for one to unlock.
    events.DebugUnlockedEvent = _eventName->Value();
    events.UnlockNextSpecialEventIfNeededAndPossible();
}

}  // namespace devconsole
