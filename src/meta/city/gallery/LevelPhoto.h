#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "engine/ui/Image.h"

#include <optional>
#include <string>

namespace city {

/// Shows the saved photo of a level: a spinner while it loads, then the photo, or a sign when there is none. It owns
/// the texture, and drops a load that is overtaken or no longer wanted. The template is `city/LevelPhoto`.
class LevelPhoto final : public engine::Component {
public:
    void ShowLoading();
    /// Ends when the photo or the sign is shown, or the load was dropped.
    engine::Task<> LoadAsync(std::string levelId);
    void Unload();
    bool HasPhoto() const { return _levelScreenshot.Get() != nullptr; }  ///< unused

protected:
    void OnDestroy() override { Unload(); }

private:
    engine::Ref<engine::SceneObject> _loadingIcon;  ///< optional
    engine::Ref<engine::RawImage> _levelImage;
    engine::Ref<engine::SceneObject> _noImage;  ///< optional
    engine::Ref<engine::Texture> _levelScreenshot;
    std::optional<engine::CancellationSource> _load;

    FIELDS(LevelPhoto, _loadingIcon, _levelImage, _noImage)
};

}  // namespace city
