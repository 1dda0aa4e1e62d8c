#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Color.h"
#include "engine/scene/Component.h"

#include <string>

namespace engine {
class Image;
}

namespace ui {
class ZephraButton;
}

namespace game {

class ComplexButton;
class ICustomizable;

/// One cell of the `CustomizePanel`. A *rewarded* cell shows a pay button until it has been paid for once; the save
/// remembers that for good.
class CustomizePanelItem final : public engine::Component {
public:
    engine::Event<CustomizePanelItem&> OnSelect;
    engine::Event<CustomizePanelItem&> OnApply;

    void SetCustomizable(const ICustomizable& owner);
    /// Pops the cell in.
    void Show(float duration, float delay);
    void Select() { ShowState(true); }
    void Deselect() { ShowState(false); }
    /// Destroys the icon in the cell.
    void Clear();

    engine::Transform& ContentContainer() const { return *_content; }
    /// The edge of the square that an icon may fill, in the cell's own units.
    float ContentSize() const;

protected:
    void Awake() override;

private:
    bool IsRewardedFor(const ICustomizable& owner) const;
    void ShowState(bool isSelected);
    void SelectAndApply();

    engine::Ref<ComplexButton> _adButton;
    engine::Ref<ui::ZephraButton> _bgButton, _selectButton, _applyButton;
    engine::Ref<engine::Image> _bg;
    engine::Ref<engine::Transform> _content;
    int _vIndex = 1;  ///< the cell's number, from 1
    engine::Color _defaultColor = engine::Color::White, _selectedColor = engine::Color::Yellow;

    std::string _rewardWasGrantedKey;
    bool _showRewardButton = false;

    FIELDS(CustomizePanelItem, _adButton, _bgButton, _selectButton, _applyButton, _bg, _content, _vIndex, _defaultColor,
           _selectedColor)
};

}  // namespace game
