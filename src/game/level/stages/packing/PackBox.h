#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Geometry.h"
#include "engine/tween/Tween.h"
#include "game/level/items/input/TouchInterfaces.h"
#include "game/level/items/shelves/AbstractTargetPlace.h"
#include "game/level/items/shelves/IShelf.h"
#include "game/level/stages/boxes/PooledPin.h"
#include "game/level/stages/data/ILevelObjectID.h"
#include "game/level/stages/packing/PackBoxLabels.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {
class Animator;
class Image;
class Text;
}  // namespace engine

namespace game {

/// A labelled box for the old items of a room. Its own items, the *target items*, disappear into it; a wrong one stays
/// on top. When it is full its covers close; a tap on it or on its tape pin then tapes it up and carries it out.
///
/// Template: `stages/PackBox`.
class PackBox final : public AbstractTargetPlace, public IShelf, public ILevelObjectID, public IClickable {
public:
    engine::Ref<engine::Transform> contentContainer;  ///< the parent of its items; beside the box, not in it
    bool IsPackedAndRemoved = false;

    engine::Event<PackBox&> Packed;  ///< it has left the room

    /// Prints the label and collects the items; a box without any deactivates itself. Call it before the save is
    /// loaded.
    void InitBox();
    /// Whether its items are outlined while they wait to be packed. Set it before `InitBox`.
    bool OutlineTargetStuff() const { return _outlineTargetStuff; }  ///< unused
    void SetOutlineTargetStuff(bool outline) { _outlineTargetStuff = outline; }
    void ShowBoxAndContent() { SetBoxAndContentActive(true); }
    void HideBoxAndContent() { SetBoxAndContentActive(false); }  ///< unused
    void OccupyShelfArea();
    void FreeShelfArea();

    /// The items not packed yet.
    const std::vector<engine::Ref<Stuff>>& TargetStuff() const { return _targetStuff; }
    int InitialTargetStuffCount() const { return _initialTargetStuffCount; }  ///< unused
    float BoxProgress() const;
    bool IsAllTargetStuffPacked() const;
    /// One of its items has gone elsewhere for good, for instance on top of another box's item.
    void StuffWasPackedToOtherBox(Stuff& stuff, bool showAnimation);

    // Covers and tape.

    void OpenWithoutAnimation(bool openCovers);
    void OpenAllCovers();
    void CloseAllCovers();
    void CloseAllCoversWithAnimation();
    void CloseNextCover();  ///< unused
    bool AllCoversAreClosed() const { return _closedCovers >= std::ssize(covers); }
    void ShowSkotchPin(float delay);
    void FreeSkotchPin() { _skotchPin.Free(); }
    void PlayFinalAnimation();

    // For authors.

    void CreateContentNode();       ///< unused
    void SaveCoverOpenRotations();  ///< unused

    std::optional<SnapResult> FindHintSnapping(Stuff& stuff, bool checkVisibility, bool checkFreeSpace) override;
    engine::Transform& ShelfTransform() const override { return GetTransform(); }
    std::optional<SnapResult> LookForSnap(const engine::Vector3& position, Stuff& stuff,
                                          SnapSettings& settings) override;
    void OccupyCells(const SnapResult& snap, Stuff& stuff) override;
    void FreeCells(const SnapResult&, Stuff&) override {}
    bool CanReceiveStuff(Stuff& stuff) override;
    bool IsValidShelfForStuff(Stuff& stuff, const SnapResult&) override { return Owns(stuff); }
    bool LockedByDoors() const override { return false; }
    bool RespectesVisibility() const override { return false; }
    bool ContainsArea(const CellsArea&) const override { return true; }

    void OnPointerDown(engine::Vector2) override {}
    void OnPointerUp(engine::Vector2) override {}
    void OnClick(engine::Vector2 screenPosition) override;
    bool CanBeClicked() const override { return IsAllTargetStuffPacked() && IsEnabled(); }
    engine::Transform& ClickableTransform() const override { return GetTransform(); }

    const std::string& ID() const override { return _id; }
    void InitID() override { _id = Owner().Path(); }
    engine::Transform& LevelObjectTransform() const override { return GetTransform(); }

protected:
    void Awake() override;
    void OnEnable() override { SetPinVisible(true); }
    void OnDisable() override { SetPinVisible(false); }
    void OnDestroy() override { FreeSkotchPin(); }

private:
    void InitLabel();
    void FindAllStuff();
    void SetBoxAndContentActive(bool active);
    void SetPinVisible(bool visible);
    bool Owns(const Stuff& stuff) const;
    engine::Bounds Bounds() const;
    engine::Vector3 CoverOpenRotation(int index) const;
    engine::Tween CloseCover(int index);
    void CloseIfFull(bool showAnimation);

    void Pack(Stuff& stuff);
    void Refuse(Stuff& stuff);
    void HideStuffInsideBoxWithAnimation(Stuff& stuff);
    void HideStuffInsideBoxNoAnimation(Stuff& stuff);
    float InsideHeight() const;
    void TargetStuffOnSnapped(Stuff& stuff, bool);
    void InvalidStuffOnSnapped(Stuff& stuff, bool);
    void BoxBounce();
    void RemoveFromLevelAndPack();

    PackBoxLabels::LabelID _labelID = PackBoxLabels::LabelID::Other;
    bool _outlineTargetStuff = false;
    float _insideMaxY = 0, _insideMinY = 0;           ///< local height of the filler in a full and in an empty box
    engine::Ref<engine::Transform> openInside;        ///< the filler
    engine::Ref<engine::Animator> _animatorInternal;  ///< with the state "Packing"; none: the first below the box
    std::vector<engine::Ref<engine::Text>> _labelTexts;
    std::vector<engine::Ref<engine::Image>> _labelIcons;
    std::vector<engine::Ref<engine::Transform>> covers;  ///< in closing order; a closed cover is not turned
    std::vector<engine::Vector3> coversOpenRotation;

    std::vector<engine::Ref<Stuff>> _targetStuff;
    int _initialTargetStuffCount = 0;
    int _closedCovers = 0;
    engine::Vector3 _defaultScale = engine::Vector3::One;
    std::optional<SnapResult> _snap;
    PooledPin _skotchPin;
    std::string _id;
    engine::Ref<Stuff> _invalidStuff;  ///< the wrong item on top
    bool _isLeaving = false;

    FIELDS(PackBox, contentContainer, _labelID, _outlineTargetStuff, _insideMaxY, _insideMinY, openInside,
           _animatorInternal, _labelTexts, _labelIcons, covers, coversOpenRotation)
};

}  // namespace game
