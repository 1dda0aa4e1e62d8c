#pragma once

#include "devconsole/core/IDevConsole.h"
#include "devconsole/pages/SystemInfoSection.h"
#include "devconsole/widgets/IConsoleWidget.h"
#include "devconsole/widgets/containers/CustomConsoleWindow.h"

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace devconsole {

/// Lists facts about the build and the device, and copies them as plain text. The views are built when the console
/// initializes; later changes reach only the reports.
class SystemInfoWindow final : public CustomConsoleWindow, public IConsoleInitializeHandler {
public:
    using Section = SystemInfoSection;
    static constexpr const char* MiscSectionName = "Misc";

    SystemInfoWindow();

    /// Case-sensitive; -1 when there is none.
    int IndexOfSection(std::string_view name) const;
    bool ContainsSection(std::string_view name) const { return IndexOfSection(name) >= 0; }  ///< unused
    Section* GetSection(std::string_view name) const;
    Section& AddSection(std::string name) { return AddSection(std::make_unique<Section>(std::move(name))); }
    Section& AddSection(std::unique_ptr<Section> section) { return *_sections.emplace_back(std::move(section)); }
    Section& GetOrAddSection(std::string name);
    /// Shown last.
    Section& MiscSection() { return GetOrAddSection(MiscSectionName); }

    std::string CreateReport() const;

    void OnConsoleInitialize(IDevConsoleDesigner& designer) override;

private:
    std::vector<std::unique_ptr<Section>> _sections;
};

inline SystemInfoWindow& AddSystemInfoWindow(IConsolePage& page) { return page.AddNew<SystemInfoWindow>(); }

}  // namespace devconsole
