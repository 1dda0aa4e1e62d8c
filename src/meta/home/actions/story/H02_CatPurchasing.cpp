/*
 * Moves the cat's object out to the street for the shop visit and back into the house afterwards.
 * `PreShopActions` stores the original places of the object and the van, and `PostShopActions`
 * relies on them, so the two must run in this order on the same instance. The van's tweens run
 * beside the characters' walks and are killed before the van is put back. The base class then
 * celebrates the purchase.
 */
#include "meta/home/actions/story/H02_CatPurchasing.h"

#include "game/hud/tutorials/TutorialController.h"
#include "meta/city/characters/CustomerController.h"
#include "meta/home/actions/RoutineExecutor.h"
#include "meta/home/actions/story/CarMoves.h"
#include "meta/home/characters/CatController.h"
#include "meta/home/characters/MapCharactersController.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/objects/CatSkinnedMapObject.h"
#include "meta/home/map/objects/MapObjectSkin.h"

namespace home {

using engine::Quaternion;
using engine::Routine;
using engine::Vector3;

constexpr float CatRunSpeed = 9;

void H02_CatPurchasing::Initialize(PurchaseObjectActionContext context) {
    // Whatever object the context came with is replaced by the cat's; the cast gives null if that
    // object is missing or not skinned.
    context.MapObject = dynamic_cast<SkinnedMapObject*>(context.Map->GetObject(ObjectId));
    PurchaseObjectDefaultAction::Initialize(std::move(context));
}

/// The bowls are the default skin of the cat's object, but they stay in the house while that object is in the street.
static void LeaveBowlsAt(const SkinnedMapObject& object, const Vector3& place) {
    for (const auto& skin : object.Skins())
        if (skin->IsDefault()) skin->GetTransform().SetPosition(place);
}

Routine H02_CatPurchasing::PreShopActions() {
    _defaultCatPosition = MapObject().GetTransform().Position();
    _defaultCatRotation = MapObject().GetTransform().Rotation();
    // Must be read before `DriveUp`, which sets the van back by 60 at once.
    _defaultCarPosition = Characters().DeliveryCar().Position();
    // The meeting place beside the van: with the van at (40, 0, 20) it is (50, 0, 11), and the
    // player and the partner stop at z 14 and z 8.
    const Vector3 middle = _defaultCarPosition + Vector3{10, 0, -9};

    game::TutorialController::Current().HideAll();
    Map().SnapTo(middle, true);
    // Not waited for, so the van drives up while the characters walk to the meeting place.
    CarMoves::DriveUp(Characters().DeliveryCar(), 60, 2, 1);
    co_yield WaitForRoutines(
        MoveCharacterAndRotate(&Player(), middle + Vector3{0, 0, 3}, Quaternion::Euler(0, 250, 0)),
        Partner() ? MoveCharacterAndRotate(Partner(), middle - Vector3{0, 0, 3}, Quaternion::Euler(0, -70, 0))
                  : Routine());
    MapObject().GetTransform().SetPosition(middle);
    LeaveBowlsAt(MapObject(), _defaultCatPosition);
}

Routine H02_CatPurchasing::PostShopActions() {
    // Set before the walk home, so a bought cat counts even if the rest of the scene is cut off.
    SetComplete(MadePurchase());
    const engine::Ref<engine::Transform> car = &Characters().DeliveryCar();
    Map().Follow(Player());
    // Ends a drive-up that may still be running; otherwise two tweens would move the van at the
    // same time.
    engine::Tweens::Kill(car);
    CarMoves::MoveCar(*car, car->Position() + CarMoves::AlongStreet(50), 2, 1, engine::Ease::OutSine);
    // First of all, because the points that the characters walk to move with the cat's object.
    const engine::Ref<CatController> cat = PutCatObjectBack();
    co_yield WaitForRoutines(MoveCharactersAndRotate(PlayerPoint(), PlayerPoint2()), MoveCat(cat));

    // The walks may end before the van's three seconds of delay and drive are over, and a live
    // tween would pull it away from the restored position.
    engine::Tweens::Kill(car);
    car->SetPosition(_defaultCarPosition);
    car->Owner().SetActive(false);
    co_yield PurchaseObjectDefaultAction::PostShopActions();
}

CatController* H02_CatPurchasing::PutCatObjectBack() {
    const MapObjectSkin* skin = MapObject().SelectedSkin();
    CatController* cat = skin ? skin->Owner().Below<CatController>() : nullptr;
    // Read before the object moves, because the cat hangs below the selected skin and would move
    // into the house with it. Afterwards the cat is set back to this place in the street, from
    // where `MoveCat` lets it run home.
    const Vector3 catPosition = cat ? cat->GetTransform().Position() : Vector3();
    MapObject().GetTransform().SetPositionAndRotation(_defaultCatPosition, _defaultCatRotation);
    LeaveBowlsAt(MapObject(), _defaultCatPosition);
    if (cat) SetCharacterPosition(*cat, catPosition);
    return cat;
}

Routine H02_CatPurchasing::MoveCat(engine::Ref<CatController> cat) {
    // Without a bought cat this ends at once, and only the characters' walk is waited for.
    if (!cat) co_return;
    co_yield MoveCharacter(cat, _defaultCatPosition, CatRunSpeed);
    if (auto* object = dynamic_cast<CatSkinnedMapObject*>(&MapObject())) object->StartCatIdle(5);
}

}  // namespace home
