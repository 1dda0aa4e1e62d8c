#pragma once

#include "devconsole/core/IDevConsole.h"
#include "devconsole/core/dashboard/ConsoleDashboardScroll.h"
#include "engine/core/Event.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"

#include <vector>

namespace devconsole {

class IConsolePage;

/// The full-screen panel of the open console: a toolbar and a row of pages to swipe through.
class ConsoleDashboard final : public engine::Component, public IConsoleDashboardDesigner {
public:
    engine::Event<> CloseConsoleTriggered;

    bool IsOpen() const { return _isOpen; }
    void Open();
    void Close();

    const std::vector<IConsolePage*>& Pages() const { return _pages; }
    void AddPage(IConsolePage& page);
    void AddToolbarWidget(IConsoleDashboardWidget& widget) override;

    int SelectedPageIndex() const { return _selectedPageIndex; }  ///< unused
    /// While closed, only records the page for the first opening.
    void MoveToPage(int index, bool animate);
    void MoveToPage(const IConsolePage& page, bool animate);

protected:
    void Awake() override;

private:
    void OnContentPositionChanged();
    void ShowPageTitle();

    engine::Ref<engine::RectTransform> _toolbar, _pagesRoot;
    engine::Ref<ConsoleDashboardScroll> _scroll;
    engine::Ref<engine::Button> _pageLeftButton, _pageRightButton, _closeButton1, _closeButton2;
    engine::Ref<engine::Text> _pageTitle;
    std::vector<IConsolePage*> _pages;  ///< they live below _pagesRoot
    int _selectedPageIndex = 0;
    bool _isFirstOpen = true;
    bool _isOpen = false;

    FIELDS(ConsoleDashboard, _toolbar, _pagesRoot, _scroll, _pageLeftButton, _pageRightButton, _closeButton1,
           _closeButton2, _pageTitle)
};

}  // namespace devconsole
