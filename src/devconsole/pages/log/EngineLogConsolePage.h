#pragma once

#include "devconsole/core/DimensionsChangeHandler.h"
#include "devconsole/core/IDevConsole.h"
#include "devconsole/core/dashboard/NestedScrollRect.h"
#include "devconsole/core/dashboard/ToolbarToggleButton.h"
#include "devconsole/pages/ConsolePage.h"
#include "devconsole/pages/log/EngineLogOverlay.h"
#include "devconsole/pages/log/LogRecord.h"
#include "devconsole/pages/log/LogRecordDetailsView.h"
#include "devconsole/pages/log/LogRecordView.h"
#include "devconsole/pages/log/LogRecordsCache.h"
#include "engine/assets/Asset.h"
#include "engine/core/Log.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/images/Sprite.h"
#include "engine/maths/Vector.h"
#include "engine/tasks/Routine.h"

#include <array>
#include <deque>
#include <memory>
#include <string_view>

namespace devconsole {

enum class AutoscrollMode { Enabled, DisabledByButton, DisabledByScroll };

/// Lists the newest messages of the engine's log. It takes them from the LogRecordsCache in every frame, also while the
/// console is closed.
class EngineLogConsolePage final : public ConsolePage {
public:
    /// The most rows kept, and the most records taken in one frame.
    static constexpr int Capacity = 256;
    // Filter bits: 1 << engine::LogLevel.
    static constexpr unsigned ErrorRecordMask = 19, WarningRecordMask = 4, InfoRecordMask = 8;
    static constexpr std::string_view OverlayVisibleKey = "EngineLogOverlay.Visible";

    void Init(IDevConsoleDesigner& designer);
    /// Forgets all records, also those still queued, and resets the counters.
    void Clear();

    bool ShowErrors() const { return IsRecordFilterEnabled(ErrorRecordMask); }      ///< unused
    bool ShowWarnings() const { return IsRecordFilterEnabled(WarningRecordMask); }  ///< unused
    bool ShowInfo() const { return IsRecordFilterEnabled(InfoRecordMask); }         ///< unused
    EngineLogConsolePage& SetShowErrors(bool show) { return ChangeRecordsFilter(ErrorRecordMask, show); }
    EngineLogConsolePage& SetShowWarnings(bool show) {  ///< unused
        return ChangeRecordsFilter(WarningRecordMask, show);
    }
    EngineLogConsolePage& SetShowInfo(bool show) { return ChangeRecordsFilter(InfoRecordMask, show); }  ///< unused
    bool IsRecordFilterEnabled(unsigned mask) const { return (_recordsFilter & mask) != 0; }
    bool IsRecordMatchFilter(engine::LogLevel type) const {
        return IsRecordFilterEnabled(1u << static_cast<unsigned>(type) % 32);
    }

    bool OverlayVisible() const { return _overlayVisible; }  ///< unused
    /// `keep` stores the choice for later runs.
    void SetOverlayVisible(bool visible, bool keep = false);
    EngineLogConsolePage& SetOverlayVisibleByDefault(bool visible);  ///< unused

    AutoscrollMode Autoscroll() const { return _autoscroll; }  ///< unused
    void SetAutoscroll(AutoscrollMode mode);

protected:
    void Awake() override;
    void OnDestroy() override;

private:
    engine::Routine DequeueRecords();
    void AddRecord(LogRecord record);
    void AddToCount(LogCategory category, int added);
    ToolbarToggleButton& ButtonOf(LogCategory category) const;

    EngineLogConsolePage& ChangeRecordsFilter(unsigned mask, bool enable);
    void OnScrolled(engine::Vector2 position);
    void OnContentResized();
    void ScrollToEnd();

    engine::Asset<LogRecordView> _recordViewTemplate;
    engine::Asset<EngineLogOverlay> _overlayTemplate;
    engine::Asset<engine::Sprite> _toolbarIcon;
    engine::Ref<NestedScrollRect> _scroll;
    engine::Ref<DimensionsChangeHandler> _contentDimensions;
    engine::Ref<LogRecordDetailsView> _recordDetailsView;
    engine::Ref<ToolbarToggleButton> _errorsButton, _warningsButton, _infoButton, _clearButton, _autoscrollButton;

    // Null before Init.
    engine::Ref<EngineLogOverlay> _overlay;
    engine::Ref<ToolbarToggleButton> _toolbarToggle;
    std::shared_ptr<LogRecordsCache> _cache;

    std::deque<engine::Ref<LogRecordView>> _rows;  ///< oldest first
    std::array<int, 3> _counts{};                  ///< by LogCategory
    unsigned _recordsFilter = ErrorRecordMask;
    bool _overlayVisible = true;
    AutoscrollMode _autoscroll = AutoscrollMode::Enabled;

    FIELDS(EngineLogConsolePage, _recordViewTemplate, _overlayTemplate, _toolbarIcon, _scroll, _contentDimensions,
           _recordDetailsView, _errorsButton, _warningsButton, _infoButton, _clearButton, _autoscrollButton)
};

/// Appends the log page to the dashboard, with its counters on the overlay and its toggle in the toolbar.
EngineLogConsolePage& AddEngineLogPage(IDevConsoleDesigner& designer);

}  // namespace devconsole
