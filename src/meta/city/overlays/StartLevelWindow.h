#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

#include <functional>
#include <vector>

namespace engine {
class CanvasGroup;
class RectTransform;
class Text;
}  // namespace engine
namespace game {
class ComplexButton;
}
namespace ui {
class LocalizedTextModule;
class ZephraButton;
}  // namespace ui

namespace city {

class Order;

/// The card of the start-level overlay: room, customer, size, reward and price. VIP orders, and sorting orders that
/// aren't free, are started through the pay button. The level in play goes on without a price.
class StartLevelWindow final : public engine::Component {
public:
    /// Leaves the window hidden.
    void Initialize(std::function<void()> startAction, std::function<void()> closeAction);
    void Show(const Order& order);
    /// Returns the tween that ends last.
    engine::Tween Hide(bool isStarting);

    /// False while the card opens or closes.
    bool IsInteractable() const;
    engine::RectTransform& RectTransform() const;

protected:
    void OnDestroy() override;

private:
    void Fill(const Order& order);
    /// Returns the button that is shown.
    engine::Transform& ShowStartButton(bool isPaid);
    void OnOpened();

    engine::Ref<engine::CanvasGroup> _windowRoot;
    engine::Ref<ui::LocalizedTextModule> _roomName;
    engine::Ref<ui::LocalizedTextModule> _customerName;
    engine::Ref<engine::Transform> _roomSizeRoot;
    std::vector<engine::Ref<engine::SceneObject>> _roomSizeIcons;
    engine::Ref<engine::Transform> _rewardRoot;
    engine::Ref<engine::Transform> _rewardIcon;
    engine::Ref<engine::Text> _rewardAmount;
    engine::Ref<ui::ZephraButton> _closeButton;
    engine::Ref<ui::ZephraButton> _startButton;
    engine::Ref<game::ComplexButton> _paidStartButton;
    engine::Ref<engine::SceneObject> _energyIcon;
    engine::Ref<engine::Text> _energyPrice;

    bool _isSorting = false;

    FIELDS(StartLevelWindow, _windowRoot, _roomName, _customerName, _roomSizeRoot, _roomSizeIcons, _rewardRoot,
           _rewardIcon, _rewardAmount, _closeButton, _startButton, _paidStartButton, _energyIcon, _energyPrice)
};

}  // namespace city
