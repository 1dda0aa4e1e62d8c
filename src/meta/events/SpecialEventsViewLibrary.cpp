/*
 * Finds the view settings of an event by its id and fetches its content on demand. Content that is
 * loaded already is returned at once; otherwise it is downloaded if required and then loaded, each
 * step waiting for the one before.
 */
#include "meta/events/SpecialEventsViewLibrary.h"

#include "engine/assets/Resources.h"
#include "engine/data/Types.h"
#include "game/core/content/AddressableHelper.h"
#include "game/core/content/AddressableUtils.h"
#include "meta/events/data/SpecialEventViewContent.h"

#include <algorithm>

namespace events {

SpecialEventViewContent* SpecialEventViewSettings::Content() const {
    return engine::As<SpecialEventViewContent>(_content.Loaded()).Get();
}

engine::Task<engine::Ref<SpecialEventViewContent>> SpecialEventViewSettings::GetContentAsync(
    engine::CancellationToken token) {
    // Comes first so that loaded content needs no download check.
    if (_content.Loaded()) co_return Content();
    if (!co_await game::AddressableHelper::TryDownloadInBackgroundIfRequiredAsync(_content, "SE_" + eventId, token))
        co_return nullptr;
    co_return co_await game::AddressableUtils::LoadAssetAsync<SpecialEventViewContent>(_content, token);
}

SpecialEventsViewLibrary& SpecialEventsViewLibrary::Instance() { return engine::Settings<SpecialEventsViewLibrary>(); }

std::shared_ptr<SpecialEventViewSettings> SpecialEventsViewLibrary::GetViewSettings(std::string_view eventId) const {
    // Empty entries in the list are skipped, so they do no harm here.
    const auto found =
        std::ranges::find_if(_settings, [&](const auto& view) { return view && view->eventId == eventId; });
    return found == _settings.end() ? nullptr : *found;
}

REGISTER_TYPE(SpecialEventsViewLibrary)

}  // namespace events
