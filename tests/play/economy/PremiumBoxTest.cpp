/*
 * Plays the paid boxes in a level and at home, and the home box for collected gifts. The lesson
 * supplies one premium box; the home boxes are cloned into its kitchen by AddBox. Tests tap a box,
 * pay or refuse in its popup, and then look at the box, the shown item and the save.
 */
#include "engine/assets/Resources.h"
#include "game/core/data/GameSettings.h"
#include "game/economy/gifts/HomePremiumBox.h"
#include "game/economy/gifts/HomeScreenBox.h"
#include "game/level/items/stuff/PhysicsStuff.h"
#include "game/level/stages/catalogue/ItemsLibrary.h"
#include "play/hud/LessonTest.h"

namespace game {
namespace {

using engine::Fingers;
using testing::SizeIs;

class PremiumBoxTest : public LessonTest {
protected:
    PremiumBoxTest() { Play("UnpackingLesson"); }
    template <class T>
    static T& AddBox(const std::string& name) {
        // The clone gets its name and place first and InitBox comes last, after which its contents
        // can be read. Tests tap it by the name given here.
        T& box = engine::Clone(*engine::Resources::Load<T>(name), Fingers::Find("Level/Kitchen"));
        box.SetName("added");
        box.GetTransform().SetPosition({2, 0, -3});
        box.InitBox();
        return box;
    }
};

TEST_F(PremiumBoxTest, ALevelsBoxShowsItsItemAndOpensOnlyWhenPaidFor) {
    const Box& box = The<Box>("Boxes/premium");
    Stuff& item = *box.Stuff().front();
    item.AddExtension<PhysicsStuff>();
    // Noted before the preview shows the item. After the payment the item has to lie in the box's
    // container again, in its own size and layer.
    const engine::Vector3 scale = item.GetTransform().LocalScale();
    TapInRoom("Boxes/premium", 1);
    ASSERT_TRUE(Fingers::Find("Preview/gramophone"));
    PictureAfter(0, "premium popup");
    GameManager::ShowStoreScreen();
    TapWhenReady("StoreScreen/Safe/Panel/Close");
    EXPECT_TRUE(SeesNoMore("StoreScreen")) << "the store lies in front";
    ASSERT_TRUE(Fingers::Find("Premium/Popup"));
    // A tap beside the popup closes it and leaves the box shut, so the box has to be tapped again
    // below.
    Fingers::Tap({100, 300});
    EXPECT_FALSE(Fingers::Find("Premium/Popup") || box.IsOpened);

    TapInRoom("Boxes/premium", 1);
    // After the refused video the box stays shut and the popup stays for another try; the watched
    // one opens the box and closes the popup.
    for (const bool isWatched : {false, true}) {
        engine::DesktopAdverts::Current().AreWatched = isWatched;
        TapWhenReady("Popup/Pay/Video");
        Fingers::Wait(1.5f);
        EXPECT_EQ(box.IsOpened, isWatched);
        EXPECT_EQ(Fingers::Find("Premium/Popup") == nullptr, isWatched);
    }
    EXPECT_EQ(item.GetTransform().Parent(), box.contentContainer.Get());
    EXPECT_EQ(item.GetTransform().LocalScale(), scale);
    EXPECT_EQ(item.Owner().Layer(), engine::Layer::Stuff);
}

TEST_F(PremiumBoxTest, AHomeItemIsPaidForOnceAndStaysVisible) {
    auto& box = AddBox<HomePremiumBox>("gifts/HomePremiumBox");
    Stuff& first = *box.Stuff().front();
    // Two taps are made before the popup with the payment is used.
    TapInRoom("added", 1);
    TapInRoom("added", 1);
    TapWhenReady("Popup/Pay/Video");
    Fingers::Wait(1.5f);
    ASSERT_EQ(box.LastShownStuff(), &first);
    EXPECT_TRUE(first.Owner().IsActiveInHierarchy());
    EXPECT_THAT(Save().HomePremiumStuff(), testing::ElementsAre(*first.Guid()));

    // Puts the paid item into the room and back into the box. The next tap has to show it again
    // with nothing to pay.
    ASSERT_TRUE(first.Debug_TrySnapToAnyValidPlace());
    first.RemoveFromLevel();
    box.ReturnToBox(first);
    TapInRoom("added", 1);
    EXPECT_EQ(box.LastShownStuff(), &first) << "without another offer";

    // With the first item out of the box and the gift adverts switched off, one click hands over
    // the next item without payment, so the save holds two.
    ASSERT_TRUE(first.Debug_TrySnapToAnyValidPlace());
    GameSettings::Instance().EnablePartnerGiftAds = false;
    box.OnClick({});
    EXPECT_THAT(Save().HomePremiumStuff(), SizeIs(2));
}

TEST_F(PremiumBoxTest, TheGiftsBoxHoldsWhatWasCollectedAndCanHoldEveryGift) {
    // Nothing is collected yet, so a box set up now is empty. The second one is set up after the
    // gifts are in the save and has to hold them all.
    EXPECT_TRUE(AddBox<HomeScreenBox>("gifts/HomeScreenBox").IsEmpty());
    for (const Stuff* gift : ItemsLibrary::Instance().GetRandomNotCollectedStuff(100))
        Save().AddCollectedStuff(*gift->Guid());
    auto& box = AddBox<HomeScreenBox>("gifts/HomeScreenBox");
    EXPECT_THAT(box.Stuff(), SizeIs(Save().CollectedStuff().size()));

    // The box serves as its own lock: as it is not open, it keeps itself shut until the lock is
    // taken away.
    box.lockBox = &box;
    TapInRoom("added", 1);
    EXPECT_FALSE(box.IsOpened);
    box.lockBox = nullptr;
    TapInRoom("added", 1);
    EXPECT_TRUE(box.IsOpened && box.LastShownStuff());
    PictureAfter(0, "gifts box");
}

}  // namespace
}  // namespace game
