/*
 * Moves log records from the shared cache into a bounded list of rows, and keeps counts per
 * category on the toolbar buttons and the overlay. Awake connects the page's own controls; Init
 * later creates the overlay and its toggle, takes a reference to the cache and starts the routine
 * that empties it every frame. Filtering only hides rows, so records and counts survive a change
 * of filter. Autoscroll remembers how it was turned off, which decides whether scrolling to the
 * end may turn it on again.
 */
#include "devconsole/pages/log/EngineLogConsolePage.h"

#include "devconsole/core/ConsoleStateData.h"
#include "devconsole/core/ConsoleUtils.h"
#include "devconsole/core/InternalResources.h"
#include "engine/data/Types.h"
#include "engine/input/Pointer.h"
#include "engine/maths/Numbers.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/RectTransform.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>

namespace devconsole {

constexpr std::array categories{LogCategory::Error, LogCategory::Warning, LogCategory::Info};
// Indexed by the numeric value of LogCategory, so the order must match that enum. The error mask
// 19 is 16 + 2 + 1 and covers levels 0, 1 and 4.
constexpr std::array masks{EngineLogConsolePage::ErrorRecordMask, EngineLogConsolePage::WarningRecordMask,
                           EngineLogConsolePage::InfoRecordMask};

static unsigned MaskOf(LogCategory category) { return masks[static_cast<int>(category)]; }

EngineLogConsolePage& AddEngineLogPage(IDevConsoleDesigner& designer) {
    auto& page = InternalResources::CreateFromResource<EngineLogConsolePage>("Pages/EngineLogPage");
    designer.AddPage(page);
    designer.AddInitializeAction([&page](IDevConsoleDesigner& ready) { page.Init(ready); });
    return page;
}

void EngineLogConsolePage::Awake() {
    for (LogCategory category : categories) {
        const unsigned mask = MaskOf(category);
        ButtonOf(category)
            .SetValue(IsRecordFilterEnabled(mask))
            .SetBottomText("0")
            .ValueChanged.Add(this,
                              [this, mask](ToolbarToggleButton& button) { ChangeRecordsFilter(mask, button.Value()); });
    }
    // Works as a push button: it is switched off again at once, then the log is cleared.
    _clearButton->ValueChanged.Add(this, [this](ToolbarToggleButton& button) {
        button.SetValue(false);
        Clear();
    });
    _autoscrollButton->SetValue(_autoscroll == AutoscrollMode::Enabled)
        .ValueChanged.Add(this, [this](ToolbarToggleButton& button) {
            SetAutoscroll(button.Value() ? AutoscrollMode::Enabled : AutoscrollMode::DisabledByButton);
            if (button.Value()) ScrollToEnd();
        });
    // Only an active autoscroll changes its mode here. One turned off by the button stays that
    // way, so scrolling can't bring it back.
    _scroll->InitializePotentialDrag.Add(this, [this](engine::PointerData&) {
        if (_autoscroll == AutoscrollMode::Enabled) SetAutoscroll(AutoscrollMode::DisabledByScroll);
    });
    _scroll->Changed.Add(this, &EngineLogConsolePage::OnScrolled);
    // A drag that was pulled past the end reports no further change when it springs back.
    _scroll->EndDrag.Add(this, [this](engine::PointerData&) { OnScrolled(_scroll->NormalizedPosition()); });
    _contentDimensions->Changed.Add(this, &EngineLogConsolePage::OnContentResized);
}

void EngineLogConsolePage::Init(IDevConsoleDesigner& designer) {
    _overlay = &engine::Clone(*_overlayTemplate);
    _overlay->SetName(_overlayTemplate->Name());
    _overlay->Init();
    designer.Overlay().AddWidget(*_overlay);

    _toolbarToggle = &ConsoleUtils::CreateToolbarToggleButton("Log", _toolbarIcon.Get());
    _toolbarToggle->ValueChanged.Add(this,
                                     [this](ToolbarToggleButton& toggle) { SetOverlayVisible(toggle.Value(), true); });
    designer.Dashboard().AddToolbarWidget(*_toolbarToggle);
    // The stored choice wins over the default and is not written back. The overlay and the toggle
    // must both exist by now, as SetOverlayVisible sets them together.
    SetOverlayVisible(ConsoleStateData::GetBool(OverlayVisibleKey, _overlayVisible));

    _cache = LogRecordsCache::Current();
    if (!_cache) return;
    // Paired with DecReference in OnDestroy. Without a cache, Init has already returned and the
    // list stays empty.
    _cache->IncReference();
    ConsoleUtils::StartRoutine(DequeueRecords());
}

void EngineLogConsolePage::OnDestroy() {
    if (_cache) std::exchange(_cache, nullptr)->DecReference();
}

// Records.

engine::Routine EngineLogConsolePage::DequeueRecords() {
    for (; _cache; co_yield engine::NextFrame{}) {
        // In this loop, continue still runs the co_yield, so an empty cache costs one check per
        // frame.
        if (_cache->Count() == 0) continue;
        std::array<int, 3> added{};
        // Limits the work per frame: 600 queued records take three frames, with 256, 256 and 88.
        for (int taken = 0; taken < Capacity; ++taken) {
            std::optional<LogRecord> record = _cache->TryDequeue();
            if (!record) break;
            // A record without a category still gets a row, but is not counted.
            if (const auto category = EngineLogUtils::GetCategory(record->LogType))
                ++added[static_cast<int>(*category)];
            AddRecord(*std::move(record));
        }
        // Updates each counter once per frame, not once per record. Dropped records count too, so
        // a counter can exceed the number of rows.
        for (LogCategory category : categories)
            AddToCount(category, added[static_cast<int>(category)] + _cache->TakeDroppedCount(category));
    }
}

void EngineLogConsolePage::AddRecord(LogRecord record) {
    if (std::ssize(_rows) < Capacity) {
        _rows.emplace_back(&engine::Clone(*_recordViewTemplate, &_scroll->Content()->Owner()));
        _rows.back()->Click.Add(this, [this](LogRecordView& row) { _recordDetailsView->Show(row.Record()); });
    } else {
        // At capacity the oldest row is reused for the newest record. Its place has to change both
        // in the deque and among the siblings, or the display order would differ from _rows. The
        // click handler stays attached and reads the row's record at the time of the click.
        _rows.push_back(_rows.front());
        _rows.pop_front();
        _rows.back()->RectTransform().SetAsLastSibling();
    }
    // Reads LogType before the next line moves the record away.
    _rows.back()->Owner().SetActive(IsRecordMatchFilter(record.LogType));
    _rows.back()->SetRecord(std::move(record));
}

void EngineLogConsolePage::AddToCount(LogCategory category, int added) {
    if (added == 0) return;
    int& count = _counts[static_cast<int>(category)];
    // Clamped, so that a long run can't overflow the counter.
    count = engine::AddClamped(count, added);
    ButtonOf(category).SetBottomText(std::to_string(count));
    if (category == LogCategory::Error) _overlay->ErrorsCounter().Show(count);
    if (category == LogCategory::Warning) _overlay->WarningsCounter().Show(count);
}

ToolbarToggleButton& EngineLogConsolePage::ButtonOf(LogCategory category) const {
    if (category == LogCategory::Error) return *_errorsButton;
    return category == LogCategory::Warning ? *_warningsButton : *_infoButton;
}

void EngineLogConsolePage::Clear() {
    // Records still queued would otherwise turn up as new rows in the next frame.
    if (_cache) _cache->Clear();
    _counts = {};
    for (const auto& row : std::exchange(_rows, {})) engine::DestroyNow(&row->Owner());
    for (LogCategory category : categories) ButtonOf(category).SetBottomText("0");
    // The overlay is null until Init has run.
    if (_overlay) {
        _overlay->ErrorsCounter().Clear();
        _overlay->WarningsCounter().Clear();
    }
}

EngineLogConsolePage& EngineLogConsolePage::ChangeRecordsFilter(unsigned mask, bool enable) {
    // A mask is switched as a whole: enabling warnings turns 19 into 23, and disabling errors then
    // leaves 4.
    const unsigned filter = enable ? _recordsFilter | mask : _recordsFilter & ~mask;
    // An unchanged filter ends here, which spares the walk over all rows and stops a repeated call
    // from a button that already has the right value.
    if (std::exchange(_recordsFilter, filter) == filter) return *this;
    for (LogCategory category : categories) ButtonOf(category).SetValue(IsRecordFilterEnabled(MaskOf(category)));
    for (const auto& row : _rows) row->Owner().SetActive(IsRecordMatchFilter(row->Record().LogType));
    return *this;
}

// The overlay.

void EngineLogConsolePage::SetOverlayVisible(bool visible, bool keep) {
    _overlayVisible = visible;
    if (keep) ConsoleStateData::SetBool(OverlayVisibleKey, visible);
    // Before Init only the field is set, and Init then uses it as the default.
    if (!_overlay) return;
    _overlay->SetVisible(visible);
    _toolbarToggle->SetValue(visible);
}

EngineLogConsolePage& EngineLogConsolePage::SetOverlayVisibleByDefault(bool visible) {
    _overlayVisible = visible;
    return *this;
}

// Scrolling.

void EngineLogConsolePage::SetAutoscroll(AutoscrollMode mode) {
    _autoscroll = mode;
    _autoscrollButton->SetValue(mode == AutoscrollMode::Enabled);
}

void EngineLogConsolePage::OnScrolled(engine::Vector2 position) {
    // Waits for the end of the drag, then resumes only what a scroll had stopped.
    if (_scroll->IsDragging() || _autoscroll != AutoscrollMode::DisabledByScroll) return;
    // A y of 0 is the end of the list. The view must also be within the first tenth sideways, so
    // someone reading the tail of a long line is not pulled back.
    if (position.y > 0 || position.x > 0.1f) return;
    SetAutoscroll(AutoscrollMode::Enabled);
    ScrollToEnd();
}

void EngineLogConsolePage::OnContentResized() {
    // While no line is too long for the page, a sideways swipe turns the page.
    engine::RectTransform& content = *_scroll->Content();
    _scroll->SetHorizontal(content.Width() > _scroll->Viewport().Width());
    // Without sideways scrolling the user could not undo an offset left from a longer line, so it
    // is reset.
    if (!_scroll->IsHorizontal()) content.SetAnchoredPosition({0, content.AnchoredPosition().y});
    if (_autoscroll == AutoscrollMode::Enabled) ScrollToEnd();
}

void EngineLogConsolePage::ScrollToEnd() {
    // Stops any remaining movement first, so it doesn't carry the content away from the end.
    _scroll->StopMovement();
    // Content of 1000 in a viewport of 600 is moved by 400; content that fits stays at 0.
    _scroll->Content()->SetAnchoredPosition(
        {0, std::max(_scroll->Content()->Height() - _scroll->Viewport().Height(), 0.0f)});
}

REGISTER_TYPE(EngineLogConsolePage)

}  // namespace devconsole
