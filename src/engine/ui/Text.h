#pragma once

#include "engine/ui/Font.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/layout/Alignment.h"
#include "engine/ui/layout/LayoutParts.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Text in one font and size, wrapped to its width. Characters are laid out left to right unless a LineOrder is set.
/// Tags colour parts of it: "<color=red>3</color> of 5", "<color=#FF9900>".
class Text : public Graphic, public ILayoutElement {
public:
    const std::string& Value() const { return _value; }
    void SetValue(std::string value);
    engine::Font* Font() const { return _font.Get(); }
    void SetFont(engine::Font* font);
    int Size() const { return _size; }
    void SetSize(int size);
    engine::Alignment Alignment() const { return _alignment; }
    void SetAlignment(enum Alignment alignment);
    /// Returns the visual order of a line's characters from left to right, for right-to-left scripts.
    using LineOrder = std::vector<std::size_t> (*)(std::u32string_view line);
    void SetLineOrder(LineOrder order);

    /// The width without wrapping.
    float PreferredWidth() const;
    /// The height when wrapped to the current width.
    float PreferredHeight() const;
    /// How many lines it has now.
    int LineCount() const;

    /// Call when the font's atlas was rebuilt.
    static void RefreshAll(const engine::Font& font);

    Texture* MainTexture() const override;
    LayoutSizes Sizes(LayoutAxis axis) const override;

protected:
    void FillMesh(MeshBuilder& mesh) override;
    void OnEnable() override;

private:
    void Changed();

    std::string _value;
    Asset<engine::Font> _font;
    int _size = 32;
    enum Alignment _alignment = Alignment::MiddleCenter;
    LineOrder _lineOrder = nullptr;

    FIELDS(Text, _value, _font, _size, _alignment)
};

}  // namespace engine
