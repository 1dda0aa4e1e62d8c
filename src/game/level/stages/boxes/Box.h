#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Geometry.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "game/level/items/grid/SnapResult.h"
#include "game/level/items/input/TouchInterfaces.h"
#include "game/level/stages/data/ILevelObjectID.h"
#include "game/level/stages/data/ISaveable.h"

#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class AnimationClip;
class Animator;
}  // namespace engine

namespace game {

class Stuff;

/// A cardboard box of items. One tap per clip of `OpenAnimations` opens it; every later tap pops out one item, which
/// hovers above the box until the player has placed it. A tap on the empty box takes it away.
///
/// - A *premium box* opens only through a rewarded offer, and its items are valid anywhere.
/// - A *lock box* lies on another box, which stays shut until the lock box is gone.
///
/// Templates: `stages/Box` and `stages/PremiumBox`.
class Box : public engine::Component, public IClickable, public ISaveable, public ILevelObjectID {
public:
    using StuffList = std::vector<engine::Ref<game::Stuff>>;

    std::vector<engine::Asset<engine::AnimationClip>> OpenAnimations;
    engine::Asset<engine::AnimationClip> CloseAnimation;  ///< none: the box shrinks
    engine::Asset<engine::AnimationClip> IdleAnimation;   ///< played now and then while the box is shut
    engine::Ref<engine::Transform> openInside;            ///< the filling, which sinks as items leave
    engine::Ref<engine::Transform> contentContainer;      ///< the parent of the items
    engine::Ref<Box> lockBox;
    bool PremiumBox = false;
    bool FurnitureBox = false;             ///< on the layer "FurnitureBox" instead of "Box"
    bool ShowPremiumStuffPreview = false;  ///< the offer shows the first item
    bool IsOpened = false;                 ///< from the first opening step on

    engine::Event<Box&> Clicked;       ///< before the tap has any effect
    engine::Event<Box&> StartOpening;  ///< the first opening step
    engine::Event<Box&> Opened;        ///< the last opening step, unless it is also the first
    engine::Event<Box&> PremiumBoxGifted;
    engine::Event<Box&> Unpacked;                         ///< the empty box has been taken away
    engine::Event<Box&, game::Stuff&> StuffStartShowing;  ///< the item is active, and has not moved yet
    engine::Event<Box&, game::Stuff&> StuffShown;         ///< the item hovers above the box

    // Content.

    /// Collects and hides the items; a box without any deactivates itself. Call it before the save is loaded.
    virtual void InitBox();
    /// The items still inside.
    const StuffList& Stuff() const { return _stuff; }
    const StuffList& InitialStuff() const { return _initialStuff; }  ///< unused
    int CurrentStuffCount() const { return static_cast<int>(_stuff.size()); }
    int InitialStuffCount() const { return static_cast<int>(_initialStuff.size()); }
    /// The item that has come out and is not placed yet, or none.
    game::Stuff* LastShownStuff() const;
    bool LastShownStuffIsAttachedToShelf() const { return !LastShownStuff(); }
    virtual bool IsEmpty() const { return _stuff.empty(); }
    virtual bool FullyUnpackedNonPremiumBox() const { return !PremiumBox && IsOpened && IsEmpty(); }  ///< unused
    virtual bool FullyUnpackedAndHidden() const { return IsOpened && IsEmpty() && !Owner().IsActive(); }
    virtual bool NotOpenedPremiumBox() const { return PremiumBox && !IsOpened; }
    int GetValidBoxStuffCountForAnalytics() const;
    /// Takes over the other box's items. Call it before `InitBox`.
    void StealStuff(Box& other);
    void ExcludeFromLevel();

    // Opening.

    void OpenBox();
    virtual void OpenWithoutAnimation();
    /// Forgets the opening steps played so far.
    void CloseBox();
    bool AllOpenStepsComplete() const { return _completedOpenSteps >= std::ssize(OpenAnimations); }
    bool AnimationsIsPlaying() const;
    /// Shut, with its lock box still there.
    bool IsLocked() const { return !IsOpened && lockBox && lockBox->Owner().IsActive(); }

    // Items.

    /// Pops out the next item, or takes the empty box away. Does nothing while an item waits to be placed.
    virtual void ShowNextStuff();
    virtual void ReturnToBox(game::Stuff& /*stuff*/) {}
    /// Removes an item without animation. Removing the last one also removes the box.
    virtual void RemoveStuff(game::Stuff& stuff);

    // Placement in the room.

