/*
 * Collects facts about the application and the device into sections, then shows them and offers
 * them as one text. The constructor fills the sections, and other code can add more until
 * OnConsoleInitialize builds the rows. CreateReport walks the same list on demand.
 */
#include "devconsole/pages/SystemInfoWindow.h"

#include "devconsole/core/ConsoleUtils.h"
#include "devconsole/widgets/Widgets.h"
#include "engine/Engine.h"
#include "engine/EngineVersion.h"
#include "engine/services/Device.h"
#include "engine/text/Culture.h"
#include "engine/ui/layout/Alignment.h"

#include <algorithm>

namespace devconsole {

SystemInfoWindow::SystemInfoWindow() : CustomConsoleWindow("System Info") {
    SetSpacing(10);
    const engine::DeviceFacts device = engine::Device::Current().Facts();
    AddSection("Project")
        .AddRecord("Version", engine::Engine::Options().Version)
        .AddRecord("App id", engine::Engine::Options().ApplicationId)
        .AddRecord("Engine version", engine::EngineVersion);
    AddSection("Device")
        .AddRecord("Name", device.Name)
        .AddRecord("Type", device.Type)
        .AddRecord("Model", device.Model)
        .AddRecord("OS", device.OperatingSystem)
        .AddRecord("RAM", std::to_string(device.MemoryMegabytes));
    AddSection("CPU")
        .AddRecord("Type", device.ProcessorType)
        .AddRecord("Cores", std::to_string(device.ProcessorCount))
        .AddRecord("Frequency", std::to_string(device.ProcessorMegahertz));
    AddSection("GPU")
        .AddRecord("Vendor", device.GraphicsVendor)
        .AddRecord("Graphics API", device.GraphicsInterface)
        .AddRecord("VRAM", std::to_string(device.GraphicsMemoryMegabytes))
        .AddRecord("MT rendering", device.IsGraphicsMultiThreaded ? "True" : "False")
        .AddRecord("Shader level", engine::Culture::Invariant().Grouped(device.ShaderLevel / 10.0, 1));
    // The record must be held by a shared_ptr, since its CreateView calls shared_from_this.
    MiscSection().AddRecord(std::make_shared<AdvertisingIdentifierRecord>());
}

int SystemInfoWindow::IndexOfSection(std::string_view name) const {
    const auto found = std::ranges::find(_sections, name, &Section::Name);
    return found == _sections.end() ? -1 : static_cast<int>(found - _sections.begin());
}

// The sections are held by unique_ptr, so a returned pointer or reference stays valid when the
// vector grows or is reordered.
SystemInfoSection* SystemInfoWindow::GetSection(std::string_view name) const {
    const int index = IndexOfSection(name);
    return index < 0 ? nullptr : _sections[index].get();
}

SystemInfoSection& SystemInfoWindow::GetOrAddSection(std::string name) {
    Section* section = GetSection(name);
    return section ? *section : AddSection(std::move(name));
}

std::string SystemInfoWindow::CreateReport() const {
    std::string report;
    for (const auto& section : _sections) {
        // Puts an empty line between sections, but none before the first.
        if (!report.empty()) report += '\n';
        section->WriteToReport(report);
    }
    return report;
}

void SystemInfoWindow::OnConsoleInitialize(IDevConsoleDesigner&) {
    // Moves the misc section to the end and keeps the order of the others: Project, Misc, Extra
    // becomes Project, Extra, Misc. This has to come before the loop, which adds rows in list
    // order.
    std::ranges::stable_partition(_sections, [](const auto& section) { return section->Name != MiscSectionName; });
    for (const auto& section : _sections) {
        section->CreateView(*this);
        for (const auto& record : section->Records) record->CreateView(*this);
    }
    // The report is put together at the click, so it includes values that changed after the rows
    // were built.
    AddSplitter();
    AddHorizontalLayout()
        .SetAlignment(engine::Alignment::MiddleRight)
        .AddButton("Copy All")
        .SetFixedWidth(SystemInfoRecord::CopyButtonWidth)
        .AddClickHandler([this] { ConsoleUtils::SetClipboard(CreateReport()); });
}

}  // namespace devconsole
