#pragma once

#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/input/GameplayTouchesBlocker.h"
#include "game/level/items/input/UserInputController.h"
#include "game/level/items/shelves/GridShelf.h"
#include "play/DrawnColliders.h"
#include "play/Fingers.h"
#include "play/sweep/ItemPicture.h"

#include <gtest/gtest.h>

#include <cmath>
#include <iostream>
#include <string>
#include <utility>

namespace game {

/// Touches, holds and drops the items on the screen, and counts how often the game does what the player means. Each
/// fault is printed in a line of its own.
class ItemSweep {
public:
    struct Count {
        int Tried = 0, Right = 0;

        bool Add(bool isRight) {
            ++Tried;
            Right += isRight;
            return isRight;
        }
        int Percent() const { return Tried > 0 ? 100 * Right / Tried : 100; }
        friend std::ostream& operator<<(std::ostream& out, const Count& count) {
            return out << count.Right << " of " << count.Tried;
        }
    };
    Count Touches;  ///< picked up the item that is seen there
    Count Items;    ///< were picked up by at least one touch
    Count Holds;    ///< were accepted on the place beside which the item was held
    Count Drops;    ///< ended in sight, and outside of other things

    explicit ItemSweep(std::string place) : _place(std::move(place)) {}
    ~ItemSweep() {
        std::cout << "sweep " << _place << ": touches right " << Touches << ", items taken " << Items
                  << ", holds accepted " << Holds << ", drops seen " << Drops << std::endl;
    }

    /// A few remain in each level: toys tumble under the finger, and two shelves can be equally near.
    void ExpectFewFaults() const {
        EXPECT_GE(Touches.Percent(), 95);
        EXPECT_EQ(Items.Percent(), 100);
        EXPECT_GE(Holds.Percent(), 85);
        EXPECT_GE(Drops.Percent(), 90);
    }

    /// Touches each well-seen item at five points of what the player sees of it.
    void TouchItems(const std::string& when) {
        constexpr int touches = 5;
        struct Tries {
            int Right = 0;
            std::string Others;
        };
        std::map<Stuff*, Tries> found;
        for (int i = 0; i < touches; ++i) {
            // Toys tumble in their box after a touch.
            for (const auto& [item, pixels] : WellSeenItems()) {
                const Vector2 pixel = pixels[pixels.size() * (2 * i + 1) / (2 * touches)];
                const Stuff* taken = Touch(pixel);
                Tries& tries = found[item];
                if (Touches.Add(taken == item))
                    ++tries.Right;
                else
                    tries.Others += " " + (taken ? taken->Name() : "nothing past " + FrontAt(pixel));
            }
        }
        for (const auto& [item, tries] : found) {
            Items.Add(tries.Right > 0);
            if (!tries.Others.empty())
                Print("touch", *item, when + ", " + std::to_string(tries.Right) + " right, else" + tries.Others);
        }
    }

    /// Holds each well-seen item up to 40 pixels beside and above its place.
    void HoldItems() {
        for (const auto& [item, pixels] : WellSeenItems()) {
            if (!item->IsSnapped()) continue;
            const SnapResult place = *item->CurrentSnap();
            const Vector2 middle = PixelOf(item->GetVisibleBounds().Center);
            for (const Vector2 beside :
                 {Vector2{-40, 0}, Vector2{40, 0}, Vector2{0, 20}, Vector2{0, 40}, Vector2{-28, 28}, Vector2{28, 28}}) {
                item->StartDrag(middle, {}, Camera());
                Glide(*item, middle + beside * 5, middle + beside);
                const bool isShown = item->CurrentView().CurrentViewState() == StuffView::ViewState::Normal;
                const bool isThere = item->CurrentSnap()->shelf == place.shelf;
                if (!Holds.Add(isShown && isThere))
                    Print("hold", *item,
                          beside.ToString() + " beside its place on " + NameOf(place) +
                              (isShown ? " it is put on " + NameOf(*item->CurrentSnap()) : " is refused"));
                item->SnapToResult(place);
            }
        }
    }

    /// Call it in each room before dropping items there.
    void PrepareDrops(const engine::SceneObject& room) {
        _drawn.Add(room);
        _drawn.SetEnabled(false);
    }

