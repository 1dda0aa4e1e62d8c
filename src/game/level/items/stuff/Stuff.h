#pragma once

#include "engine/core/Event.h"
#include "engine/core/Guid.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Geometry.h"
#include "engine/maths/Quaternion.h"
#include "engine/tween/Tween.h"
#include "framework/extensions/HashedString.h"
#include "game/level/items/grid/SnapResult.h"
#include "game/level/items/grid/SnapSettings.h"
#include "game/level/items/grid/SnappingGrid.h"
#include "game/level/items/stuff/StuffView.h"
#include "game/level/stages/data/ILevelObjectID.h"
#include "game/level/stages/data/ISaveable.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class Camera;
}

namespace game {

class AbstractStuffExtension;
class Box;
class IRoomButton;
class IShelf;
struct ItemToPlace;
class PackBox;
class Room;
class StuffTargetPlaces;

/// An item that the player places: a cup, a book, a picture. It knows its possible rotations, follows the finger, snaps
/// to the place under it, and keeps its entry in the level's record.
class Stuff final : public engine::Component, public ILevelObjectID, public ISaveable {
public:
    static constexpr bool OnePerObject = true;

    Stuff();
    ~Stuff() override;

    // Designer settings.
    bool ForWall = false;  ///< it belongs on a wall
    bool AllowSideRotation = false;
    bool AllowPhysics = false;
    bool Quality_AllowFloor = false;
    bool Quality_OnlyFloor = false;
    bool AlwaysCanBeDragged = false;  ///< also from behind closed doors
    bool DisableDrag = false;
    bool UseFingerOffset = true;  ///< it floats above the finger; otherwise it is held where it was grabbed
    bool UseBounce = true;
    bool EmulateBottomPivot = true;  ///< it bounces around its base, not its centre
    bool ManuallyVerified = false;   ///< its odd rotation or extra colliders are intended
    /// The offsets below the item's centre from which it looks for a place, in half heights, in this order.
    std::vector<float> SearchShelfRaycastOffsetsHorizontalView{1, 0.5f, 0};
    std::vector<float> SearchShelfRaycastOffsetsVerticalView{0, 0.5f, 1};

    // Set by the level.
    bool PremiumStuff = false;  ///< valid wherever it stands
    bool DraggedWithRootStuff = false;
    bool HintIsShownRightNow = false;
    bool AlwaysValidMode = false;
    bool InvalidStateCanBeShown = true;
    engine::Ref<game::Box> Box;
    engine::Ref<game::PackBox> PackBox;
    engine::Ref<game::Room> MovedToRoom;  ///< the room on whose button it was last dropped
    SnapSettings SearchSnapSettings;

    engine::Event<Stuff&> DragStarted;
    engine::Event<Stuff&, bool> Snapped;  ///< true when feedback should play, which is only after a drop by the player
    engine::Event<Stuff&> FailedToSnap;
    engine::Event<Stuff&> ShownFromBox;
    engine::Event<Stuff&> Lost;  ///< it has fallen out of the room

    // An item initialises itself in Awake, unless this flag is set; then its creator calls Init.
    static bool DoNotIntialise();
    static void SetDoNotIntialise(bool value);
    void Init();
    /// The item on that object or its parent.
    static Stuff* TryGetStuffFromTransform(const engine::Transform& transform);

    // Identity.
    std::optional<engine::Guid> Guid() const;
    const std::string& GuidString() const { return _guidString; }
    const std::string& AnalyticsId() const { return Name(); }
    const framework::HashedString& MeshNameHash() const { return _meshNameHash; }
    const framework::HashedString& NamePrefixHash() const { return _namePrefixHash; }
    std::int64_t MaterialsHash() const;
    StuffTargetPlaces& TargetPlaces() const;
    /// The extension of exactly that type, or none.
    template <class T>
    T* GetExtension() const {
        return dynamic_cast<T*>(FindExtension(typeid(T)));
    }
    template <class T>
    T& AddExtension() {
        return static_cast<T&>(InitExtension(Owner().GetOrAdd<T>()));
    }

    // Views and size.
    StuffView& DefaultView() const { return *_defaultView; }
    StuffView* VerticalView() const { return _verticalView.Get(); }
    StuffView& CurrentView() const { return *_currentView; }
    void SetVisibleView(bool horizontal);
    engine::Bounds GetVisibleBounds() const { return _currentView->Bounds(); }
    engine::Vector3 GetCenterOffset() const { return _defaultView->OffsetToCenter(); }
    /// Its bounds at its current place, rounded to cells.
    engine::Bounds GetSnappingBounds() const;
    /// The offset at another rotation; the visible centre may be off the object's origin.
    engine::Vector3 OffsetToCenterAt(const engine::Quaternion& rotation, bool isVertical = false);
    void SetLayer(int layer);
    /// Shown with an outline as long as it stands in a wrong place.
    void ShowAsInvalid();
    void ShowAsValid();
    bool ShownAsInvalid() const { return _shownAsInvalid; }