    engine::Bounds GetVisibleBounds() const;
    /// Drops the box in from above.
    virtual void ShowBoxWithAnimation(float delay, std::function<void()> onComplete = {});
    /// Moves the box, with its lock box, to the nearest free and visible floor, and requests a save.
    void PlaceBoxToClosestValidSnap();
    void OccupyShelfArea();
    void FreeShelfArea();

    // For authors: these copy the present pose into the fields.

    void SaveInsidesMin();   ///< unused
    void SaveInsidesMax();   ///< unused
    void SaveNewPosition();  ///< unused

    void OnPointerDown(engine::Vector2) override {}
    void OnPointerUp(engine::Vector2) override {}
    void OnClick(engine::Vector2 screenPosition) override;
    bool CanBeClicked() const override;
    engine::Transform& ClickableTransform() const override { return GetTransform(); }

    /// The object's name, which must be unique among the boxes of a level.
    const std::string& ID() const override { return Name(); }
    void InitID() override {}
    engine::Transform& LevelObjectTransform() const override { return GetTransform(); }
    void SaveToSaveData(LevelData& record) override;
    void RemoveFromSaveData(LevelData&) override {}
    bool SaveDataIsValid(const LevelData&, const LevelObjects&) const override { return true; }
    void LoadFromSaveData(LevelData& record, const LevelObjects& objects) override;
    void RaiseShouldSaveEvent() { ShouldSave(*this); }

protected:
    void Awake() override;
    void Update() override;

    void OpenNextStep();
    /// A tap after the first: the next opening step with its feedback, and `Opened` at the last.
    void ContinueOpening();
    virtual void PlayOpenBoxFeedback();
    /// Plays the clip now, or after those that are running and waiting.
    virtual void PlayAnimationInOrder(engine::AnimationClip* clip, float normalizedTime);
    virtual void BoxBounce();
    /// Completes the running drop and bounce at once.
    void FinishMoving();

    virtual game::Stuff& GetNextStuffAndRemoveItFromList();
    /// Plays only the pop-out animation.
    virtual void ShowStuff(game::Stuff& stuff);
    /// Pops out an item that has left the list, and waits for the player to place it.
    void HandOut(game::Stuff& stuff);
    void HideBox();
    void HideAndUnpack();
    void UpdateBoxInsideProgress();
    void ShowPremiumBoxPopup();

    void InvokeOnClick() { Clicked(*this); }
    void InvokeOnOpened() { Opened(*this); }

    engine::Ref<engine::Animator> _animator;
    StuffList _stuff;

private:
    struct AnimationClipProps {
        engine::Ref<engine::AnimationClip> clip;
        float normalizedTime = 0;
    };

    void InitLockBox();
    // Both include the lock box.
    void SetCollidersEnabled(bool enabled);
    void MoveTo(const engine::Vector3& position);

    void LastShownStuffOnSnapped(game::Stuff& stuff, bool playFeedbacks);
    engine::Vector3 InsidePosition() const;
    void ScheduleNextIdleAnimation();
    void PlayIdleAnimationIfNeeded();

    engine::Vector3 _insideLocalMax, _insideLocalMin;  ///< of the filling, when the box is full and when it is empty
    bool _showInOrder = false;                         ///< otherwise the items come out at random
    int _animateInsideInterval = 5;                    ///< the filling sinks after this many items
    engine::Vector3 _newPosition;                      ///< of a premium box, if the settings ask for it; zero: none
    float _idleAnimationDelayMin = 10, _idleAnimationDelayMax = 20;
    bool _ignoreVisibilityForPlacing = false;
    bool _fixedPlace = false;

    StuffList _initialStuff;
    engine::Ref<game::Stuff> _lastShownStuff;
    int _completedOpenSteps = 0;
    int _itemsWithoutInsideAnimation = 0;
    engine::Vector3 _defaultScale = engine::Vector3::One;
    bool _thisIsALockBox = false;
    engine::Vector3 _lockBoxOffset;
    std::optional<SnapResult> _snap;
    float _timeBeforeNextIdleAnimation = 0;
    std::deque<AnimationClipProps> _animationQueue;
    engine::Tween _fall, _squeeze, _settle, _bounceTween;
    bool _isLeaving = false;

    FIELDS(Box, OpenAnimations, CloseAnimation, IdleAnimation, openInside, contentContainer, lockBox, _insideLocalMax,
           _insideLocalMin, _showInOrder, _animateInsideInterval, PremiumBox, FurnitureBox, ShowPremiumStuffPreview,
           _newPosition, _idleAnimationDelayMin, _idleAnimationDelayMax, _ignoreVisibilityForPlacing, _fixedPlace)
};

}  // namespace game
