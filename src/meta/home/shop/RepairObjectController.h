#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"
#include "game/core/data/Currency.h"
#include "ui/screens/BackButtonController.h"

#include <functional>

namespace engine {
class CanvasGroup;
class Text;
}  // namespace engine
namespace ui {
class ZephraButton;
}

namespace home {

class RepairableMapObject;

/// The repair panel: a small window that sells the repair of a broken map object for gems.
class RepairObjectController final : public engine::Component,
                                     public ui::IBackButtonHandler,
                                     public engine::IPointerClick {
public:
    using Callback = std::function<void(bool repaired)>;

    engine::Event<game::Currency> NotEnoughMoney;

    /// The callback comes as soon as the panel begins to close; never, when the panel is destroyed first.
    void Show(RepairableMapObject& object, Callback callback);
    void Close() { Finish(false); }
    /// Null unless the panel is open.
    RepairableMapObject* MapObject() const;

    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;
    void OnPointerClick(engine::PointerData& pointer) override;

protected:
    void Awake() override;

private:
    void SetVisible(bool visible);
    void OnPurchaseClicked();
    void Finish(bool repaired);

    engine::Ref<engine::CanvasGroup> _rootCanvasGroup;  ///< interactable while open, blocks touches while visible
    engine::Ref<engine::CanvasGroup> _windowCanvasGroup;
    engine::Ref<ui::ZephraButton> _closeButton, _purchaseButton;
    engine::Ref<engine::Text> _priceView;

    engine::Ref<RepairableMapObject> _mapObject;
    Callback _callback;
    int _price = 0;

    FIELDS(RepairObjectController, _rootCanvasGroup, _windowCanvasGroup, _closeButton, _purchaseButton, _priceView)
};

}  // namespace home
