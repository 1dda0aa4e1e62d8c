#pragma once

#include "ui/controls/buttons/ZephraButton.h"

#include <vector>

namespace ui {

class TabButton final : public ZephraButton {
public:
    engine::Event<TabButton*> Selected;
    engine::Event<TabButton*> Deselected;
    /// A tap doesn't select it.
    bool IsLocked = false;

    bool IsSelected() const { return _isSelected; }
    void SetSelected(bool selected);

protected:
    void Awake() override;

private:
    bool _isSelected = false;
};

/// The content of a tab; active while the tab is selected.
class TabPage final : public engine::Component, public IZephraUi {
public:
    engine::Event<TabPage*> Selected;
    engine::Event<TabPage*> Deselected;

    bool IsSelected() const { return _isSelected; }
    void SetSelected(bool selected);

    float Alpha() const override;
    void SetAlpha(float alpha) override;
    engine::Transform& GetTransform() const override { return Component::GetTransform(); }

private:
    engine::Ref<engine::CanvasGroup> _group;
    bool _isSelected = false;

    FIELDS(TabPage, _group)
};

/// A row of tabs and a page for each. Nothing is selected until a tab is tapped, or code selects one.
class TabsControl final : public engine::Component, public IZephraUi {  ///< unused
public:
    engine::Event<int> SelectionChanged;

    /// -1 until a tab is selected.
    int SelectedIdx() const { return _selectedIdx; }  ///< unused
    void SetSelectedIdx(int index);

    float Alpha() const override;
    void SetAlpha(float alpha) override;
    engine::Transform& GetTransform() const override { return Component::GetTransform(); }

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnTabSelected(TabButton* tab);
    void Select(int index, bool selected);

    engine::Ref<engine::CanvasGroup> _group;
    std::vector<engine::Ref<TabButton>> _tabs;
    std::vector<engine::Ref<TabPage>> _pages;
    int _selectedIdx = -1;

    FIELDS(TabsControl, _group, _tabs, _pages)
};

}  // namespace ui
