/*
 * Draws the image with a private material that carries three overlay colours. The setters only
 * store a colour and mark the material dirty; ModifyMaterial then writes the colours into the
 * copy. The copy is made on first use, replaced when the source material changes, and destroyed on
 * disable.
 */
#include "ui/controls/images/OverlayByChannelsImage.h"

#include "engine/data/Types.h"

namespace ui {

REGISTER_TYPE(OverlayByChannelsImage)

void OverlayByChannelsImage::SetOverlayGChannel(const engine::Color& color) {
    _overlayGChannel = color;
    MarkMaterialDirty();
}
void OverlayByChannelsImage::SetOverlayBChannel(const engine::Color& color) {
    _overlayBChannel = color;
    MarkMaterialDirty();
}

void OverlayByChannelsImage::MarkVerticesDirty() {
    Image::MarkVerticesDirty();
    MarkMaterialDirty();  // the material holds the colour, too
}

engine::Ref<engine::Material> OverlayByChannelsImage::ModifyMaterial(engine::Ref<engine::Material> material) {
    // As long as the source stays the same, the copy is reused and only its colours are set again.
    if (!_modifiedMaterial || material != _defaultMaterial) {
        DropMaterial();
        _defaultMaterial = material;
        _modifiedMaterial = material ? &material->Copy() : &engine::Material::New("ZephraTools/UI/OverlayByChannels");
    }
    _modifiedMaterial->SetColor("_OverlayRChannel", Color());
    _modifiedMaterial->SetColor("_OverlayGChannel", _overlayGChannel);
    _modifiedMaterial->SetColor("_OverlayBChannel", _overlayBChannel);
    return _modifiedMaterial;
}

void OverlayByChannelsImage::OnDisable() {
    Image::OnDisable();
    DropMaterial();
    MarkMaterialDirty();
}

void OverlayByChannelsImage::DropMaterial() {
    // On the first request there is no copy yet, so this gets a null pointer.
    Destroy(_modifiedMaterial.Get());
    _modifiedMaterial = nullptr;
}

}  // namespace ui
