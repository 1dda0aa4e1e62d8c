#pragma once

#include "meta/city/orders/Order.h"
#include "meta/city/overlays/CharacterOverlay.h"
#include "meta/city/overlays/StartLevelWindow.h"

#include <functional>
#include <memory>

namespace engine {
class Image;
}

namespace city {

/// Where the player started a level from. Analytics get the number.
enum class StartSource { PlayButton = 0, Pin = 1, Gallery = 2 };

/// The overlay that presents an order: its customer walks in, and a window offers to start the level. A start takes
/// the energy; the screen that opened the overlay then loads the level. The template is `city/StartLevel`.
class StartLevelControl final : public CharacterOverlay {
public:
    /// Gets the order to start at the moment of its payment, or null once a cancelled overlay has closed.
    using Callback = std::function<void(const std::shared_ptr<Order>& order, StartSource source)>;

    void Initialize(engine::Canvas& canvas) override;
    void Show(std::shared_ptr<Order> order, StartSource source, Callback callback);
    /// Null cancels. After a start the customer stays until the screen closes.
    void Close(std::shared_ptr<Order> order);

private:
    const engine::RectTransform* Window() const override;
    void Cancel() override { Close(nullptr); }
    void OnStartButtonClicked();

    engine::Ref<engine::Image> _shade;
    engine::Ref<engine::Transform> _customerFromPoint;
    engine::Ref<engine::Transform> _customerToPoint;
    engine::Ref<StartLevelWindow> _defaultWindow;
    engine::Ref<StartLevelWindow> _vipWindow;
    engine::Ref<StartLevelWindow> _sortingWindow;

    float _shadeAlpha = 1;
    std::shared_ptr<Order> _order;
    StartSource _source = StartSource::PlayButton;
    Callback _callback;
    engine::Ref<StartLevelWindow> _window;
    engine::Ref<CustomerController> _customer;

    FIELDS(StartLevelControl, _shade, _customerFromPoint, _customerToPoint, _defaultWindow, _vipWindow, _sortingWindow)
};

}  // namespace city
