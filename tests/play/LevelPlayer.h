#pragma once

#include "game/core/data/GameSaveData.h"
#include "game/hud/controls/RoomButton.h"
#include "game/hud/pins/Pin.h"
#include "game/level/stages/customization/AbstractCustomizableObject.h"
#include "game/level/stages/customization/AbstractCustomizeStage.h"
#include "game/level/stages/furnishing/FurnitureBox.h"
#include "game/level/stages/furnishing/FurnitureStage.h"
#include "game/level/stages/packing/PackingStage.h"
#include "game/level/stages/packing/RemovableFurniture.h"
#include "game/level/stages/room/Room.h"
#include "game/level/stages/sorting/SortingStage.h"
#include "game/level/stages/unpacking/UnpackingStage.h"
#include "play/ItemCarrier.h"
#include "play/journey/CarefulFingers.h"
#include "ui/screens/UIScreenLayout.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

namespace game {

/// Plays the running level, whichever it is, from where it stands, with touches only. What a finger can't do is a test
/// failure that names the object. Premium boxes stay shut unless `OpensPremiumBoxes` is set.
///
///     LevelPlayer player{.Pictures = "levels/Kitchen"};
///     player.PlayLevel();
///     EXPECT_THAT(player.Misplaced, IsEmpty());
struct LevelPlayer {
    using Fingers = engine::Fingers;

    std::string Pictures;                ///< the start of the pictures' names; empty: none are taken
    int Cell = 1;                        ///< the variant to choose, 1 to 3; the third costs a video
    bool OpensPremiumBoxes = false;      ///< each for a video
    std::vector<std::string> Misplaced;  ///< items for which no valid place was found
    int PictureCount = 0;
    std::function<void(Stuff&)> BeforePlacing = [](Stuff&) {};  ///< gets each item that has come out of its box

    /// Until the last stage has ended.
    void PlayLevel() {
        const engine::Ref<Level> level = Level::Current();
        while (level && level->IsUserInputEnable() && !testing::Test::HasFatalFailure()) PlayStage();
    }

    /// Until the stage of that name has begun.
    void PlayUpTo(std::string_view stage) {
        while (Level::Current()->CurrentStage()->StageName() != stage && !testing::Test::HasFatalFailure()) {
            ASSERT_TRUE(Level::Current()->IsUserInputEnable()) << "there is no stage " << stage;
            PlayStage();
        }
    }

    void PlayStage() {
        const engine::Ref<Level> level = Level::Current();
        const engine::Ref<AbstractStage> stage = level->CurrentStage();
        const std::string name(stage->StageName());
        DoStageWork();
        if (testing::Test::HasFatalFailure()) return;
        const auto hasEnded = [&] {
            return !level || level->CurrentStage() != stage.Get() || !level->IsUserInputEnable();
        };
        if (!As<PackingStage>(stage)) {
            Fingers::Wait(0.6f);
            Picture(name + " done");
            TapButton("Level/Complete");
        }
        ASSERT_TRUE(Fingers::WaitUntil(hasEnded, 30)) << name << " doesn't end";
    }

    /// All of the running stage but the press on the complete button.
    void DoStageWork() {
        AbstractStage& stage = *Level::Current()->CurrentStage();
        Fingers::Wait(2);
        CloseScreens();
        Picture(std::string(stage.StageName()));
        if (auto* packing = dynamic_cast<PackingStage*>(&stage)) Pack(*packing);
        if (auto* decorating = dynamic_cast<AbstractCustomizeStage*>(&stage)) Decorate(*decorating);
        if (auto* furnishing = dynamic_cast<FurnitureStage*>(&stage)) Furnish(*furnishing);
        if (auto* unpacking = dynamic_cast<UnpackingStage*>(&stage)) Unpack(*unpacking);
        if (auto* sorting = dynamic_cast<SortingStage*>(&stage)) Sort(*sorting);
    }

    // Single moves.

    static void TapButton(std::string_view path) {
        const auto isReady = [path] {
            return Fingers::Find(path) && Fingers::Find(path)->GetTransform().Scale().x > 0.7f;
        };
        ASSERT_TRUE(Fingers::WaitUntil(isReady)) << "no button " << path;
        Fingers::Tap(*Fingers::Find(path));
    }

