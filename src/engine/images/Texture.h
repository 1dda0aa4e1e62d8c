#pragma once

#include "engine/assets/Asset.h"
#include "engine/maths/Color.h"
#include "engine/maths/Geometry.h"

#include <memory>
#include <span>
#include <string>
#include <vector>

namespace engine {

class GpuTexture;
class RenderTexture;

/// A 2D texture. Row 0 of its pixels is the bottom row.
class Texture : public AssetObject {
public:
    /// Without an alpha channel all that is written counts as opaque.
    static Texture& New(int width, int height, std::string name = {}, bool hasAlpha = true);
    /// One pixel of that colour, shared by all who ask. A white one is drawn where no texture is given.
    static Texture& Plain(Color32 color = {});
    ~Texture() override;

    int Width() const { return _width; }
    int Height() const { return _height; }
    bool HasAlpha() const { return _hasAlpha; }

    bool IsSmooth = true;     ///< bilinear filtering
    bool IsMipmapped = true;  ///< avoids shimmer when drawn small; not worth it for textures that change often
    bool Repeats = false;     ///< wraps instead of clamping

    /// Loads a PNG or JPEG image. Returns false and changes nothing for any other data.
    [[nodiscard]] bool LoadImage(std::span<const std::uint8_t> bytes);
    std::vector<std::uint8_t> ToPng() const;

    /// Row by row. What is written here shows after Apply.
    std::span<Color32> Pixels() { return _pixels; }
    std::span<const Color32> Pixels() const { return _pixels; }
    void Apply() { ++_version; }
    /// Copies an area of a render texture, or of the screen, to (x, y). The screen is complete only after rendering: in
    /// a routine that waited for the end of the frame.
    void ReadPixels(const RenderTexture* source, const Rect& area, int x = 0, int y = 0);

protected:
    Texture(std::string name, int width, int height, bool hasAlpha);

private:
    friend class GpuTexture;

    int _width, _height;
    bool _hasAlpha;
    std::vector<Color32> _pixels;
    std::uint32_t _version = 1;
    mutable std::unique_ptr<GpuTexture> _gpu;
};

/// A texture that cameras draw into.
class RenderTexture final : public Texture {
public:
    static RenderTexture& New(int width, int height, int depthBits = 24, int samples = 0, std::string name = {});
    /// Borrows a pooled render target. Give it back with `Return`.
    static RenderTexture& Borrow(int width, int height, int depthBits = 24, int samples = 0);
    static void Return(RenderTexture* borrowed);

    int DepthBits() const { return _depthBits; }
    int Samples() const { return _samples; }

    /// The colour that it reads as in a headless run.
    void SetPlainColor(const Color& color) const { _plainColor = color; }
    std::vector<Color32> ReadBack(int x, int y, int width, int height) const;

private:
    RenderTexture(std::string name, int width, int height, int depthBits, int samples);

    int _depthBits, _samples;
    mutable Color32 _plainColor{0, 0, 0, 0};
};

}  // namespace engine
