#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/AssetRef.h"
#include "engine/data/FieldMacros.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace events {

class SpecialEventViewContent;

/// The texts of one event, and where its pictures are downloaded from.
class SpecialEventViewSettings {
public:
    std::string eventId;
    std::string eventNameKey;
    std::string eventDescriptionKey;

    const engine::AssetRef& ContentReference() const { return _content; }  ///< unused
    /// Null until the content has been loaded.
    SpecialEventViewContent* Content() const;
    /// Downloads the content if needed and loads it. Gives null without a connection or after a failed download.
    engine::Task<engine::Ref<SpecialEventViewContent>> GetContentAsync(engine::CancellationToken token);

private:
    engine::AssetRef _content;

    FIELDS(SpecialEventViewSettings, eventId, eventNameKey, eventDescriptionKey, _content)
};

/// The view settings of all events that this build can show.
class SpecialEventsViewLibrary final : public engine::AssetObject {
public:
    static SpecialEventsViewLibrary& Instance();

    /// Null for an unknown event. Of two entries with one id, the first counts.
    std::shared_ptr<SpecialEventViewSettings> GetViewSettings(std::string_view eventId) const;

private:
    std::vector<std::shared_ptr<SpecialEventViewSettings>> _settings;

    FIELDS(SpecialEventsViewLibrary, _settings)
};

}  // namespace events