    /// Taps room buttons until the object's room is shown.
    static void GoToRoomOf(const engine::Component& object) {
        const Level& level = *Level::Current();
        const Room* room = object.Owner().InParents<Room>();
        for (std::size_t taps = 0; room && level.ActiveRoom() != room; ++taps) {
            const std::vector<RoomButton*> buttons = level.Owner().AllBelow<RoomButton>();
            const auto next = std::ranges::find_if(buttons, &RoomButton::IsInteractable);
            ASSERT_TRUE(next != buttons.end() && taps < buttons.size()) << "no button leads to " << room->Name();
            Fingers::Tap((*next)->Owner());
            Fingers::Wait(0.4f);
        }
    }

    /// Taps the box until an item hovers above it, or the box is gone.
    static Stuff* TakeOut(Box& box) {
        for (int taps = 0; taps < 20 && box.Owner().IsActive() && !box.LastShownStuff(); ++taps) {
            CloseScreens();
            ItemCarrier::Tap(box.Owner());
            Fingers::Wait(0.42f);
        }
        return box.LastShownStuff();
    }

    /// Taps the crate until the variant panel opens.
    static void OpenCrate(const FurnitureBox& crate) {
        for (int taps = 0; !Fingers::Find("CustomizePanel"); ++taps) {
            ASSERT_LT(taps, 20) << crate.Name() << " doesn't open";
            ItemCarrier::Tap(crate.Owner());
            Fingers::Wait(0.3f);
        }
    }

    /// Takes the variant of a cell, 1 to 3, in the open panel.
    static void Choose(int cell) {
        const std::string path = "Cell" + std::to_string(cell);
        Fingers::Wait(0.8f);
        for (const char* button : {"/Apply", "/Select", "/Pay"})
            if (const engine::SceneObject* found = Fingers::Find(path + button)) {
                Fingers::Tap(*found);
                break;
            }
        ASSERT_TRUE(Fingers::WaitUntil([] { return !Fingers::Find("CustomizePanel"); })) << "the panel stays open";
    }

    // The stages.

    void Pack(const PackingStage& stage) {
        for (const auto& box : stage.Session().PackBoxes()) {
            GoToRoomOf(*box);
            // What lies on top or in front has to go first.
            for (int round = 0; round < 3; ++round) {
                for (const auto& stuff : std::vector(box->TargetStuff())) {
                    if (stuff->Owner().IsActiveInHierarchy()) ItemCarrier::CarryTo(*stuff, *box);
                    // The game teaches the skip button by making the player press it.
                    if (Fingers::Find("Tutorials/Shade") && Fingers::Find("Level/Skip")) TapButton("Level/Skip");
                }
            }
            Fingers::Wait(1.6f);
            if (!box->Owner().IsActive()) continue;
            ASSERT_TRUE(box->IsAllTargetStuffPacked()) << box->TargetStuff().front()->Name() << " can't be packed";
            if (box == stage.Session().PackBoxes().front()) Picture("box closed");
            ASSERT_TRUE(ItemCarrier::Tap(box->Owner())) << box->Name() << " can't be reached";
            ASSERT_TRUE(Fingers::WaitUntil([&] { return box->IsPackedAndRemoved; })) << box->Name() << " stays";
        }
        if (stage.Session().Removables().empty()) return;
        Fingers::Wait(1.6f);
        Picture("old furniture");
        for (const auto& piece : stage.Session().Removables()) {
            GoToRoomOf(*piece);
            for (int taps = 0; !piece->IsRemoved(); ++taps) {
                ASSERT_LT(taps, 4) << piece->Name() << " can't be removed";
                // A pin may float before the piece.
                if (!ItemCarrier::Tap(piece->Owner())) ItemCarrier::Tap(engine::FindFirst<Pin>()->Owner());
                Fingers::Wait(0.5f);
            }
        }
    }

    void Decorate(const AbstractCustomizeStage& stage) {
        if (stage.StageName() != "floor_walls") return;
        for (const auto& object : stage.Objects()) {
            GoToRoomOf(*object);
            Fingers::Wait(0.5f);
            ASSERT_TRUE(ItemCarrier::Tap(object->Pin()->Owner())) << "the pin of " << object->Name() << " is hidden";
            ChooseWithPicture(object->Name());
        }
    }

