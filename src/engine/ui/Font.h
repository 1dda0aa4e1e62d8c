#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/maths/Vector.h"

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Material;
class Texture;

/// The metrics of a character at one size, in whole pixels from its origin on the baseline.
struct Glyph {
    int Advance = 0;
    int MinX = 0, MaxX = 0, MinY = 0, MaxY = 0;
    /// UVs in the atlas: lower left, upper left, upper right, lower right. The glyph may be stored rotated.
    std::array<Vector2, 4> Uv;
};

/// Rasterizes glyphs into an atlas on demand, at any size. A character that the first typeface lacks comes from the
/// next; one that none has becomes a box.
class Font final : public AssetObject {
public:
    /// By the names of installed typefaces, "Quicksand-Bold". Missing ones are logged and left out.
    static Font& New(std::string name, std::vector<std::string> typefaces);
    ~Font() override;

    // Measures of a line at the font's own size. Capitals stand in its middle.
    int OwnSize() const;
    int LineHeight() const;
    int Ascent() const;
    // The same at another size.
    float LineHeightAt(int size) const {
        return static_cast<float>(LineHeight() * size) / static_cast<float>(OwnSize());
    }
    float AscentAt(int size) const { return static_cast<float>(Ascent() * size) / static_cast<float>(OwnSize()); }

    /// Its main texture is the atlas.
    engine::Material& Material();
    engine::Texture& Atlas();

    /// Rasterizes all characters of a text first, so that a rebuild of the atlas can't invalidate some of their UVs.
    void Request(std::u32string_view text, int size);
    void Request(std::string_view text, int size);
    /// Rasterizes the glyph if necessary. A lone surrogate gives the missing-character box.
    Glyph GetGlyph(char32_t character, int size);
    /// The advance width, without rasterizing the glyph.
    int Advance(char32_t character, int size);

    /// Raised when the atlas is rebuilt, which invalidates all UVs.
    static Event<Font*>& Rebuilt();

private:
    struct Content;
    explicit Font(std::string name);

    std::unique_ptr<Content> _content;
};

}  // namespace engine
