/*
 * Offers a box's next item in a popup that floats above the box. ShowForBox borrows the front item
 * from the box as a live preview, places the popup and animates it; Hide ends the animations and
 * gives the item back. The remembered parent and scale belong to the borrowed item, and the
 * callback is kept until the popup hides. Showing the popup again first hides it, so no more than
 * one item is on loan.
 */
#include "game/economy/gifts/PremiumBoxPopup.h"

#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layer.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/ScreenSpace.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/controls/ComplexButton.h"
#include "game/hud/screens/ScreenMotion.h"
#include "game/level/items/input/GameplayTouchesBlocker.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/boxes/Box.h"
#include "meta/home/map/HomeMap.h"
#include "ui/screens/UIScreenLayout.h"
#include "ui/services/UserInputService.h"

#include <algorithm>
#include <utility>

namespace game {

using engine::Vector2;
using engine::Vector3;

static void SetRenderersLayer(const Stuff& stuff, int layer) {
    for (const engine::Renderer* renderer : stuff.Owner().AllBelow<engine::Renderer>(true))
        renderer->Owner().SetLayer(layer);
}

void PremiumBoxPopup::Awake() {
    _button->UseCompleted.Add(this,
                              [this](ComplexButton&, ButtonContainerBase&, bool isPaid) { OnUseCompleted(isPaid); });
    _tapDetector->Tap.Add(this, &PremiumBoxPopup::Hide);
    _close->Clicked.Add(this, &PremiumBoxPopup::Hide);
}

void PremiumBoxPopup::OnEnable() {
    // The order of the next screen, which lies in front because it is nearer to the camera.
    engine::Canvas::Of(Owner())->SetSortingOrder(ui::UIScreenLayout::GetMaxOrder() + 1);
    // Registered while the popup is active, and removed in OnDisable, so that the back button
    // reaches the popup only while it shows.
    if (auto* input = ui::UserInputService::Instance()) input->AddBackButtonHandler(*this);
}

void PremiumBoxPopup::OnDisable() {
    if (auto* input = ui::UserInputService::Instance()) input->RemoveBackButtonHandler(*this);
}

void PremiumBoxPopup::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    args.Suppress();
    Hide();
}

void PremiumBoxPopup::ShowForBox(Box& box, const engine::Canvas& canvas, std::function<void(bool)> onClosed) {
    // Gives back an item still on loan from an earlier box and drops that box's callback, so it
    // has to come before the new one is stored.
    Hide();
    _onClosed = std::move(onClosed);
    // Without a current level the box stands on the home map, which changes the ad placement, the
    // tracked scene and the camera used to place the popup.
    const Level* level = Level::Current();
    const char* placement = level ? "ad_rewarded_premium_box" : "ad_rewarded_partner_box";
    _button->Initialize(placement, placement);
    AnalyticsHelper::TrackVipBoxTap(level ? GameManager::Instance()->CurrentLevelScene() : "H1-Living-Room",
                                    box.Name());

    // The preview is measured at full size.
    GetTransform().SetLocalScale(Vector3::One);
    _preview->SetLocalScale(Vector3::One);
    Owner().SetActive(true);
    _tapDetector->Owner().SetActive(true);
    // The check for an empty box also guards the access to its first item below.
    const bool hasPreview =
        GameSettings::Instance().EnablePremiumBoxPreview && box.ShowPremiumStuffPreview && !box.IsEmpty();
    _preview->Owner().SetActive(hasPreview);
    _icon->Owner().SetActive(!hasPreview);
    if (hasPreview) ShowInPreview(*box.Stuff().front());

    PlaceAbove(box, level ? *level->RoomCamera()->RealCamera : *box.Owner().InParents<home::HomeMap>()->Camera(),
               canvas);
    // Comes last, because it shrinks the popup to its starting scale, and the steps before it
    // measure at full size.
    AnimateIn();
}

void PremiumBoxPopup::PlaceAbove(const Box& box, const engine::Camera& camera, const engine::Canvas& canvas) {
    const engine::Bounds bounds = box.GetVisibleBounds();
    // One world unit above the top of the visible bounds.
    const Vector3 above = bounds.Center + Vector3::Up * (bounds.Extents().y + 1);
    const Vector2 wanted = framework::WorldSpaceToCanvasSpace(camera, canvas, above).XY();

    // Above a box at the screen's edge the popup stays whole, and clear of the counters.
    engine::RectTransform& popup = RectOf(*this);
    // Half the canvas less a margin of 64 at the sides and 160 at top and bottom, counted from the
    // centre.
    const Vector2 reach = canvas.Rect().Size() / 2 - Vector2{64, 160};
    // The popup's extent on either side of its pivot, so that the limits hold for its edges and
    // not just for the pivot.
    const Vector2 before = popup.Size() * popup.Pivot(), behind = popup.Size() - before;
    // On a canvas 1080 wide the reach is 476. A popup 400 wide with its pivot in the middle may
    // then stand between -276 and 276; a wanted 500 becomes 276, and its right edge ends at 476.
    popup.SetAnchoredPosition(Min(Max(wanted, before - reach), reach - behind));
}

