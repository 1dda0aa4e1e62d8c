#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/render/Camera.h"
#include "engine/scene/Component.h"

namespace engine {
class AspectFitter;
class CanvasGroup;
class Image;
class Sprite;
class Text;
}  // namespace engine

namespace ui {

/// Base of start-up splashes. The game has its own; the two below are fallbacks.
class ZephraAppSplash : public engine::Component {
public:
    /// `picture` may be missing.
    virtual void Show(engine::Sprite* picture);
    /// Fades out, then destroys its object.
    virtual void HideAndDestroy();

protected:
    /// The group that fades: the assigned one, or that of this object. Without a group the splash doesn't fade.
    engine::CanvasGroup* Group() const;

private:
    engine::Ref<engine::CanvasGroup> _canvasGroup;
    engine::Ref<engine::Camera> _camera;
    engine::ClearMode _cameraClearMode{};

    FIELDS(ZephraAppSplash, _canvasGroup)
};

/// A picture that fills the screen.
class DefaultAppSplash : public ZephraAppSplash {
public:
    void Show(engine::Sprite* picture) override;

private:
    engine::Ref<engine::Image> _image;
    engine::Ref<engine::AspectFitter> _fitter;

    FIELDS(DefaultAppSplash, _image, _fitter)
};

/// A splash with only the product's name, for a game without an image.
class TemporaryAppSplash : public ZephraAppSplash {
public:
    void Show(engine::Sprite* picture) override;

private:
    engine::Ref<engine::Text> _projectName;

    FIELDS(TemporaryAppSplash, _projectName)
};

}  // namespace ui
