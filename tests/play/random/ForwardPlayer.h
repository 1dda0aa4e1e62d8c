#pragma once

#include "game/core/flow/GameManager.h"
#include "meta/city/map/MapObject.h"
#include "meta/city/screen/MainCityScreen.h"
#include "meta/events/SpecialEventsController.h"
#include "play/LevelPlayer.h"
#include "play/journey/HomePlayer.h"
#include "play/random/Dice.h"

#include <string>

namespace game {

/// Makes single moves that lead on through the game, with touches only and from any state. Where there are several such
/// moves it picks one at random, so a move that fails is not repeated for ever.
class ForwardPlayer {
public:
    using Fingers = engine::Fingers;

    explicit ForwardPlayer(Dice& dice) : _dice(dice) {}

    /// Returns the move's description, or nothing when it saw no way forward.
    std::string Move() {
        Fingers::Wait(0.05f);  // a screen that the last touch asked for opens
        // An event's next room may open only tomorrow.
        if (IsEventRoomLocked() && _dice.OneIn(2) && TapAtOnce("Controls/Back")) return "leave the event";
        for (const char* path : _dice.Shuffled(_forwardButtons))
            if (TapAtOnce(path)) return std::string("go on with ") + path;
        // The moves below take many frames, and the scene must outlast them.
        if (!GameManager::Instance()->IsSettled()) return "";
        const std::vector<ui::BaseUIScreen*> screens = ui::UIScreenLayout::Screens();
        if (screens.empty()) return GameManager::Instance()->IsLevelRunning() ? MoveInLevel() : "";
        if (auto* city = dynamic_cast<city::MainCityScreen*>(screens.back())) return MoveInCity(city->Map());
        // Not always: what the home asks for may cost too much.
        if (home::HomeScreen::Find() && !_dice.OneIn(5) && MoveAtHome()) return "go on at home";
        if (_dice.OneIn(3)) return "";
        Fingers::Back();
        return "back";
    }

    /// Through the pause screen. False when there is no way to it.
    static bool LeaveLevel() {
        if (!TapAtOnce("Corner/Pause")) return false;
        CarefulFingers::Watch(0.4f);
        TapAtOnce("Level/Home");
        return true;
    }

private:
    static bool TapAtOnce(std::string_view path) {
        const engine::SceneObject* button = Fingers::Find(path);
        if (!CarefulFingers::CanTap(button)) return false;
        Fingers::Tap(*button);
        return true;
    }

    static bool IsEventRoomLocked() {
        const events::SpecialEvent* event = events::SpecialEventsController::Instance()->ActualActiveEvent();
        return event && !event->SpecialEventLocation.IsLevelUnlocked();
    }

    bool MoveAtHome() {
        if (HomePlayer::IsScenePlaying()) return HomePlayer::FollowScene();
        if (ui::UIScreenLayout::Screens().back() != home::HomeScreen::Find()) return false;
        if (_dice.OneIn(6)) return TapAtOnce("Home/Play");
        return HomePlayer::CallPartner() || HomePlayer::TapNextPin();
    }

    std::string MoveInCity(city::CityMap& map) {
        for (const char* path :
             {"Event/Icon/Button", "Invitation/Icon/Button", "Buttons/Album", "Buttons/GoHome", "Buttons/Play"})
            if (_dice.OneIn(3) && TapAtOnce(path)) return std::string("go on with ") + path;
        const engine::Ref<city::MapObject> place = _dice.Pick(map.GetMapObjectsWithOrder());
        if (!place || !place->ButtonAnchor()->ButtonTransform()) return "";
        const engine::Ref<engine::SceneObject> pin = &place->ButtonAnchor()->ButtonTransform()->Owner();
        if (!CarefulFingers::CanTap(pin.Get())) CarefulFingers::PanTo(map.Camera(), place->GetTransform().Position());
        return CarefulFingers::TryTap(pin) ? "take an order" : "";
    }

