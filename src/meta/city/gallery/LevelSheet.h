#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "game/core/data/LevelSettings.h"
#include "meta/city/gallery/LevelPhoto.h"
#include "ui/localization/LocalizedTextModule.h"

#include <vector>

namespace city {

/// The visible part of a gallery page: the room's photo, its name and the stars earned.
class LevelSheet final : public engine::Component {
public:
    /// Leaves the photo showing its spinner.
    void Initialize(const game::LevelSettings& level);
    LevelPhoto& Photo() const { return *_photo; }

private:
    engine::Ref<LevelPhoto> _photo;
    engine::Ref<ui::LocalizedTextModule> _roomName;
    engine::Ref<engine::SceneObject> _starsRoot;
    std::vector<engine::Ref<engine::SceneObject>> _starsFill;

    FIELDS(LevelSheet, _photo, _roomName, _starsRoot, _starsFill)
};

}  // namespace city
