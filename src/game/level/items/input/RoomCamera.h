#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/images/Texture.h"
#include "engine/maths/Geometry.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

namespace game {

class Room;
class Stuff;

/// The camera rig of a level, which shows one room at a time. Fingers pan it within the room, and zoom it within a
/// range to which it springs back; stages can move it. Screen positions are pixels.
class RoomCamera final : public engine::Component {
public:
    static constexpr float DefaultMinOrtoSize = 6;
    static constexpr float DefaultOrtoSize = 10;
    static constexpr float DefaultMaxOrtoSize = 15;

    engine::Ref<engine::Camera> RealCamera;
    bool StaticCamera = false;     ///< neither moves nor zooms by itself
    bool AdaptToFixWidth = false;  ///< a static one still shows the full width on narrow screens
    /// The default zoom shows the whole room on any screen, instead of being `DefaultOrtoSize`.
    bool DefaultZoomFitsRoom = false;
    float distanceFromRoomCenter = 15;
    engine::Vector2 ExtraVisibleArea;  ///< how far past the room it may look for now

    engine::Event<engine::Camera&> CameraUpdated;  ///< it has moved

    float InvalidStuffOutlineWidth() const { return _invalidStuffOutlineWidth; }
    float EmojiScale() const { return _emojiScale; }
    const engine::Plane& CameraPlane() const { return _cameraPlane; }
    engine::Texture* RoomPhoto() const { return _roomPhoto.Get(); }  ///< unused

    // Rooms. Each remembers how it was last looked at.
    void SetCameraToRoom(Room& room, bool updateMaxZoomToFitRoom);
    void SaveRoomCameraProperties(Room& room) const;
    void RestoreDefaultZoomProperties();
    /// The smallest orthographic size that shows all of the current room.
    float WholeRoomSize() const;

    // Looking at things, at once or over some seconds. Clamped: not past the room's edge.
    void LookAt(const Stuff& stuff);
    void LookAt(const engine::Vector3& point, bool clampOffset);
    void LookAtWithAnimation(const engine::Vector3& point, float duration, bool clampOffset);
    void ZoomWithAnimation(float size, float duration);
    void LookAtAndZoomWithAnimation(const engine::Vector3& point, float size, float duration);
    void ZoomToFitRoomBounds(float duration);
    void LookToCenterWithDefaultZoom(float duration);
    void StartFollowTransformMode(const engine::Transform& target, const engine::Vector3& offset);
    void StopFollowTransformMode() { _followed = nullptr; }

    // Fingers.
    void DragCameraStart(engine::Vector2 finger);
    void DragCamera(engine::Vector2 finger);
    void ZoomCameraStart(engine::Vector2 fingerA, engine::Vector2 fingerB);
    void ZoomCameraUpdate(engine::Vector2 fingerA, engine::Vector2 fingerB);
    void ToggleMaxMinScale(engine::Vector2 finger);
    /// Near the screen's edge an item that is being dragged takes the view with it.
    void MoveCameraIfNeededWhileDragStuff(engine::Vector2 finger);
    /// Call in every frame without a gesture, for inertia, springing back and animated moves.
    void UpdateWhileNoUserInput();

    /// A square screenshot with all of the room and some space around it. The camera owns it until the next call.
    engine::Texture& MakeRoomPhoto(const engine::Vector3& cameraOffset);

    /// Per axis, how far a point of the screen (0 to 1) lies outside a margin.
    static engine::Vector2 ViewportOffsetToFit(engine::Vector2 viewportPosition, float margin);  ///< unused

protected:
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    bool CanMove() const { return !StaticCamera && RealCamera; }
    float Aspect() const;
    float WorldPerPixel() const;
    engine::Vector3 PointAtScreenCenter() const;
    engine::Vector2 OffsetOf(const engine::Vector3& point) const;
    engine::Vector2 ClampOffset(engine::Vector2 offset) const;
    void SetSize(float size);
    void SetOffset(engine::Vector2 offset);
    void SetPosition(const engine::Vector3& position);
    void GrantExtraAreaFor(float seconds);

    engine::Ref<Room> _room;
    float _framedAspect = 0;  ///< the screen's, when the room was framed
    engine::Bounds _roomBB;   ///< in the camera's plane; its centre is the rig's position for the middle of the room
    float _minOrtoSize = DefaultMinOrtoSize, _maxOrtoSize = DefaultMaxOrtoSize;
    engine::Vector2 _maxMove;
    engine::Vector2 _offset;  ///< from the middle of the room, in the camera's plane
    engine::Vector2 _speed;   ///< world units a second, after a finger has let go
    engine::Plane _cameraPlane;
    float _invalidStuffOutlineWidth = 5;
    float _emojiScale = 1;

    engine::Ref<const engine::Transform> _followed;
    engine::Vector3 _followOffset;

    struct {
        engine::Vector2 finger;
        double time = 0;
    } _drag;
    struct {
        float size = 0, distance = 0;
        engine::Vector2 fingerA, fingerB;
    } _pinch;
    engine::Asset<engine::Texture> _roomPhoto;

    FIELDS(RoomCamera, RealCamera, StaticCamera, AdaptToFixWidth, DefaultZoomFitsRoom, distanceFromRoomCenter)
};

}  // namespace game
