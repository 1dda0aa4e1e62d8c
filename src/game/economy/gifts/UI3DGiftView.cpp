/*
 * Borrows a square render texture while enabled, aims the gift's camera at it and shows it through
 * a private copy of the image's material. The setters mark the material dirty, and ModifyMaterial
 * writes the current fill and flash values into the copy. A second component turns the global fog
 * setting off around its camera's render and puts the old value back.
 */
#include "game/economy/gifts/UI3DGiftView.h"

#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"

#include <utility>

namespace game {

void UI3DGiftView::OnEnable() {
    RawImage::OnEnable();
    if (!_giftObject && _holder->ChildCount() > 0) _giftObject = &_holder->Child(0);
    _renderTexture = &engine::RenderTexture::Borrow(_textureSize, _textureSize, 16, 2);
    SetTexture(_renderTexture.Get());
    _camera->Target = _renderTexture;
    // Orthographic size is half the visible height: 512 at a local scale of 0.5 gives 128.
    _camera->OrthographicSize = _cameraSize / 2 * _camera->GetTransform().LocalScale().x;
    _camera->SetEnabled(true);
    MarkMaterialDirty();
}

void UI3DGiftView::OnDisable() {
    SetTexture(nullptr);
    if (_camera) {
        _camera->SetEnabled(false);
        _camera->Target = nullptr;
    }
    engine::RenderTexture::Return(std::exchange(_renderTexture, nullptr).Get());
    Destroy(_materialCopy.Get());
    RawImage::OnDisable();
}

engine::Ref<engine::Material> UI3DGiftView::ModifyMaterial(engine::Ref<engine::Material> material) {
    if (!material) return material;
    // Writing into a copy leaves the shared material untouched; a new base material needs a new
    // copy.
    if (!_materialCopy || _copiedMaterial != material) {
        Destroy(_materialCopy.Get());
        _materialCopy = &material->Copy();
        _copiedMaterial = material;
    }
    _materialCopy->SetColor("_InactiveFillColor", _inactiveFillColor);
    // Progress 0.25 between bounds 0.2 and 0.6 fills up to 0.3.
    _materialCopy->SetFloat("_FillProgress", engine::Lerp(_bottomBound, _topBound, _progress));
    _materialCopy->SetColor("_OverlayColor", _overlayColor);
    _materialCopy->SetFloat("_OverlayIntensity", _overlayIntensity);
    return _materialCopy;
}

void UI3DGiftViewCamera::Awake() {
    engine::Camera& camera = *Get<engine::Camera>();
    camera.BeforeRender.Add(this,
                            [this](engine::Camera&) { _isFogEnabled = std::exchange(engine::Quality().Fog, false); });
    camera.AfterRender.Add(this, [this](engine::Camera&) { engine::Quality().Fog = _isFogEnabled; });
}

REGISTER_TYPE(UI3DGiftView)
REGISTER_TYPE(UI3DGiftViewCamera)

}  // namespace game
