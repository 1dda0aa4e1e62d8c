#pragma once

#include "engine/physics/Collider.h"
#include "game/core/data/GameSettings.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/boxes/Box.h"
#include "game/level/stages/packing/PackBox.h"
#include "game/level/stages/packing/RemovableFurniture.h"
#include "meta/home/actions/MapActionScriptsController.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/MapZoneRemoveOldStuffStep.h"
#include "meta/home/map/buttons/MapObjectButtonAnchor.h"
#include "meta/home/map/objects/MapObject.h"
#include "meta/home/screen/HomeScreen.h"
#include "play/journey/CarefulFingers.h"

namespace game {

/// Single moves in the open home, with touches only. Each returns false when there was nothing to do.
class HomePlayer : CarefulFingers {
public:
    static bool IsScenePlaying() { return engine::FindFirst<home::MapActionScriptsController>()->IsPlaying(); }

    /// Does what the running scene waits for. In a shop that is buying the cheapest look.
    static bool FollowScene() {
        for (const char* path :
             {"ChoosePartner/Choose", "StarsTutorial", "Item-0/Face/Buy", "RepairPanel/Safe/Window/Buy"})
            if (TryTap(path)) return true;
        if (Fingers::Find("Bubble/Fitter/Box/Words") && TryTap("Conversations/Touch")) return true;
        if (const auto* step = engine::FindFirst<home::MapZoneRemoveOldStuffStep>(); step && step->IsStartedStep())
            return ClearOldStuff(*step);
        return home::HomeScreen::Find()->PlayButtonTutorialShown() && TryTap("Home/Play");
    }

    static bool CallPartner() { return TryTap("PartnerPin/Content"); }

    /// Taps the pin of the next thing to buy or repair.
    static bool TapNextPin() {
        if (TryTap("CatPin/Content")) return true;
        const home::MapObject* next = Map().GetNextAvailableObject(true);
        if (!next || !next->ButtonAnchor() || !next->ButtonAnchor()->ButtonTransform()) return false;
        engine::SceneObject& pin = next->ButtonAnchor()->ButtonTransform()->Owner();
        if (!CanTap(&pin)) PanTo(*Map().Camera(), next->ButtonAnchor()->GetTransform().Position());
        return TryTap(&pin);
    }

    /// Taps the box until an item hovers above it, watching a video where one is asked for, and stands the item on
    /// that spot. Null when nothing came out.
    static const Stuff* PlaceNextItem(const Box& box, const engine::Vector3& spot) {
        for (int taps = 0; taps < 4 && !box.LastShownStuff(); ++taps) {
            Tap(box);
            if (Fingers::Find("Premium/Popup")) WatchVideo("Popup/Pay/Video");
        }
        const Stuff* stuff = box.LastShownStuff();
        if (stuff) Carry(*stuff, spot);
        return stuff;
    }

    static home::HomeMap& Map() { return home::HomeScreen::Find()->GetHomeMap(); }

private:
    static Vector2 PixelOf(const engine::Vector3& point) { return Map().Camera()->WorldToScreen(point).XY(); }
    static engine::Vector3 CenterOf(const engine::Component& thing) {
        return thing.Get<engine::Collider>()->Bounds().Center;
    }

    static bool ClearOldStuff(const home::MapZoneRemoveOldStuffStep& step) {
        for (const PackBox* box : step.Owner().AllBelow<PackBox>()) {
            if (box->IsPackedAndRemoved) continue;
            if (box->TargetStuff().empty())
                Tap(*box);
            else
                Carry(*box->TargetStuff().front(), CenterOf(*box));
            return true;
        }
        for (const RemovableFurniture* piece : step.Owner().AllBelow<RemovableFurniture>()) {
            if (!piece->CanBeTapped()) continue;
            Tap(*piece);
            return true;
        }
        return false;
    }

    static void Tap(const engine::Component& thing) {
        PanTo(*Map().Camera(), CenterOf(thing));
        Fingers::Tap(PixelOf(CenterOf(thing)));
        Watch(1);
    }

    /// Puts the item's foot on the point.
    static void Carry(const Stuff& stuff, const engine::Vector3& point) {
        const engine::Bounds bounds = stuff.GetVisibleBounds();
        PanTo(*Map().Camera(), (bounds.Center + point) / 2);
        const float scale = std::min(engine::Screen::Width() / 1080.0f, engine::Screen::Height() / 1920.0f);
        const Vector2 lift{0, GameSettings::Instance().FingerStuffOffset * scale};
        const engine::Vector3 above = point + engine::Vector3::Up * bounds.Extents().y;
        Fingers::Drag(PixelOf(bounds.Center), PixelOf(above) - lift, 0.1f);
        Watch(0.7f);
    }
};

}  // namespace game
