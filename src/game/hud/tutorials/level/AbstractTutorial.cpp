/*
 * Gives the level tutorials their common means of showing, pointing and ending. The hands belong
 * to the overlay behind TutorialController::Current, so tutorials share them, and a change to a
 * hand outlasts the tutorial that made it. For this reason ShowHandWithHint remembers the sliding
 * hand in _linkedHand, and OnDisable makes it visible again.
 */
#include "game/hud/tutorials/level/AbstractTutorial.h"

#include "engine/assets/Resources.h"
#include "engine/render/Camera.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"
#include "game/core/effects/EmojiManager.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/tutorials/ClickTutorial.h"
#include "game/hud/tutorials/SlideTutorial.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/level/items/hints/StuffHint.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/room/Door.h"

#include <utility>

namespace game {

void AbstractTutorial::ShowEmoji(const engine::Vector3& position) const {
    const Level* level = Owner().InParents<Level>();
    if (!level) return;
    const engine::Transform& view = level->RoomCamera()->RealCamera->GetTransform();
    const float scale = level->RoomCamera()->EmojiScale();
    engine::SpriteRenderer* emoji = &GameManager::Instance()->EmojiManager().GetGoodEmoji();
    engine::Transform& place = emoji->GetTransform();
    // Ten units from the point towards the camera and turned like the camera, so the emoji faces
    // the player and stands in front of things near the point.
    place.SetPositionAndRotation(position - view.Forward() * 10, view.Rotation());
    place.SetLocalScale(engine::Vector3::One * scale / 2);
    engine::Tweens::Scale(place, scale, 2).SetEase(engine::Ease::OutElastic);
    // Starts after 1 s and takes 0.1 s, so it ends at 1.1 s while the 2 s tween above still runs.
    // With a scale of 0.6 the emoji starts at 0.3, springs towards 0.6 and then shrinks to 0.
    engine::Tweens::Scale(place, 0, 0.1f).SetEase(engine::Ease::InQuad).SetDelay(1).OnComplete(emoji, [emoji] {
        // The longer tween would go on scaling the emoji for its next user.
        engine::Tweens::Kill(emoji->GetTransform());
        GameManager::Instance()->EmojiManager().FreeEmoji(*emoji);
    });
}

StuffHint* AbstractTutorial::CreateHint(std::string_view templateName, Stuff& stuff, const engine::Transform& target,
                                        const std::optional<SnapResult>& snap) const {
    const auto source = engine::Resources::Load<StuffHint>(templateName);
    if (!source) return nullptr;
    // The clone is a child of this object, so it goes inactive together with it in Finish.
    StuffHint& hint = engine::Clone(*source, &Owner());
    hint.ShowHint(stuff, target, snap);
    return &hint;
}

bool AbstractTutorial::ShowHandWithHint(const StuffHint* hint) {
    // A missing hint counts as a line that is not drawn. Update methods call this and take false
    // as the sign that the line has ended or never existed.
    const bool visible = hint && hint->Get<engine::LineRenderer>()->IsEnabled();
    _linkedHand = &TutorialController::Current().SlideTutorial();
    _linkedHand->SetHandVisibility(visible);
    return visible;
}

// Also when the level is left in the middle: the next tutorial expects a visible hand.
void AbstractTutorial::OnDisable() {
    // The exchange clears the link, so a tutorial that never used the sliding hand leaves it
    // alone.
    if (const auto hand = std::exchange(_linkedHand, nullptr)) hand->SetHandVisibility(true);
}

std::optional<SnapResult> AbstractTutorial::FindPlaceFor(Stuff& stuff) {
    return stuff.TargetPlaces().FindValidSnap(stuff, false, true);
}

void AbstractTutorial::PointAt(const engine::Vector3& position) const {
    TutorialController& overlay = TutorialController::Current();
    overlay.HideAll();
    // The hand is bound to this object, so the point is passed as an offset from it: with the
    // object at (1, 0, 0) and the point at (3, 2, 0) that is (2, 2, 0).
    overlay.ClickTutorial().ShowBindedToObject(GetTransform(), position - GetTransform().Position());
}

std::vector<engine::Ref<Door>> AbstractTutorial::FindDoors() const {
    const Level* level = Owner().InParents<Level>();
    if (!level) return {};
    const std::vector<Door*> doors = level->Owner().AllBelow<Door>();
    return {doors.begin(), doors.end()};
}

void AbstractTutorial::Finish(AbstractTutorial* next) const {
    // The next tutorial comes last: hiding the overlay after its start would take away the hand it
    // has just shown.
    TutorialController::Current().HideAll();
    Owner().SetActive(false);
    if (next) next->ShouldBeShown();
}

}  // namespace game