    void Furnish(const FurnitureStage& stage) {
        for (const auto& crate : stage.Boxes()) {
            if (crate->UnpackedAndHidden()) continue;
            if (Fingers::Find("Level/Next")) TapButton("Level/Next");
            Fingers::Wait(0.6f);
            ASSERT_NO_FATAL_FAILURE(OpenCrate(*crate));
            ChooseWithPicture(crate->Name());
        }
    }

    void Unpack(const UnpackingStage& stage) {
        // A box that lies on another one goes in an earlier round.
        for (std::size_t round = 0; round < stage.Boxes().size(); ++round) {
            for (const auto& box : stage.Boxes()) {
                if (box->IsLocked() || !box->Owner().IsActive()) continue;
                if (box->NotOpenedPremiumBox() && !OpensPremiumBoxes) continue;
                GoToRoomOf(*box);
                if (box->NotOpenedPremiumBox()) {
                    ItemCarrier::Tap(box->Owner());
                    ASSERT_TRUE(CarefulFingers::WatchVideo("Popup/Pay/Video")) << box->Name() << " offers no video";
                }
                while (Stuff* stuff = TakeOut(*box)) {
                    BeforePlacing(*stuff);
                    ItemCarrier::CarryToValidPlace(*stuff);
                    ASSERT_NE(box->LastShownStuff(), stuff) << stuff->Name() << " can't be put down anywhere";
                }
                ASSERT_FALSE(box->Owner().IsActive()) << box->Name() << " can't be emptied";
            }
        }
        PutRight(stage);
        PictureOtherRooms();
    }

    void Sort(const SortingStage& stage) {
        while (!stage.Line()->IsEmpty()) {
            std::vector<Stuff*> waiting = stage.Line()->Shelf()->Owner().InChildren<Stuff>();
            std::ranges::sort(waiting, {}, [](const Stuff* stuff) { return -stuff->GetTransform().Position().z; });
            const auto leavesLine = [](Stuff* stuff) {
                CloseScreens();
                ItemCarrier::CarryToValidPlace(*stuff);
                return !stuff->Owner().InParents<StuffLine>();
            };
            ASSERT_TRUE(std::ranges::any_of(waiting, leavesLine)) << waiting.front()->Name() << " stays on the line";
        }
        PutRight(stage);
    }

    /// Moves what is still wrong: its partner or its tray may have come out later than it did.
    void PutRight(const AbstractRatedStage& stage) {
        for (const bool isLastRound : {false, true}) {
            for (const auto& stuff : stage.Items()) {
                if (!Room::IsActiveInRoom(stuff->Owner()) || stuff->IsOnValidPlace()) continue;
                GoToRoomOf(*stuff);
                if (stuff->IsValidPlaceForAnalytics() || ItemCarrier::CarryToValidPlace(*stuff)) continue;
                if (isLastRound) Misplaced.push_back(stuff->Name());
            }
        }
    }

    /// The stage's last picture shows only the room in which the player stands; this takes one of each of the others.
    void PictureOtherRooms() {
        if (Pictures.empty()) return;
        const Level& level = *Level::Current();
        const Room* last = level.ActiveRoom();
        for (const auto& room : level.Rooms()) {
            if (room == last) continue;
            GoToRoomOf(*room);
            Fingers::Wait(0.6f);
            Picture(room->Name() + " done");
        }
        GoToRoomOf(*last);
    }

    void ChooseWithPicture(const std::string& name) {
        ASSERT_TRUE(Fingers::Sees("CustomizePanel", 1)) << name;
        Fingers::Wait(1);
        Picture(name);
        Choose(Cell);
    }

    /// Tutorials and offers that open above the room.
    static void CloseScreens() {
        for (int tries = 0; tries < 20 && ui::UIScreenLayout::Count() > 0; ++tries) {
            Fingers::Back();
            Fingers::Wait(0.5f);
        }
    }

    void Picture(const std::string& name) {
        if (Pictures.empty()) return;
        ++PictureCount;
        Fingers::Picture(Pictures + (PictureCount < 10 ? " 0" : " ") + std::to_string(PictureCount) + " " + name);
    }
};

}  // namespace game
