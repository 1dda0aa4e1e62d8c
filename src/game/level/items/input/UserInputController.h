#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "game/level/items/input/GameplayInputActions.h"

#include <memory>

namespace engine {
class Camera;
}
namespace ui {
class CameraScrollArea;
}

namespace game {

class IClickable;
class RoomCamera;
class Stuff;

/// Recognizes the gesture of up to two fingers in a room: a tap, a click, an item drag, or a pan or pinch of the view.
/// Positions are pixels.
class UserInputController final : public engine::Component {
public:
    enum class UserInputType { None = 0, DragStuff = 1, DragCameraOrClick = 2, ZoomCamera = 3 };

    engine::Event<engine::Vector2> DoubleTap;

    UserInputType TouchType() const { return _detectedType; }
    /// While disabled, a touch on an item drags the view.
    void SetStuffDragEnabled(bool enabled) { _enableStuffDrag = enabled; }
    /// While disabled, gestures are still recognized, but the camera doesn't move.
    void SetCameraDragAndZoomEnabled(bool enabled) { _enableCameraDragAndZoom = enabled; }
    /// Misplaced items get priority in hit testing.
    bool EnableInvalidStuffMode = false;

    /// Starts a drag as if the finger had just come down on the item; boxes use it to hand items out.
    void EmulateStartDragStuff(Stuff& stuff, engine::Vector2 screenPosition);
    /// Puts down the item that a finger holds, if there is one.
    void StopDragStuff();

protected:
    void OnEnable() override;
    void OnDisable() override;
    void Start() override;
    void Update() override;

private:
    void OnFirstFingerDown(engine::InputAction&);
    void OnFirstFingerUp(engine::InputAction&);
    void OnSecondFingerDown(engine::InputAction&);
    void OnSecondFingerUp(engine::InputAction&);
    static void CompleteStage(int variant);

    bool TakeInvalidStuff(engine::Vector2 finger);
    bool TakeTap(engine::Vector2 finger);
    bool IsOverRoomButton(engine::Vector2 finger) const;
    bool TakeClick(engine::Vector2 finger);
    Stuff* FindStuff(engine::Vector2 finger) const;
    void StartDragStuff(Stuff& stuff, engine::Vector2 finger);
    void StartDragCamera(engine::Vector2 finger);
    void Release(engine::Vector2 finger);
    bool IsFar(engine::Vector2 a, engine::Vector2 b) const;
    engine::Vector3 FingerOffset() const;
    RoomCamera* MovableCamera() const;  ///< null while camera control is off

    std::unique_ptr<GameplayInputActions> _input;
    UserInputType _detectedType = UserInputType::None;
    engine::Ref<engine::Camera> _camera;
    engine::Ref<RoomCamera> _moveZoomCamera;
    engine::Ref<ui::CameraScrollArea> _homeScreenScrollArea;  ///< the home's map, which replaces the room camera
    float _maxTapOrClickDistance = 20;                        ///< in pixels of a 1080 by 1920 screen
    bool _enableStuffDrag = true;
    bool _enableCameraDragAndZoom = true;

    engine::Vector2 _touchStart;
    engine::Ref<IClickable> _clickable;
    engine::Ref<Stuff> _draggedStuff;
    double _dragStartTime = 0;
    engine::Vector2 _lastTapPosition;
    double _lastTapTime = -1;

    FIELDS(UserInputController, _camera, _homeScreenScrollArea, _maxTapOrClickDistance)
};

}  // namespace game