    // Possible rotations.
    const Rotations& PossibleRotations() const { return _possibleRotations; }
    std::shared_ptr<PossibleRotation> AddPossibleRotation(ShelfOrientation orientation, ShelfOrientation side,
                                                          const engine::Vector3& size);
    static void SetSize(PossibleRotation& rotation, const engine::Vector3& size);
    /// The size rounded to cells in the way that this rotation requires.
    static engine::Vector3 SizeInRotation(const PossibleRotation& rotation, const engine::Vector3& size);
    void EnableAllPossibleRotations(bool enable);
    void DisablePossibleSideRotations();
    void DisablePossibleNotSideRotations();
    void RotateToPossibleRotation(int index);
    int GetCurrentRotationIndex() const;
    std::shared_ptr<PossibleRotation> GetClosestPossibleRotation() const;
    ItemToPlace ForSearch() const;
    void ApplyDefaultRotation();
    void ApplyDefaultScale();
    const engine::Vector3& DefaultRotation() const { return _defaultRotation; }
    const engine::Vector3& DefaultScale() const { return _defaultScale; }                 ///< unused
    const engine::Quaternion& StartLevelRotation() const { return _startLevelRotation; }  ///< unused
    const engine::Vector3& StartLevelPosition() const { return _startLevelPosition; }     ///< unused
    void RestoreStartLevelRotation();
    void RestoreStartLevelPosition();
    // Saves the scale and rotation while the item is previewed somewhere else.
    void SaveCurrentTransform();  ///< unused
    void LoadSavedTransform();    ///< unused
    /// Takes the other item's rotation and ground position.
    void MoveToTheSamePlace(const Stuff& other);  ///< unused

    // Dragging, in StuffDrag.cpp. Positions are pixels; the offset is in world units.
    bool CanBeDraggedNow() const;
    void StartDrag(engine::Vector2 screenPosition, const engine::Vector3& fingerOffset, const engine::Camera& camera);
    /// Over the button of another room it only follows the finger.
    void DragUpdate(engine::Vector2 screenPosition, const engine::Vector3& fingerOffset, const engine::Camera& camera,
                    const IRoomButton* button = nullptr);
    void StopDrag(bool bounceAnimation = true);
    bool IsDragged() const { return _isDragged; }
    void DisableStuffDrag();  ///< it is in a slot permanently

    // Placement, in StuffPlacement.cpp.
    bool IsSnapped() const { return _currentSnap.has_value(); }
    const SnapResult* CurrentSnap() const { return _currentSnap ? &*_currentSnap : nullptr; }
    bool IsSideOriented() const { return _currentSnap && _currentSnap->rotation->IsSideOriented(); }
    ShelfOrientation GetCurrentSideOrientation() const;
    float LastSnapTime() const { return _lastSnapTime; }
    game::Room* Room() const { return _room.Get(); }
    game::Room* DetermineTargetRoom() const;
    /// Whether it stands on or in another item.
    bool PartOfOtherStuff() const;
    bool HasTargets() const;  ///< unused
    /// The cached result of the last check.
    bool IsOnValidPlace() const { return _isOnValidPlace; }
    bool CalculateIsOnValidPlace();
    bool IsValidPlaceForAnalytics() const;
    std::string GetParentBeforeDragID() const;

    // Placement by code. Each returns whether a place was found.
    bool SnapToResult(std::optional<SnapResult> snap);
    bool SnapToClosestPossibleShelf();
    bool SnapToClosestPossibleShelfAndKeepRotation(bool keepPosition);  ///< unused
    std::optional<SnapResult> GetClosestPossibleSnap(SnapSettings settings);
    std::optional<SnapResult> TryGetSnap(IShelf* shelf, SnapSettings settings);
    IShelf* FindClosestShelf(float radius);
    // For the testers' auto-complete.
    bool Debug_TrySnapToAnyValidPlace();
    bool Debug_TryPackToTheBox(IShelf& packBox);
    /// Shifts the item's snap without moving the item; the sorting line then lets it glide there.
    void ShiftSnap(int rows, float distance);
    /// The item's position once it has settled on its place.
    engine::Vector3 GetRestingPosition();
    /// Finishes a bounce, and stops a glide along the sorting line where it is, so that the item can be measured, moved
    /// or saved.
    void StopMoving();
    /// The tween with which a box pops the item out. A drag or a placement completes it first.
    void SetEntrance(engine::Tween entrance) { _entrance = std::move(entrance); }
    void EnableSelfColliders(bool enable);

