#pragma once

#include "engine/tween/Tween.h"
#include "meta/home/map/objects/SkinnedMapObject.h"

namespace home {

/// A skinned object that fades while a character stands behind it; a VisibilityController tells it when. Its skins
/// need transparent materials, which stay unchanged: the alpha is set for each renderer.
class SeeThroughMapObject final : public SkinnedMapObject {
public:
    static constexpr float Duration = 0.4f;  ///< of a fade, in seconds

    void Show(bool animate) { SetVisible(true, animate); }
    void Hide(bool animate) { SetVisible(false, animate); }
    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha);

protected:
    void OnSkinShown(MapObjectSkin& skin) override;

private:
    void SetVisible(bool visible, bool animate);

    float _invisibleAlpha = 0.4f;
    std::vector<engine::Ref<engine::Renderer>> _renderers;  ///< of the skin that is shown
    float _alpha = 1;
    bool _visible = true;
    engine::Tween _visibleTween;

    FIELDS(SeeThroughMapObject, _invisibleAlpha)
};

}  // namespace home
