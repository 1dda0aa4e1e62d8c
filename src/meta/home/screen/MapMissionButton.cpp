/*
 * Shows one map object's name and icon and passes a tap on to the listeners of `Click`. Show and
 * Hide scale the button under a common tween id, so each first cancels the other.
 */
#include "meta/home/screen/MapMissionButton.h"

#include "engine/data/Types.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Image.h"
#include "meta/home/map/buttons/MapObjectButtonAnchor.h"
#include "meta/home/map/objects/MapObject.h"
#include "ui/controls/buttons/ZephraButton.h"
#include "ui/localization/LocalizedTextModule.h"

namespace home {

namespace Tweens = engine::Tweens;

void MapMissionButton::Awake() {
    // The object is read at the time of the tap: listeners get the one set last, or null if there
    // is none.
    _button->Clicked.Add(this, [this] { Click(_mapObject.Get()); });
}

MapObject* MapMissionButton::MapObject() const { return _mapObject.Get(); }

void MapMissionButton::SetMapObject(home::MapObject* object) {
    _mapObject = object;
    // With null, the former name and icon stay on the button.
    if (!object) return;
    _text->SetKey(object->NameKey());
    if (object->ButtonAnchor()) _icon->SetSprite(object->ButtonAnchor()->DefaultIcon());
}

bool MapMissionButton::Interactable() const { return _canvasGroup->IsInteractable(); }
void MapMissionButton::SetInteractable(bool interactable) { _canvasGroup->SetInteractable(interactable); }

void MapMissionButton::Show(bool animate) {
    // Also drops a running Hide, whose last step would deactivate the button.
    Tweens::Kill(this);
    Owner().SetActive(true);
    engine::Tween grow =
        Tweens::Scale(GetTransform(), 1, 0.3f).SetEase(engine::Ease::OutBack).SetUnscaled().SetId(this);
    grow.OnComplete(this, [this] { SetInteractable(true); });
    if (!animate) grow.Finish();
}

void MapMissionButton::Hide(bool animate) {
    Tweens::Kill(this);
    // Touches go off before the shrinking starts, while Show turns them on only at full size.
    SetInteractable(false);
    engine::Tween shrink =
        Tweens::Scale(GetTransform(), 0, 0.1f).SetEase(engine::Ease::InQuad).SetUnscaled().SetId(this);
    shrink.OnComplete(this, [this] { Owner().SetActive(false); });
    if (!animate) shrink.Finish();
}

REGISTER_TYPE(MapMissionButton)

}  // namespace home
