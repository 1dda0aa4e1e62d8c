#pragma once

#include "devconsole/widgets/IConsoleWidget.h"
#include "devconsole/widgets/containers/HorizontalOrVerticalLayout.h"

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace devconsole {

/// A named fact in the system information. Its value is shown as it was when the view was built.
class SystemInfoRecord {
public:
    static constexpr float NameWidth = 250;
    static constexpr float CopyButtonWidth = 150;

    SystemInfoRecord(std::string name, std::string value) : Name(std::move(name)), Value(std::move(value)) {}
    virtual ~SystemInfoRecord() = default;

    /// A record without a value has no row.
    virtual void CreateView(IConsoleContainerWidget& container);
    virtual void WriteToReport(std::string& report) const { report += Name + ": " + Value + "\n"; }

    const std::string Name;
    std::string Value;

protected:
    /// A row that starts with the name.
    ConsoleHorizontalLayout& AddRow(IConsoleContainerWidget& container) const;
};

/// Asks the device for its advertising identifier. The identifier is shown, but kept out of reports.
class AdvertisingIdentifierRecord final : public SystemInfoRecord,
                                          public std::enable_shared_from_this<AdvertisingIdentifierRecord> {
public:
    AdvertisingIdentifierRecord() : SystemInfoRecord("IDFA", "N/A") {}
    void CreateView(IConsoleContainerWidget& container) override;
};

/// A titled group of records. Record names are compared without case.
class SystemInfoSection {
public:
    explicit SystemInfoSection(std::string name) : Name(std::move(name)) {}
    virtual ~SystemInfoSection() = default;

    /// -1 when there is none.
    int IndexOfRecord(std::string_view name) const;
    SystemInfoSection& AddRecord(std::shared_ptr<SystemInfoRecord> record);
    SystemInfoSection& AddRecord(std::string name, std::string value);
    // A replaced record keeps its place.
    SystemInfoSection& AddOrReplaceRecord(std::string_view name, std::shared_ptr<SystemInfoRecord> record);
    SystemInfoSection& AddOrReplaceRecord(const std::string& name, std::string value);
    bool RemoveRecord(std::string_view name);  ///< unused

    /// The heading only; the records add their own rows.
    virtual void CreateView(IConsoleContainerWidget& container);
    virtual void WriteToReport(std::string& report) const;

    const std::string Name;
    std::vector<std::shared_ptr<SystemInfoRecord>> Records;
};

}  // namespace devconsole
