#pragma once

#include "engine/ui/Image.h"

namespace ui {

/// Maps the red, green and blue channels of its sprite to three colours; the image's own colour replaces red.
class OverlayByChannelsImage : public engine::Image {  ///< unused
public:
    engine::Color OverlayRChannel() const { return Color(); }                 ///< unused
    void SetOverlayRChannel(const engine::Color& color) { SetColor(color); }  ///< unused
    engine::Color OverlayGChannel() const { return _overlayGChannel; }        ///< unused
    void SetOverlayGChannel(const engine::Color& color);                      ///< unused
    engine::Color OverlayBChannel() const { return _overlayBChannel; }        ///< unused
    void SetOverlayBChannel(const engine::Color& color);                      ///< unused

    void MarkVerticesDirty() override;

protected:
    engine::Ref<engine::Material> ModifyMaterial(engine::Ref<engine::Material> material) override;
    void OnDisable() override;

private:
    void DropMaterial();

    engine::Color _overlayGChannel;
    engine::Color _overlayBChannel;
    engine::Ref<engine::Material> _defaultMaterial;  ///< the source of the private copy
    engine::Ref<engine::Material> _modifiedMaterial;

    FIELDS(OverlayByChannelsImage, _overlayGChannel, _overlayBChannel)
};

}  // namespace ui
