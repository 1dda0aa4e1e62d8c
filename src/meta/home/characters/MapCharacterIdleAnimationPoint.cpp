/*
 * Stages one visit of a character to an idle point: walk there, change, play the clips, wait,
 * restore. ForceStop does the restoring both at the normal end and after an interruption. The
 * stored character tells it whether there is anything to restore.
 */
#include "meta/home/characters/MapCharacterIdleAnimationPoint.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/core/Errors.h"
#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/tween/TransformTweens.h"
#include "framework/extensions/Chance.h"
#include "game/core/effects/FXManager.h"
#include "game/core/flow/GameManager.h"
#include "meta/city/characters/NavigationController.h"
#include "meta/home/map/objects/SkinnedMapObject.h"

#include <algorithm>

namespace home {

using Outfit = city::CustomerController::Outfit;

static void PlaceAt(const engine::Component& character, const MapPoint& point) {
    character.GetTransform().SetPositionAndRotation(point.Position(), point.Rotation());
}

void MapCharacterIdleAnimationPoint::Initialize(engine::Camera& camera) { _worldCamera = &camera; }

SkinnedMapObject* MapCharacterIdleAnimationPoint::MapObject() const { return Owner().InParents<SkinnedMapObject>(); }

bool MapCharacterIdleAnimationPoint::ContainsAnimation(Animation animation) const {
    return std::ranges::find(_animations, animation) != _animations.end();
}

MapCharacterIdleAnimationPoint::Animation MapCharacterIdleAnimationPoint::GetRandomAnimation() const {
    if (_animations.empty()) throw engine::InvalidOperation("The idle point " + Owner().Path() + " has no animations.");
    return framework::GetRandom(_animations);
}

engine::Routine MapCharacterIdleAnimationPoint::PlayAnimationRoutine(engine::Ref<city::NavigationController> navigation,
                                                                     engine::Ref<city::CustomerController> character) {
    // Drawn before the walk, so a point without animations throws before the character sets off.
    const Animation animation = GetRandomAnimation();
    co_yield navigation->MoveCharacterToRoutine(*character, MapPoint().Position(), -1);

    // Set only on arrival: a visit stopped on the way leaves outfit and position alone.
    _character = character;
    // Done before the jump to the start point, so the puff appears where the character arrived.
    ChangeOutfit(_startTransition.outfit);
    if (_startTransition.point) PlaceAt(*character, *_startTransition.point);
    engine::Tweens::Rotation(character->GetTransform(), MapPoint().Rotation(), 0.5f).SetId(this);
    if (_pinType != MapPointPinType::None && _viewController)
        _pinView = &_viewController->ShowMapPointPin(_pinType, *_worldCamera, *_pinAnchor);
    const float duration = character->RunCustomHomeAnimation(animation);
    for (const ObjectAnimation& prop : _objectAnimations)
        if (prop.clipPlayer && prop.clipPlayer->Owner().IsActiveInHierarchy()) prop.clipPlayer->Play(prop.clip);
    co_yield engine::Seconds{duration};

    character->Stay();
    ForceStop();
}

void MapCharacterIdleAnimationPoint::ForceStop() {
    // The reference is cleared as the pin is handed over, so a second call does not hide it again.
    if (_pinView) _viewController->HideMapPointPin(std::exchange(_pinView, nullptr).Get());
    if (!_character) return;
    // The half-second turn could otherwise still be rotating the character after it is put back.
    engine::Tweens::Kill(this);
    // The start point may lie off the navigation mesh, so the character returns to the point it
    // had walked to.
    if (_startTransition.point) PlaceAt(*_character, MapPoint());
    ChangeOutfit(Outfit::Normal);
    _character = nullptr;
}

/// Only points with an outfit of their own change anything.
void MapCharacterIdleAnimationPoint::ChangeOutfit(Outfit outfit) const {
    // Tests the point's outfit, not the argument, so that the change back to Normal passes too.
    if (_startTransition.outfit == Outfit::Normal) return;
    if (const game::GameManager* manager = game::GameManager::Instance())
        manager->FXManager().PlayEffect(_character->GetCenter(), game::FXType::Big_Poof);
    _character->ApplyOutfit(outfit);
}

REGISTER_TYPE(MapCharacterIdleAnimationPoint)

}  // namespace home
