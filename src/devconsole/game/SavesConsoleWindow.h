#pragma once

#include "devconsole/widgets/Widgets.h"

#include <string>

namespace devconsole {

/// Copies the save as JSON, deletes it, or replaces it with an embedded one. The last two quit the application.
class SavesConsoleWindow final : public CustomConsoleWindow, public IConsoleOpeningHandler {
public:
    SavesConsoleWindow();

    /// Offers a further save from the folder of the embedded ones.
    void AddSave(const std::string& name) { AddSave(name, name); }          ///< unused
    void AddSave(const std::string& name, const std::string& relatedPath);  ///< unused

    void OnConsoleOpening() override;

private:
    void DoSelectedAction() const;

    StringDropdown* _actionsDropdown = nullptr;
    ConsoleButton* _doActionButton = nullptr;
};

}  // namespace devconsole
