/*
 * Keeps at most one tab selected, together with the page at the same index. A tap on an unlocked
 * tab raises its Selected event; TabsControl turns the tab into an index, deselects the former
 * pair, selects the new one and raises SelectionChanged. Code can enter the same path through
 * SetSelectedIdx.
 */
#include "ui/controls/buttons/TabsControl.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"

#include <algorithm>

namespace ui {

REGISTER_TYPE(TabButton)
REGISTER_TYPE(TabPage)
REGISTER_TYPE(TabsControl)

void TabButton::Awake() {
    Clicked.Add(this, [this] {
        if (!IsLocked) SetSelected(true);
    });
}

void TabButton::SetSelected(bool selected) {
    // A tapped tab is selected again by the control that hears its event; this return ends that
    // round.
    if (std::exchange(_isSelected, selected) == selected) return;
    (selected ? Selected : Deselected)(this);
}

void TabPage::SetSelected(bool selected) {
    if (std::exchange(_isSelected, selected) == selected) return;
    // Done before the event, so handlers of Selected find the page already active.
    Owner().SetActive(selected);
    (selected ? Selected : Deselected)(this);
}

float TabPage::Alpha() const { return _group->Alpha(); }
void TabPage::SetAlpha(float alpha) { _group->SetAlpha(alpha); }

void TabsControl::Awake() {
    // One index serves both lists, so a tab without a page would make at() throw in Select.
    if (_tabs.size() == _pages.size()) return;
    engine::Log::Error("TabsControl (" + Name() + "): Tabs and Pages don't match!", this);
    SetEnabled(false);
}
void TabsControl::OnEnable() {
    for (const auto& tab : _tabs) tab->Selected.Add(this, &TabsControl::OnTabSelected);
}
void TabsControl::OnDisable() {
    for (const auto& tab : _tabs)
        if (tab) tab->Selected.Remove(this, &TabsControl::OnTabSelected);
}

void TabsControl::OnTabSelected(TabButton* tab) {
    SetSelectedIdx(static_cast<int>(std::ranges::find(_tabs, tab) - _tabs.begin()));
}

void TabsControl::SetSelectedIdx(int index) {
    if (index == _selectedIdx) return;
    if (_selectedIdx >= 0) Select(_selectedIdx, false);
    // Must be set before Select: the tab raises Selected there, which leads back into this method
    // and has to find the index already current.
    _selectedIdx = index;
    Select(index, true);
    SelectionChanged(index);
}

void TabsControl::Select(int index, bool selected) {
    _tabs.at(static_cast<std::size_t>(index))->SetSelected(selected);
    _pages.at(static_cast<std::size_t>(index))->SetSelected(selected);
}

float TabsControl::Alpha() const { return _group->Alpha(); }
void TabsControl::SetAlpha(float alpha) { _group->SetAlpha(alpha); }

}  // namespace ui
