#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/tween/Sequence.h"

#include <optional>

namespace engine {
class Canvas;
class CanvasGroup;
class Image;
class RectTransform;
class Text;
}  // namespace engine
namespace ui {
class ZephraButton;
}

namespace home {

class HomeMap;
class MapActionScriptsController;
class MapProgressBarVfx;
class MessageView;

/// The home's level and the experience towards the next one. Says "coming soon" once the progression is used up.
class MapProgressBar final : public engine::Component {
public:
    /// Shows the map's experience at once.
    void Initialize(HomeMap& map, engine::Canvas& canvas, MapActionScriptsController& actionsController,
                    MessageView& messageView);

    engine::RectTransform& RectTransform() const;
    /// Replaces a running animation. Stars fly into the bar from `source`, a point of the map.
    void SetValue(int points, bool animate, std::optional<engine::Vector3> source = {});

private:
    struct View {
        int Level;
        float Progress;  ///< 0 to 1
        bool IsComingSoon;
    };

    View GetProgressData(int points) const;
    void ResetView(const View& view);
    void AppendFill(engine::Sequence& sequence, float progress, const std::optional<engine::Vector3>& source);
    /// The bar swells under the overlay, and comes back with the view.
    void AppendFlash(engine::Sequence& sequence, const View& view);

    engine::Ref<engine::Image> _progressBarFillBack;  ///< runs ahead to the new value
    engine::Ref<engine::Image> _progressBarFillFront;
    engine::Ref<engine::Image> _levelIcon;
    engine::Ref<engine::Text> _levelText;
    engine::Ref<engine::Text> _comingSoonText;
    engine::Ref<ui::ZephraButton> _comingSoonButton;
    engine::Ref<engine::CanvasGroup> _overlay;
    engine::Ref<MapProgressBarVfx> _vfx;

    engine::Ref<HomeMap> _map;
    engine::Ref<engine::Canvas> _canvas;
    engine::Ref<MapActionScriptsController> _actionsController;
    int _level = 0;

    FIELDS(MapProgressBar, _progressBarFillBack, _progressBarFillFront, _levelIcon, _levelText, _comingSoonText,
           _comingSoonButton, _overlay, _vfx)
};

}  // namespace home
