/*
 * Writes the values of one save into the preview's texts, formatted for the current culture, and
 * switches the mark for its place.
 */
#include "cloud/screens/SavePreview.h"

#include "engine/data/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Culture.h"
#include "engine/ui/Text.h"
#include "ui/localization/LocalizedTextModule.h"

namespace cloud {

void SavePreview::Initialize(const Data& data) {
    // The level is captured by value, because the formatter can outlive data. The word "Level" and
    // the number 12 give "Level 12".
    _levelText->SetFormatter([level = data.LevelNumber](const engine::Culture& culture, const std::string& word) {
        return word + " " + culture.Number(level);
    });
    _levelText->SetKey("level", true);
    const engine::Culture& culture = engine::Culture::Current();
    _starsText->SetValue(culture.Number(data.StarsAmount));
    _moneyText->SetValue(culture.Number(data.MoneyAmount));
    _dateText->SetValue(culture.ShortDate(data.CreateTime));
    _timeText->SetValue(culture.ShortTime(data.CreateTime));
    _cloudMark->SetActive(data.IsCloud);
    _deviceMark->SetActive(!data.IsCloud);
}

REGISTER_TYPE(SavePreview)

}  // namespace cloud
