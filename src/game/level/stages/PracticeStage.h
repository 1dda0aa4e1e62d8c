#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Component.h"
#include "game/level/items/SnapResult.h"

#include <map>
#include <optional>

namespace game {

class Stuff;

/// A room to tidy for its own sake: what stands wrong says so, the line moves up, what falls out comes back, and a
/// player who hesitates is shown where something goes.
class PracticeStage final : public engine::Component {
protected:
    void Start() override;
    void Update() override;

private:
    void OnSnapped(Stuff& stuff, bool playFeedbacks);
    void OnLost(Stuff& stuff);
    void OnDragStarted(Stuff& stuff);
    void MarkWrongPlaces();
    /// Says aloud that the item is wrong there, or that everything is right now.
    void Comment(Stuff& stuff) const;
    void ShowHint();
    void Complete();

    float _hintAfter = 8;  ///< seconds without a move
    float _quietSince = 0;
    engine::Ref<engine::SceneObject> _hint;
    std::map<const Stuff*, std::optional<SnapResult>> _lyingAbout;  ///< the cells under what was not moved yet
    engine::Asset<engine::Sprite> _photo;

    FIELDS(PracticeStage, _hintAfter)
};

}  // namespace game
