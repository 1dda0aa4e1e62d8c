#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/render/Sprite.h"
#include "game/level/items/grid/SnapResult.h"
#include "game/level/stages/AbstractStage.h"

#include <map>
#include <optional>

namespace game {

class Stuff;

/// A room to tidy for its own sake: what stands wrong says so, the line moves up, what falls out comes back, and a
/// player who hesitates is shown where something goes.
class PracticeStage final : public AbstractStage {
public:
    /// Everything finds its place.
    void ForDebugConsole_TryToAutoComplete(int variant, bool almostComplete) override;

protected:
    void Awake() override;
    void Start() override;
    void Update() override;

private:
    void OnSnapped(Stuff& stuff, bool playFeedbacks);
    void OnLost(Stuff& stuff);
    void OnDragStarted(Stuff& stuff);
    /// The item has been moved for the first time: its floor is free again, and the player knows how it is done.
    void LeaveSpot(Stuff& stuff);
    void MarkWrongPlaces();
    /// Says aloud that the item is wrong there, or that everything is right now.
    void Comment(Stuff& stuff) const;
    /// What to help the player with; none when all is tidy.
    Stuff* NextToTidy() const;
    /// The player may go once nothing lies about and nothing waits on the line. What stands wrong doesn't hold him.
    void OfferToComplete();
    void ShowHint() override;
    /// Who has never played sees that things can be taken.
    void ShowMoveHint() const;
    void Complete();

    float _hintAfter = 8;  ///< seconds without a move
    float _quietSince = 0;
    engine::Ref<engine::SceneObject> _hint;
    std::map<const Stuff*, std::optional<SnapResult>> _lyingAbout;  ///< the cells under what was not moved yet
    engine::Asset<engine::Sprite> _photo;

    FIELDS(PracticeStage, _hintAfter)
};

}  // namespace game