    /// Lets the item go at some points all over the screen.
    void DropAnywhere(Stuff& item) {
        constexpr int drops = 3;
        for (int i = 0; i < drops; ++i) {
            // The R2 sequence covers the screen evenly.
            ++_dropCount;
            const Vector2 to{std::fmod(_dropCount * 0.7548777f, 1.0f), std::fmod(_dropCount * 0.5698403f, 1.0f)};
            const Vector2 from = PixelOf(item.GetVisibleBounds().Center);
            item.StartDrag(from, {}, Camera());
            Glide(item, from, to * Camera().PixelSize());
            item.StopDrag();
            engine::Fingers::Wait(0.3f);
            // Hooks, racks and baskets are made for their items.
            if (!item.IsSnapped() || !item.CurrentSnap()->shelf->ShelfTransform().Get<GridShelf>()) continue;
            _drawn.SetEnabled(true);
            const std::string fault = DrawnColliders::FaultOf(item.GetVisibleBounds());
            _drawn.SetEnabled(false);
            if (!Drops.Add(fault.empty()))
                Print("drop", item,
                      "on " + NameOf(*item.CurrentSnap()) + " " + item.GetTransform().Position().ToString() + ", " +
                          fault);
        }
    }

private:
    using Vector2 = engine::Vector2;

    static const engine::Camera& Camera() { return *engine::Camera::Main(); }
    static Vector2 PixelOf(const engine::Vector3& point) { return Camera().WorldToScreen(point).XY(); }
    static std::string NameOf(const SnapResult& place) { return place.shelf->ShelfTransform().Owner().Path(); }

    void Print(const char* what, const Stuff& item, const std::string& fault) const {
        std::cout << _place << " " << what << " " << item.Name() << ": " << fault << std::endl;
    }

    /// The items that can be picked up, with the pixels at which a finger can reach them.
    static std::map<Stuff*, std::vector<Vector2>> WellSeenItems() {
        constexpr std::size_t leastPixels = 625 / (ItemPicture::Step * ItemPicture::Step);
        std::map<Stuff*, std::vector<Vector2>> found;
        for (auto& [item, pixels] : ItemPicture(Camera()).PixelsOfItems()) {
            // What hangs on a dummy or lies in a tray may be carried by it.
            Stuff* carrier = item->DraggedWithRootStuff ? item->Owner().Parent()->InParents<Stuff>() : item;
            const engine::Collider* collider = carrier ? carrier->CurrentView().Collider() : nullptr;
            if (!collider || collider->IsTrigger() || !carrier->CanBeDraggedNow()) continue;
            std::erase_if(pixels, [](Vector2 pixel) { return GameplayTouchesBlocker::AnyBlocks(pixel); });
            auto& all = found[carrier];
            all.insert(all.end(), pixels.begin(), pixels.end());
        }
        std::erase_if(found, [](const auto& item) { return item.second.size() < leastPixels; });
        return found;
    }

    /// The item that a finger picks up there. The finger doesn't move, so the item stays on its place.
    static const Stuff* Touch(Vector2 pixel) {
        auto& input = *engine::FindFirst<UserInputController>();
        engine::DeviceInput::BeginTouch(0, pixel);
        engine::Fingers::Wait(0.01f);
        const auto items = engine::FindAll<Stuff>();
        const auto found = std::ranges::find_if(items, &Stuff::IsDragged);
        Stuff* taken = found == items.end() ? nullptr : *found;
        if (!taken) input.SetEnabled(false);  // so that the release opens no door
        engine::DeviceInput::EndTouch(0, pixel);
        engine::Fingers::Wait(0.01f);
        if (taken) taken->StopMoving();  // while it bounces, it covers its neighbours
        input.SetEnabled(true);
        return taken;
    }

    /// What the game believes to be in front there.
    static std::string FrontAt(Vector2 pixel) {
        const auto hit = engine::Physics::Raycast(Camera().ScreenRay(pixel), engine::Physics::Unlimited,
                                                  PhysicsHelper::Input_LookForStuffMask, engine::Triggers::Ignored);
        return hit ? hit.Collider->Owner().Path() : "";
    }

    static void Glide(Stuff& item, Vector2 from, Vector2 to) {
        const float pixelsPerFrame = Camera().PixelSize().x / 80;
        const int frames = 1 + static_cast<int>(Distance(from, to) / pixelsPerFrame);
        for (int frame = 0; frame <= frames; ++frame) {
            item.DragUpdate(Lerp(from, to, static_cast<float>(frame) / frames), {}, Camera());
            engine::Fingers::Wait(0.01f);
        }
    }

    std::string _place;
    int _dropCount = 0;
    DrawnColliders _drawn;
};

}  // namespace game
