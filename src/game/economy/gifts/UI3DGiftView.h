#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Color.h"
#include "engine/ui/Image.h"

namespace engine {
class Camera;
}

namespace game {

/// An image of a 3D gift, which its own camera renders into a texture. Above the progress it is a flat silhouette.
class UI3DGiftView final : public engine::RawImage {
public:
    engine::Transform* HolderTransform() const { return _holder.Get(); }  ///< unused
    engine::Transform* GiftObjectTransform() const { return _giftObject.Get(); }

    /// From 0 to 1, between the bounds.
    float Progress() const { return _progress; }
    void SetProgress(float progress) { Change(_progress, engine::Clamp01(progress)); }
    // The gift's vertical bounds, as fractions of the texture's height.
    float TopBound() const { return _topBound; }  ///< unused
    void SetTopBound(float bound) { Change(_topBound, bound); }
    float BottomBound() const { return _bottomBound; }                 ///< unused
    void SetBottomBound(float bound) { Change(_bottomBound, bound); }  ///< unused
    // The flash.
    engine::Color OverlayColor() const { return _overlayColor; }                        ///< unused
    void SetOverlayColor(const engine::Color& color) { Change(_overlayColor, color); }  ///< unused
    float OverlayIntensity() const { return _overlayIntensity; }                        ///< unused
    void SetOverlayIntensity(float intensity) { Change(_overlayIntensity, intensity); }

protected:
    void OnEnable() override;
    void OnDisable() override;
    engine::Ref<engine::Material> ModifyMaterial(engine::Ref<engine::Material> material) override;

private:
    template <class T>
    void Change(T& member, const T& value) {
        member = value;
        MarkMaterialDirty();
    }

    engine::Ref<engine::Camera> _camera;  ///< orthographic
    engine::Ref<engine::Transform> _holder;
    engine::Ref<engine::Transform> _giftObject;  ///< none: the holder's first child
    int _textureSize = 512;
    float _cameraSize = 512;  ///< the visible height
    float _topBound = 1, _bottomBound = 0;
    engine::Color _inactiveFillColor = engine::Color::Black;
    float _progress = 1;
    engine::Color _overlayColor = engine::Color::White;
    float _overlayIntensity = 0;

    engine::Ref<engine::RenderTexture> _renderTexture;
    engine::Ref<engine::Material> _materialCopy, _copiedMaterial;

    FIELDS(UI3DGiftView, _camera, _holder, _giftObject, _textureSize, _cameraSize, _topBound, _bottomBound,
           _inactiveFillColor, _progress, _overlayColor, _overlayIntensity)
};

/// Switches the fog off while the camera beside it renders.
class UI3DGiftViewCamera final : public engine::Component {
protected:
    void Awake() override;

private:
    bool _isFogEnabled = false;

    FIELDS(UI3DGiftViewCamera)
};

}  // namespace game
