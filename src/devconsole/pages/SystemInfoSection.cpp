/*
 * Builds the rows and the text report for named facts grouped in sections. A section draws only
 * its heading and a copy button, while each record adds its own row to the same container. Reports
 * read the records when a button is clicked, so they can differ from the rows built earlier.
 */
#include "devconsole/pages/SystemInfoSection.h"

#include "devconsole/core/ConsoleUtils.h"
#include "devconsole/widgets/Widgets.h"
#include "engine/core/Object.h"
#include "engine/maths/Color.h"
#include "engine/services/Device.h"
#include "engine/text/Text.h"
#include "engine/ui/layout/Alignment.h"

#include <algorithm>

namespace devconsole {

using engine::Alignment;

constexpr engine::Color nameColor{189 / 255.0f, 189 / 255.0f, 1, 1};

ConsoleHorizontalLayout& SystemInfoRecord::AddRow(IConsoleContainerWidget& container) const {
    ConsoleHorizontalLayout& row = container.AddHorizontalLayout();
    row.AddText(Name + ":").SetTextAlignment(Alignment::MiddleRight).SetColor(nameColor).SetFixedWidth(NameWidth);
    return row;
}

void SystemInfoRecord::CreateView(IConsoleContainerWidget& container) {
    // Only the row is left out for an empty value; the report still gets a line with the name.
    if (!Value.empty()) AddRow(container).SetAlignment(Alignment::UpperLeft).AddText(Value);
}

void AdvertisingIdentifierRecord::CreateView(IConsoleContainerWidget& container) {
    ConsoleHorizontalLayout& row = AddRow(container);
    const engine::Ref<ConsoleText> text = &row.AddText("Requesting...").SetFlexibleWidth(1);
    const engine::Ref<ConsoleButton> copy =
        &row.AddButton("Copy").SetFixedWidth(CopyButtonWidth).SetInteractable(false);
    copy->AddClickHandler([text] { ConsoleUtils::SetClipboard(text->Text()); });

    // The answer may come after the row is gone, hence the check of text. Holding self keeps the
    // record alive until then, and shared_from_this requires that a shared_ptr already owns the
    // record.
    const auto onAnswer = [self = shared_from_this(), text, copy](const std::string& identifier) {
        if (!text) return;
        // Only a failure is stored in Value. A received identifier goes to the text alone, so
        // reports keep "N/A".
        if (identifier.empty()) self->Value = "Failed to request";
        text->SetText(identifier.empty() ? self->Value : identifier);
        copy->SetInteractable(!identifier.empty());
    };
    if (engine::Device::Current().RequestAdvertisingId(onAnswer)) return;
    Value = "Not supported";
    text->SetText(Value);
}

// Finds the first match. AddRecord accepts duplicate names, and later ones are not reached by
// replacing or removing.
int SystemInfoSection::IndexOfRecord(std::string_view name) const {
    const auto found = std::ranges::find_if(
        Records, [name](const auto& record) { return engine::EqualsIgnoringCase(record->Name, name); });
    return found == Records.end() ? -1 : static_cast<int>(found - Records.begin());
}

SystemInfoSection& SystemInfoSection::AddRecord(std::shared_ptr<SystemInfoRecord> record) {
    Records.push_back(std::move(record));
    return *this;
}

SystemInfoSection& SystemInfoSection::AddRecord(std::string name, std::string value) {
    return AddRecord(std::make_shared<SystemInfoRecord>(std::move(name), std::move(value)));
}

SystemInfoSection& SystemInfoSection::AddOrReplaceRecord(std::string_view name,
                                                         std::shared_ptr<SystemInfoRecord> record) {
    const int index = IndexOfRecord(name);
    if (index < 0) return AddRecord(std::move(record));
    // The name only selects the place; the new record appears under its own Name, even if that
    // differs.
    Records[index] = std::move(record);
    return *this;
}

SystemInfoSection& SystemInfoSection::AddOrReplaceRecord(const std::string& name, std::string value) {
    return AddOrReplaceRecord(name, std::make_shared<SystemInfoRecord>(name, std::move(value)));
}

bool SystemInfoSection::RemoveRecord(std::string_view name) {
    const int index = IndexOfRecord(name);
    if (index >= 0) Records.erase(Records.begin() + index);
    return index >= 0;
}

void SystemInfoSection::CreateView(IConsoleContainerWidget& container) {
    // The first section in an empty container gets no gap or line above it.
    if (!container.Widgets().empty()) {
        container.AddSpace(20);
        container.AddSplitter();
    }
    ConsoleHorizontalLayout& row = container.AddHorizontalLayout();
    row.AddText(Name);
    row.AddFlexibleSpace();
    // The handler captures this section, so the section must outlive the button.
    row.AddButton("Copy").SetFixedWidth(SystemInfoRecord::CopyButtonWidth).AddClickHandler([this] {
        std::string report;
        WriteToReport(report);
        ConsoleUtils::SetClipboard(report);
    });
}

void SystemInfoSection::WriteToReport(std::string& report) const {
    // Underlines the heading to its own length: "CPU" gets "===".
    report += Name + "\n" + std::string(engine::Length16(Name), '=') + "\n";
    for (const auto& record : Records) record->WriteToReport(report);
}

}  // namespace devconsole
