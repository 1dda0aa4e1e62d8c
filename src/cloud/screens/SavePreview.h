#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/time/DateTime.h"

namespace engine {
class Text;
}
namespace ui {
class LocalizedTextModule;
}

namespace cloud {

/// Shows one save on the selection screen: where it is kept, its level, stars, gems, date and time.
class SavePreview final : public engine::Component {
public:
    struct Data {
        Data() = default;
        /// A time of unspecified kind counts as UTC.
        Data(int levelNumber, int stars, int gems, engine::DateTime time, bool isCloud)
            : IsCloud(isCloud),
              LevelNumber(levelNumber),
              StarsAmount(stars),
              MoneyAmount(gems),
              CreateTime(time.ToLocal()) {}

        bool IsCloud = false;
        int LevelNumber = 0;
        int StarsAmount = 0;
        int MoneyAmount = 0;
        engine::DateTime CreateTime;  ///< local time
    };

    void Initialize(const Data& data);

private:
    engine::Ref<ui::LocalizedTextModule> _levelText;
    engine::Ref<engine::Text> _starsText;
    engine::Ref<engine::Text> _moneyText;
    engine::Ref<engine::Text> _dateText;
    engine::Ref<engine::Text> _timeText;
    engine::Ref<engine::SceneObject> _cloudMark;
    engine::Ref<engine::SceneObject> _deviceMark;

    FIELDS(SavePreview, _levelText, _starsText, _moneyText, _dateText, _timeText, _cloudMark, _deviceMark)
};

}  // namespace cloud