    // Notifications from boxes, the line and the level.
    void JustShownFromBox();
    void InvokeLostEvent() { Lost(*this); }
    void InvokeShouldSave() { ShouldSave(*this); }
    void RemoveFromLevel();
    void ExcludeFromLevel();

    // Saving and loading. Keeps `LoadingFromSaveIsInProgress` true for as long as it lives.
    struct LoadingFromSave {
        LoadingFromSave() { SetLoadingFromSaveIsInProgress(true); }
        ~LoadingFromSave() { SetLoadingFromSaveIsInProgress(false); }
    };

    static bool LoadingFromSaveIsInProgress();
    static void SetLoadingFromSaveIsInProgress(bool value);
    const std::string& ID() const override { return _id; }
    std::string ParentID() const;
    engine::Transform& LevelObjectTransform() const override { return GetTransform(); }
    void InitID() override;
    void SaveToSaveData(LevelData& record) override;
    void RemoveFromSaveData(LevelData& record) override;
    bool SaveDataIsValid(const LevelData& record, const LevelObjects& objects) const override;
    int LoadOrder(const LevelData& record) const override;
    void LoadFromSaveData(LevelData& record, const LevelObjects& objects) override;

protected:
    void Awake() override;
    void OnDestroy() override;

private:
    struct Drag;

    void InitViews();
    void CalculatePossibleRotations();
    void InitExtensions();
    AbstractStuffExtension& InitExtension(AbstractStuffExtension& extension);
    AbstractStuffExtension* FindExtension(const std::type_info& type) const;

    /// `OffsetToCenterAt` for the rotation and view that the item has on that snap.
    engine::Vector3 OffsetToCenterOn(const SnapResult& snap);
    float GetSelfPlusUpperStackHeight() const;
    IShelf* FindShelfWithRay(const engine::Camera& camera, const engine::Vector3& point, engine::Vector3& hitPoint);
    void ReturnToNormalTouchColliderSize();
    void TakeSnapWhileDragged(SnapResult snap);
    void PlaceToSnapPosition(const SnapResult& snap, bool animate);
    void BounceTo(engine::Vector3 scale, bool emulateBottomPivot);
    std::optional<SnapResult> FindClosestPossibleSnapWithCurrentRotation();

    std::string _guidString;
    engine::Vector3 _defaultRotation;

    std::string _id;
    framework::HashedString _meshNameHash, _namePrefixHash;
    mutable std::optional<std::int64_t> _materialsHash;
    engine::Ref<StuffTargetPlaces> _targetPlaces;
    std::vector<engine::Ref<AbstractStuffExtension>> _extensions;
    engine::Ref<StuffView> _defaultView, _verticalView, _currentView;
    Rotations _possibleRotations;
    engine::Vector3 _defaultScale = engine::Vector3::One;
    engine::Quaternion _startLevelRotation;
    engine::Vector3 _startLevelPosition;
    engine::Vector3 _savedLocalScale = engine::Vector3::One;
    engine::Quaternion _savedRotation;
    bool _hasChildShelf = false;

    std::unique_ptr<Drag> _drag;  ///< the state at the start of the drag
    bool _isDragged = false;
    bool _isFirstDrag = true;
    std::optional<SnapResult> _currentSnap;  ///< during a drag: the last place found
    engine::Vector3 _snapTimeShelfPosition;
    engine::Quaternion _snapTimeShelfRotation;
    engine::Ref<game::Room> _room;
    float _lastSnapTime = 0;
    bool _isOnValidPlace = false;
    bool _shownAsInvalid = false;
    engine::Tween _entrance, _moveTween, _rotateTween, _bounceScale, _bouncePosition;

    FIELDS(Stuff, ForWall, AllowSideRotation, AllowPhysics, Quality_AllowFloor, Quality_OnlyFloor, AlwaysCanBeDragged,
           DisableDrag, UseFingerOffset, UseBounce, EmulateBottomPivot, ManuallyVerified,
           SearchShelfRaycastOffsetsHorizontalView, SearchShelfRaycastOffsetsVerticalView, _guidString,
           _defaultRotation)
};

}  // namespace game
