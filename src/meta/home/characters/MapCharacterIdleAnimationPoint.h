#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/data/FieldMacros.h"
#include "engine/data/TypeList.h"
#include "engine/tasks/Routine.h"
#include "meta/city/characters/CustomerController.h"
#include "meta/city/characters/ModelAnimations.h"
#include "meta/home/map/points/MapPoint.h"
#include "meta/home/map/points/MapPointsController.h"
#include "meta/home/map/points/MapPointsViewController.h"

#include <vector>

namespace engine {
class Camera;
class ClipPlayer;
}  // namespace engine
namespace city {
class NavigationController;
}

namespace home {

class SkinnedMapObject;

/// A spot beside a map object where a character does something with that object: sits on the sofa, waters the plants,
/// takes a shower. It stands below its object in the scene.
class MapCharacterIdleAnimationPoint final : public engine::Component, public IMapPointView {
public:
    using Companions = engine::TypeList<home::MapPoint>;
    using Animation = city::Home_CustomAnimations;

    /// A clip that a prop plays along with the character.
    struct ObjectAnimation {
        engine::Ref<engine::ClipPlayer> clipPlayer;
        engine::Asset<engine::AnimationClip> clip;

        FIELDS(ObjectAnimation, clipPlayer, clip)
    };
    /// How the character changes for the animation.
    struct StartAnimationTransition {
        city::CustomerController::Outfit outfit = city::CustomerController::Outfit::Normal;
        engine::Ref<home::MapPoint> point;  ///< where the clip starts, also off the navigation mesh; null: right here

        FIELDS(StartAnimationTransition, outfit, point)
    };

    void Initialize(engine::Camera& camera) override;
    void Bind(IMapPointsViewController& viewController) override { _viewController = &viewController; }

    home::MapPoint& MapPoint() const { return *Get<home::MapPoint>(); }
    /// The nearest one above the point, or null.
    SkinnedMapObject* MapObject() const;
    bool ContainsAnimation(Animation animation) const;
    /// Throws InvalidOperation when the point has none.
    Animation GetRandomAnimation() const;

    /// Walks the character here, plays one of the animations, and restores the character.
    engine::Routine PlayAnimationRoutine(engine::Ref<city::NavigationController> navigation,
                                         engine::Ref<city::CustomerController> character);
    /// Call after stopping that routine: hides the pin, and restores the character's outfit and position.
    void ForceStop();

private:
    void ChangeOutfit(city::CustomerController::Outfit outfit) const;

    std::vector<Animation> _animations;
    std::vector<ObjectAnimation> _objectAnimations;
    StartAnimationTransition _startTransition;
    MapPointPinType _pinType = MapPointPinType::None;  ///< shown during the animation
    engine::Ref<engine::Transform> _pinAnchor;

    engine::Ref<engine::Camera> _worldCamera;
    engine::Ref<IMapPointsViewController> _viewController;
    engine::Ref<MapPointPinView> _pinView;
    engine::Ref<city::CustomerController> _character;  ///< from its arrival until it is restored

    FIELDS(MapCharacterIdleAnimationPoint, _animations, _objectAnimations, _startTransition, _pinType, _pinAnchor)
};

}  // namespace home
