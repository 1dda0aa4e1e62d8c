#pragma once

#include "engine/data/EnumNames.h"
#include "engine/input/Pointer.h"
#include "engine/tasks/Routine.h"
#include "ui/screens/UIScreen.h"

#include <vector>

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

/// A kind of sorting room. The number is the index of its illustration in each step.
enum class SortingTutorialType { Fridge, Cosmetics, Artist, Bakery, Sewing, Wardrobe };
ENUM_NAMES(SortingTutorialType, Fridge, Cosmetics, Artist, Bakery, Sewing, Wardrobe)

/// One illustrated step of the sorting tutorial.
struct SortingTutorialItem {
    engine::Ref<engine::Transform> Content;  ///< one child for each `SortingTutorialType`
    engine::Ref<engine::Transform> Sign;     ///< the verdict on the illustration

    FIELDS(SortingTutorialItem, Content, Sign)
};

/// Explains a kind of sorting room in steps that appear one after another. A tap finishes the current step; a tap after
/// the last one closes the screen.
class SortingTutorialScreen final : public ui::UIScreen<SortingTutorialScreen, SortingTutorialType>,
                                    public engine::IPointerClick {
public:
    using TutorialType = SortingTutorialType;
    using Item = SortingTutorialItem;

    /// False when no step is appearing.
    bool SkipStep();

    void OnPointerClick(engine::PointerData& pointer) override;
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;
    void Close() override;

protected:
    void Awake() override;
    void OnLoaded() override;

private:
    engine::Routine ShowSteps();
    void ShowStep(const Item& item) const;
    void HideSteps();

    engine::Ref<engine::Image> _shade;
    std::vector<Item> _items;
    engine::Ref<engine::Text> _closeText;

    const Item* _currentItem = nullptr;
    bool _interrupted = false;

    FIELDS(SortingTutorialScreen, _shade, _items, _closeText)
};

}  // namespace game
