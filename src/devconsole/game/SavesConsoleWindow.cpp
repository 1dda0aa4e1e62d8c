/*
 * Fills a console window with a dropdown of actions on the current save, a button that runs the
 * chosen one and a button that copies the save as JSON. The dropdown's index decides what runs: 0
 * does nothing, 1 deletes, and higher ones install the embedded save whose path is the item's
 * value. Each opening goes back to index 0, so an earlier choice is not run by accident.
 */
#include "devconsole/game/SavesConsoleWindow.h"

#include "devconsole/core/ConsoleUtils.h"
#include "devconsole/game/EmbeddedSavesRepository.h"
#include "devconsole/widgets/containers/HorizontalOrVerticalLayout.h"
#include "engine/Engine.h"
#include "engine/assets/Resources.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/maths/Color.h"
#include "engine/ui/layout/Alignment.h"
#include "framework/storage/DataProvider.h"
#include "framework/storage/StorageService.h"
#include "game/core/data/GameSaveData.h"

#include <memory>
#include <utility>

namespace devconsole {

using game::GameSaveData;

constexpr int noAction = 0, deleteAction = 1;
constexpr engine::Color warningColor{212 / 255.0f, 102 / 255.0f, 105 / 255.0f, 1};

/// A corrupt save throws before anything is written.
static void InstallSaveAndQuit(const std::string& path) {
    // When the file can't be loaded, nothing is changed and the application keeps running.
    const auto file = engine::Resources::Load<engine::TextFile>(path);
    if (!file) return;
    auto save = std::make_shared<GameSaveData>();
    engine::LoadRecord(*save, engine::ReadJson(file->Text(), path), path);

    GameSaveData::Save();  // becomes the backup
    // The new save goes through a provider of its own, so the running game's data stays as it is
    // until the application quits.
    const auto provider = GameSaveData::CreateDataProvider();
    provider->SetData(std::move(save));
    provider->Save();
    // Otherwise quitting would write the running game's save over the new one.
    framework::StorageService::Instance().RemoveDataProvider(GameSaveData::DataProvider().get());
    engine::Engine::Quit();
}

SavesConsoleWindow::SavesConsoleWindow() : CustomConsoleWindow("Saves") {
    AddText("WARNING!\nAny action here will quit the application after clicking on the 'Do' button.")
        .SetTextAlignment(engine::Alignment::MiddleCenter)
        .SetColor(warningColor);

    ConsoleHorizontalLayout& row = AddHorizontalLayout();
    _actionsDropdown =
        &row.AddStringDropdown().SetMaxLines(20).AddItem("Selecat action").AddItem("Delete current save");
    // The value is the full path and the label is what follows the last slash. Without a slash,
    // rfind gives npos, and npos + 1 wraps to 0, which keeps the whole path.
    for (const std::string& path : EmbeddedSavesRepository::GetAllLevels())
        _actionsDropdown->AddItem(path, path.substr(path.rfind('/') + 1));
    // The handler is added after the selection, because it uses _doActionButton, which is still
    // null here.
    _actionsDropdown->SetSelectedItemIndex(noAction).AddValueChangedHandler(
        [this](StringDropdown& actions) { _doActionButton->SetInteractable(actions.SelectedItemIndex() > noAction); });
    _doActionButton = &row.AddButton("Do").SetFixedWidth(200).AddClickHandler([this] { DoSelectedAction(); });

    AddButton("Copy current save").AddClickHandler([] {
        ConsoleUtils::SetClipboard(engine::WriteJson(engine::WriteRecord(*GameSaveData::Instance())));
    });
}

void SavesConsoleWindow::AddSave(const std::string& name, const std::string& relatedPath) {
    _actionsDropdown->AddItem(std::string(EmbeddedSavesRepository::SavesRoot) + "/" + relatedPath, name);
}

void SavesConsoleWindow::OnConsoleOpening() {
    _actionsDropdown->SetSelectedItemIndex(noAction);
    _doActionButton->SetInteractable(false);
}

void SavesConsoleWindow::DoSelectedAction() const {
    if (_actionsDropdown->SelectedItemIndex() == deleteAction)
        GameSaveData::DeleteAndCloseApplication();
    else if (_actionsDropdown->SelectedItemIndex() > deleteAction)
        InstallSaveAndQuit(_actionsDropdown->Value());
}

}  // namespace devconsole
