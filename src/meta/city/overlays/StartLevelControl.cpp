/*
 * Runs the overlay around one order at a time, from the customer's entrance to the answer given to
 * the caller. Show picks one of three windows and stores the callback. The start button asks the
 * energy controller for payment and closes with the order, while cancelling closes with null.
 * Close then answers at once for a paid order, or after the customer has walked out for a
 * cancelled one.
 */
#include "meta/city/overlays/StartLevelControl.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/energy/EnergyController.h"
#include "meta/city/characters/PredefinedCustomerController.h"

namespace city {

using engine::Ease;
namespace Tweens = engine::Tweens;

void StartLevelControl::Initialize(engine::Canvas& canvas) {
    // The designed alpha has to be read here, because Show sets the shade to 0 and fades it back
    // up to this value.
    _shadeAlpha = _shade->Alpha();
    for (const auto& window : {_defaultWindow, _vipWindow, _sortingWindow})
        window->Initialize([this] { OnStartButtonClicked(); }, [this] { Cancel(); });
    CharacterOverlay::Initialize(canvas);
}

void StartLevelControl::Show(std::shared_ptr<Order> order, StartSource source, Callback callback) {
    // The previous order may have used another of the three windows, which would otherwise stay
    // active beside the new one.
    if (_window) _window->Owner().SetActive(false);
    Open();
    _order = std::move(order);
    _source = source;
    _callback = std::move(callback);
    // Sorting is tested first, so an order that is both sorting and VIP gets the sorting window.
    _window = _order->IsSorting() ? _sortingWindow : _order->IsVip() ? _vipWindow : _defaultWindow;

    _shade->SetAlpha(0);
    Tweens::Fade(*_shade, _shadeAlpha, 0.3f).SetEase(Ease::OutQuad).SetUnscaled().SetId(this);
    _customer = &CreateCharacter(_order->Customer(), StandPoint(*_customerFromPoint), engine::Vector3::Right);
    WalkIn(*_customer, StandPoint(*_customerToPoint), CustomerState::Reaction);
    _window->Show(*_order);
}

void StartLevelControl::Close(std::shared_ptr<Order> order) {
    Tweens::Kill(this);
    Tweens::Fade(*_shade, 0, 0.5f).SetEase(Ease::OutQuad).SetUnscaled().SetId(this);
    _window->Hide(order != nullptr);
    const auto answer = [this, order] {
        // The callback is cleared before it is called, so it runs at most once per Show, and a
        // callback that calls Show again keeps the new one it stores.
        if (const Callback callback = std::exchange(_callback, nullptr)) callback(order, _source);
    };
    // The level is paid for, and has to be in the save from this moment.
    if (order) return answer();
    WalkOut(*_customer, StandPoint(*_customerFromPoint)).OnComplete(this, [this, answer] {
        Dismiss();
        answer();
    });
}

void StartLevelControl::OnStartButtonClicked() {
    // A video can end after the window has begun to close.
    if (!_window->IsInteractable()) return;
    game::EnergyController& energy = game::GameManager::Instance()->EnergyController();
    // An unfinished order was started before, so going on with it asks for 0 energy.
    energy.TryStartLevel(_order->IsUnfinished() ? 0 : _order->OrderPrice, _order->IsVip(), [this](bool isPaid) {
        if (isPaid) Close(_order);
    });
}

const engine::RectTransform* StartLevelControl::Window() const {
    return _window->IsInteractable() ? &_window->RectTransform() : nullptr;
}

REGISTER_TYPE(StartLevelControl)

}  // namespace city
