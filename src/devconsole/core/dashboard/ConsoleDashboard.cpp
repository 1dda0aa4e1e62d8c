/*
 * Runs the paged panel of the console. The page buttons and outside callers ask the scroll to snap
 * to a cell, and the scroll answers through ContentPositionChanged, from which the selected index
 * and the title are derived. Pages have to be added before Open for the page buttons to take them
 * into account.
 */
#include "devconsole/core/dashboard/ConsoleDashboard.h"

#include "devconsole/widgets/IConsoleWidget.h"
#include "engine/data/Types.h"
#include "engine/maths/Vector.h"
#include "engine/ui/layout/Layout.h"

#include <algorithm>
#include <string>
#include <utility>

namespace devconsole {

void ConsoleDashboard::Awake() {
    _scroll->ContentPositionChanged.Add(this, &ConsoleDashboard::OnContentPositionChanged);
    _pageLeftButton->Clicked.Add(this, [this] { MoveToPage(_selectedPageIndex - 1, true); });
    _pageRightButton->Clicked.Add(this, [this] { MoveToPage(_selectedPageIndex + 1, true); });
    for (const auto& button : {_closeButton1, _closeButton2})
        button->Clicked.Add(this, [this] { CloseConsoleTriggered(); });
}

void ConsoleDashboard::Open() {
    for (const auto& button : {_pageLeftButton, _pageRightButton}) button->Owner().SetActive(_pages.size() > 1);
    Owner().SetActive(true);
    // Has to be set before MoveToPage below, which otherwise would only record the index and not
    // scroll.
    _isOpen = true;
    // Reads and clears the flag in one step, so later openings stop here and leave the scroll as
    // it was.
    if (!std::exchange(_isFirstOpen, false)) return;
    // The snap depends on the cell size, so the layout of the newly active panel is brought up to
    // date first.
    engine::Layout::UpdateAll();
    MoveToPage(_selectedPageIndex, false);
    // Shows the title even if the snap had nothing to move, as with page 0.
    OnContentPositionChanged();
}

void ConsoleDashboard::Close() {
    _isOpen = false;
    Owner().SetActive(false);
}

void ConsoleDashboard::AddPage(IConsolePage& page) {
    // Only the pointer is kept, so the page must outlive its use here. The order of adding gives
    // the page index.
    _pages.push_back(&page);
    page.RectTransform().SetParent(_pagesRoot.Get(), false);
    page.RectTransform().SetLocalScale(engine::Vector3::One);
}

void ConsoleDashboard::AddToolbarWidget(IConsoleDashboardWidget& widget) {
    widget.RectTransform().SetParent(_toolbar.Get(), false);
}

void ConsoleDashboard::MoveToPage(int index, bool animate) {
    if (_isOpen)
        _scroll->SnapToCell({index, 0}, animate);
    else
        _selectedPageIndex = index;
}

void ConsoleDashboard::MoveToPage(const IConsolePage& page, bool animate) {
    // Pages are compared by address, and one that was never added is ignored.
    if (const auto found = std::ranges::find(_pages, &page); found != _pages.end())
        MoveToPage(static_cast<int>(found - _pages.begin()), animate);
}

void ConsoleDashboard::OnContentPositionChanged() {
    _selectedPageIndex = _scroll->GetCellIndex(_scroll->ContentPosition()).x;
    ShowPageTitle();
}

void ConsoleDashboard::ShowPageTitle() {
    // With no pages even index 0 is out of range, and the title stays as it is.
    if (_selectedPageIndex < 0 || _selectedPageIndex >= std::ssize(_pages)) return;
    const std::string& title = _pages[_selectedPageIndex]->Title();
    const std::string number = std::to_string(_selectedPageIndex + 1) + " / " + std::to_string(_pages.size());
    // The first of three pages shows "1 / 3", or "Log   1 / 3" if its title is "Log".
    _pageTitle->SetValue(title.empty() ? number : title + "   " + number);
}

REGISTER_TYPE(ConsoleDashboard)

}  // namespace devconsole
