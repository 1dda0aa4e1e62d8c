/*
 * Builds a row with one icon per selectable language and slides it so that the chosen icon is in
 * the middle. A button moves the target index by one and starts a tween from wherever the row is.
 * The index may leave the list during the slide; the finished tween wraps it and passes the
 * language to the handler.
 */
#include "game/core/language/LanguageSelectionController.h"

#include "engine/data/Types.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "game/core/language/LocalizationServiceHandler.h"

#include <cmath>

namespace game {

REGISTER_TYPE(LanguageSelectionController)

void LanguageSelectionController::Initialize(std::shared_ptr<LocalizationServiceHandler> handler) {
    _handler = std::move(handler);
    const auto& languages = _handler->GetSupportedCultureResources();
    Owner().SetActive(_handler->IsCurrentCultureSwitchAvailable() && !languages.empty());
    // A hidden carousel gets no icons and no button handlers.
    if (!Owner().IsActive()) return;

    _elementsCount = static_cast<int>(languages.size());
    const auto add = [this](const LocalizationServiceCultureResource& language) {
        engine::Image& element = engine::Clone(*_elementTemplate, &_layoutGroup->Owner());
        element.SetSprite(language.cultureIcon.Get());
        element.Owner().SetActive(true);
    };
    for (const LocalizationServiceCultureResource& language : languages) add(language);
    add(languages.front());  // the first language again, so that the row can wrap around

    _selectedIndex = _handler->CurrentCultureIndex();
    _position = static_cast<float>(_selectedIndex);
    Show(_position);
    _leftSwitchControl->Clicked.Add(this, &LanguageSelectionController::SelectPreviousElement);
    _rightSwitchControl->Clicked.Add(this, &LanguageSelectionController::SelectNextElement);
}

void LanguageSelectionController::Show(float position) {
    const float width = _elementTemplate->Rect().Width();
    // The distance from the row's left edge to the centre of the icon at `position`: with padding
    // 10, width 100 and spacing 20, position 2 gives 10 + 50 + 240 = 300.
    const float offset =
        static_cast<float>(_layoutGroup->Padding().Left) + width / 2 + position * (width + _layoutGroup->Spacing());
    engine::RectTransform& row = _layoutGroup->Rect();
    row.SetAnchoredPosition({-offset, row.AnchoredPosition().y});
}

void LanguageSelectionController::TurnTo(int index) {
    _selectedIndex = index;
    engine::Tweens::Kill(this);
    const auto round = static_cast<float>(_elementsCount);
    const auto turn = [this, round](float position) {
        _position = position;
        // Only the shown position is wrapped: with 4 languages, -0.25 shows as 3.75, between the
        // last icon and the copy of the first.
        Show(position - round * std::floor(position / round));
    };
    engine::Tweens::To(
        this, [this] { return _position; }, turn, static_cast<float>(index), 0.3f)
        .SetEase(engine::Ease::InOutSine)
        .SetUnscaled()
        .SetId(this)
        .OnComplete(this, [this] {
            // The remainder of a negative number isn't positive in C++, hence the added count:
            // with 4 languages, -1 becomes 3 and 4 becomes 0.
            _selectedIndex = (_selectedIndex % _elementsCount + _elementsCount) % _elementsCount;
            _position = static_cast<float>(_selectedIndex);
            _handler->SetCurrentCulture(_selectedIndex);
        });
}

}  // namespace game
