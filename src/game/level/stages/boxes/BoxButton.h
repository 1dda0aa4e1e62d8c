#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace game {

class Box;
class GameplayTouchesBlocker;
class Stuff;

/// A box on the HUD: a tap pops its next item out in the interface layer, and a drag carries that item into the room.
class BoxButton final : public engine::Component,
                        public engine::IPointerDown,
                        public engine::IPointerClick {  ///< unused
public:
    game::Box& Box();
    GameplayTouchesBlocker& TouchesBlocker();
    /// Shows the button, and makes `content` the box's content container.
    void InitWithContent(engine::Transform& content);  ///< unused

    void OnPointerDown(engine::PointerData& pointer) override;
    void OnPointerClick(engine::PointerData& pointer) override;

private:
    void BoxOnStuffStartShowing(game::Box& box, Stuff& stuff);
    void BoxOnUnpacked(game::Box&) { Owner().SetActive(false); }
    void StuffOnFailedToSnap(Stuff& stuff);
    void LastShownStuffOnSnapped(Stuff& stuff, bool);
    void StopWatching(Stuff& stuff);
    void ShowInInterface(Stuff& stuff) const;

    engine::Ref<game::Box> _box;                          ///< none: the first one below the button
    engine::Ref<GameplayTouchesBlocker> _touchesBlocker;  ///< likewise
    bool _disableClick = false;
    engine::Vector3 _scaleBeforeDrag;

    FIELDS(BoxButton, _box, _touchesBlocker)
};

}  // namespace game