void PremiumBoxPopup::AnimateIn() {
    const GameSettings& settings = GameSettings::Instance();
    // The steps multiply the configured delay: at 0.1 seconds the preview starts at 0.1, icon and
    // text at 0.2, the button at 0.3 and the close button at 0.4.
    const auto popIn = [&](const engine::Component& part, float steps) {
        ScreenMotion::PopIn(this, part, settings.OpenElementTime, steps * settings.OpenElementDelay);
    };
    popIn(*_preview, 1);
    popIn(*_icon, 2);
    popIn(*_text, 2);
    popIn(*_button, 3);
    popIn(*_close, 4);

    engine::Transform& popup = GetTransform();
    popup.SetLocalScale(settings.OpenStartScale);
    engine::Sequence::New()
        .Append(engine::Tweens::Scale(popup, settings.OpenScale1, settings.OpenScale1Time)
                    .SetEase(settings.OpenScale1Easing))
        .Append(engine::Tweens::Scale(popup, settings.OpenScale2, settings.OpenScale2Time)
                    .SetEase(settings.OpenScale2Easing))
        .SetUnscaled()
        .SetId(this);
}

// An unpaid result leaves the popup open with its callback in place, so the player can try again.
void PremiumBoxPopup::OnUseCompleted(bool isPaid) {
    // A copy, since Hide clears the member before the call.
    const auto onClosed = _onClosed;
    // Hiding deactivates the previewed item, so it has to come before the callback hands that item out.
    if (isPaid) Hide();
    if (onClosed) onClosed(isPaid);
}

// Drops the callback without calling it, so closing the popup by hand reports nothing.
// Deactivating the owner also leads to OnDisable, which unregisters the back button.
void PremiumBoxPopup::Hide() {
    _onClosed = nullptr;
    engine::Tweens::Kill(this);
    ReturnPreviewStuff();
    _tapDetector->Owner().SetActive(false);
    Owner().SetActive(false);
}

void PremiumBoxPopup::ShowInPreview(Stuff& stuff) {
    engine::Transform& model = stuff.GetTransform();
    _previewStuff = &stuff;
    // Remembered before the item moves to the preview; ReturnPreviewStuff needs both values.
    _stuffInitialParent = model.Parent();
    _stuffInitialScale = model.LocalScale();
    stuff.Owner().SetActive(true);
    stuff.RotateToPossibleRotation(0);
    model.RotateInWorld(Vector3::Up, -45);
    model.RotateInWorld(Vector3::Right, -22);
    model.SetParent(_preview.Get());
    // Moving below the preview may alter the local scale. It is reset so that the measured size
    // belongs to the known scale that is multiplied below.
    model.SetLocalScale(_stuffInitialScale);

    const auto corners = _preview->WorldCorners();
    const Vector3 size = stuff.GetVisibleBounds().Size;
    // The larger of width and height fills 90% of the preview's width: 200 wide and a model of 2
    // by 3 give a factor of 60, which makes the height 180.
    model.SetLocalScale(_stuffInitialScale * (0.9f * (corners[2].x - corners[0].x) / std::max(size.x, size.y)));
    const engine::Bounds bounds = stuff.GetVisibleBounds();
    // Leads from the middle of the model's base, at its back, to its pivot, so the offset below
    // counts from the base wherever the pivot lies.
    const Vector3 fromBase = model.Position() - Vector3{bounds.Center.x, bounds.Min().y, bounds.Max().z};
    model.SetLocalPosition(fromBase + Vector3{0, -45, -1});
    SetRenderersLayer(stuff, engine::Layer::UI);
}

void PremiumBoxPopup::ReturnPreviewStuff() {
    // Cleared at once, so a repeated Hide finds nothing to return.
    const engine::Ref<Stuff> stuff = std::exchange(_previewStuff, nullptr);
    if (!stuff) return;
    stuff->Owner().SetActive(false);
    // The box has gone with its level.
    if (!_stuffInitialParent) return Destroy(&stuff->Owner());
    stuff->GetTransform().SetParent(_stuffInitialParent.Get(), false);
    // The item goes back to its parent's origin and its first rotation, not to a remembered pose;
    // it stays inactive until the box hands it out.
    stuff->GetTransform().SetLocalPosition(Vector3::Zero);
    stuff->GetTransform().SetLocalScale(_stuffInitialScale);
    stuff->RotateToPossibleRotation(0);
    // Undoes the switch to the UI layer made for the preview.
    SetRenderersLayer(*stuff, engine::Layer::Stuff);
}

REGISTER_TYPE(PremiumBoxPopup)

}  // namespace game
