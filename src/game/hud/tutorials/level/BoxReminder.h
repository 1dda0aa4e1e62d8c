#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace game {

class Box;

/// Lets the tutorial hand tap at a box or crate of its room when the player hesitates and only a tap leads on: to open
/// it, to take out the next item, or to clear it away when it is empty. It never interrupts another tutorial.
class BoxReminder final : public engine::Component {
protected:
    void Update() override;
    void OnDisable() override { Restart(); }

private:
    /// The box to tap next; none while the player has something else to do.
    Box* FindWaitingBox() const;
    /// Hides the reminder's hand and starts the wait anew.
    void Restart();
    void OnBoxClicked(Box&) { Restart(); }

    float _patience = 3;  ///< seconds

    engine::Ref<Box> _waitingBox;
    float _waited = 0;
    engine::Ref<const engine::Transform> _pointedAt;  ///< set while the reminder shows the hand

    FIELDS(BoxReminder, _patience)
};

}  // namespace game