    std::string MoveInLevel() {
        const Level* level = Level::Current();
        if (!level || !level->IsUserInputEnable() || Fingers::Find("CustomizePanel")) return "";
        // Seldom, so that there are random touches in the finished stage too.
        if (_dice.OneIn(8) && TapAtOnce("Level/Complete")) return "complete the stage";
        const bool isTaught = Fingers::Find("Tutorials/Shade") && TapAtOnce("Level/Skip");
        if (isTaught) return "skip";
        if (!_dice.OneIn(12))
            if (std::string move = WorkInRoom(*level); !move.empty()) return move;

        // Nothing is left to do in this room, or what is left can't be reached now.
        if (_dice.OneIn(2) && TapAtOnce("Level/Next")) return "next crate";
        if (const RoomButton* button = _dice.Pick(level->Owner().AllBelow<RoomButton>()); button && _dice.OneIn(2)) {
            Fingers::Tap(button->Owner());
            return "change rooms";
        }
        if (const Door* door = _dice.Pick(level->Owner().AllBelow<Door>()); door && _dice.OneIn(2)) return Tap(*door);
        Stuff* stuff = _dice.Pick(level->Owner().AllBelow<Stuff>());
        return stuff ? PutAway(*stuff) : "";
    }

    std::string WorkInRoom(const Level& level) {
        if (const Pin* pin = _dice.Pick(engine::FindAll<Pin>()); pin && _dice.OneIn(2)) return Tap(*pin);
        if (PackBox* box = _dice.Pick(level.Owner().AllBelow<PackBox>())) {
            const engine::Ref<Stuff> stuff = _dice.Pick(box->TargetStuff());
            if (!stuff) return Tap(*box);
            const std::string move = "pack " + stuff->Name();
            SometimesPanTo(*box);
            ItemCarrier::CarryTo(*stuff, *box);
            return move;
        }
        for (const RemovableFurniture* piece : _dice.Shuffled(level.Owner().AllBelow<RemovableFurniture>()))
            if (piece->CanBeTapped()) return Tap(*piece);
        for (const Box* box : _dice.Shuffled(level.Owner().AllBelow<Box>())) {
            if (Stuff* stuff = box->LastShownStuff()) return PutAway(*stuff);
            if (!box->IsLocked() && (!box->NotOpenedPremiumBox() || _dice.OneIn(3))) return Tap(*box);
        }
        if (const auto* sorting = dynamic_cast<SortingStage*>(level.CurrentStage()))
            for (Stuff* stuff : _dice.Shuffled(sorting->Line()->Shelf()->Owner().InChildren<Stuff>()))
                if (ItemCarrier::FindTouchPoint(stuff->Owner())) return PutAway(*stuff);
        return "";
    }

    /// Random drags may have left the thing outside the screen, or below a button.
    void SometimesPanTo(const engine::Component& thing) {
        if (_dice.OneIn(10)) CarefulFingers::PanTo(*engine::Camera::Main(), thing.GetTransform().Position());
    }

    std::string Tap(const engine::Component& thing) {
        const std::string move = "go on with " + thing.Name();
        SometimesPanTo(thing);
        ItemCarrier::Tap(thing.Owner());
        return move;
    }

    std::string PutAway(Stuff& stuff) {
        const std::string move = "put away " + stuff.Name();
        SometimesPanTo(stuff);
        ItemCarrier::CarryToValidPlace(stuff);
        return move;
    }

    Dice& _dice;
    const std::vector<const char*> _forwardButtons = {"PhoneCard/Card/Accept",

                                                      "Level/Exit",
                                                      "Cell1/Apply",
                                                      "Cell1/Select",
                                                      "Result/Panel/Next",
                                                      "Result/Panel/Continue",
                                                      "Multiply/Vip",
                                                      "Gifts/Open",
                                                      "Gifts/Pay/Vip",
                                                      "Gifts/Close",
                                                      "Default/Start",
                                                      "Sorting/Start",
                                                      "EventOffer/Card/Accept",
                                                      "Controls/Play",
                                                      "Conversations/Touch",
                                                      "Popup/Pay",
                                                      "Popup/Close"};
};

}  // namespace game
