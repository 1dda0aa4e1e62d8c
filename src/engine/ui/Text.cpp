/*
 * Turns a tagged string into glyph quads and tells the layout how much room it wants. TaggedText
 * strips the tags and BreakLines wraps the rest, for painting as for measuring, and both go by the
 * metrics of the text's own size, so that measured and painted lines agree. Line breaks aren't
 * kept: the setters only mark what is out of date, and each call breaks the text anew. Without a
 * font, a positive size or a value, nothing is painted and the measures are 0.
 */
#include "engine/ui/Text.h"

#include "engine/data/Types.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/TextLines.h"
#include "engine/ui/layout/Layout.h"

#include <limits>

namespace engine {

constexpr float noLimit = std::numeric_limits<float>::max();

void Text::SetValue(std::string value) {
    if (_value == value) return;
    _value = std::move(value);
    Changed();
}
void Text::SetFont(engine::Font* font) {
    if (_font == font) return;
    _font = font;
    Changed();
}
void Text::SetSize(int size) {
    if (_size == size) return;
    _size = size;
    Changed();
}
// Neither line breaks nor wished sizes depend on the alignment, so the layout is left alone.
void Text::SetAlignment(enum Alignment alignment) {
    if (_alignment == alignment) return;
    _alignment = alignment;
    MarkVerticesDirty();
}

void Text::SetLineOrder(LineOrder order) {
    if (_lineOrder == order) return;
    _lineOrder = order;
    MarkVerticesDirty();
}

// For what alters the measures as well as the look. The material is included because the texture
// comes from the font.
void Text::Changed() {
    MarkVerticesDirty();
    MarkMaterialDirty();
    Layout::MarkDirty(Rect());
}

float Text::PreferredWidth() const {
    if (!_font || _size <= 0 || _value.empty()) return 0;
    float widest = 0;
    // Without a limit only line feeds break, so this finds the longest line as it was written.
    for (const TextLine& line : BreakLines(TaggedText(_value).Characters, *_font, _size, noLimit))
        widest = std::max(widest, line.Width);
    return widest;
}

int Text::LineCount() const {
    // BreakLines returns one line even for no characters, so an empty value has to be caught here
    // to count as 0.
    if (!_font || _size <= 0 || _value.empty()) return 0;
    return static_cast<int>(BreakLines(TaggedText(_value).Characters, *_font, _size, Rect().Width()).size());
}

float Text::PreferredHeight() const {
    return _font && _size > 0 ? static_cast<float>(LineCount()) * _font->LineHeightAt(_size) : 0;
}

// The height depends on the width that the rectangle has at this moment, so the width must be
// settled before the vertical axis is asked.
LayoutSizes Text::Sizes(LayoutAxis axis) const {
    return {-1, axis == LayoutAxis::Horizontal ? PreferredWidth() : PreferredHeight(), -1};
}

Texture* Text::MainTexture() const { return _font ? &_font->Atlas() : nullptr; }

/// The colour of each character.
static std::vector<Color32> ColorsOf(const TaggedText& text, Color32 plain) {
    // Each paint covers all from its start to the end, so they must come in ascending order: with
    // red from 2 and plain from 5, characters 2 to 4 stay red.
    std::vector<Color32> colors(text.Characters.size(), plain);
    for (const TaggedText::Paint& paint : text.Paints) {
        Color32 color = paint.IsPlain ? plain : paint.Color;
        // A tag's colour fades with the text: 255 under a plain alpha of 128 gives 128.
        if (!paint.IsPlain) color.a = static_cast<std::uint8_t>(color.a * plain.a / 255);
        std::fill(colors.begin() + static_cast<std::ptrdiff_t>(paint.From), colors.end(), color);
    }
    return colors;
}

void Text::FillMesh(MeshBuilder& mesh) {
    if (!_font || _size <= 0 || _value.empty()) return;
    const TaggedText text(_value);
    const std::vector<TextLine> lines = BreakLines(text.Characters, *_font, _size, Rect().Width());

    // Glyphs are rasterized at their size on screen, but placed by the metrics of the text's own size, so that lines
    // break alike on all phones.
    const engine::Canvas* canvas = Canvas();
    // At size 32 and a scale of 1.5, glyphs are drawn at 48 and toUnits is 2/3. The minimum of 1
    // keeps the division below valid.
    const int drawnSize = std::max(RoundToInt(static_cast<float>(_size) * (canvas ? canvas->ScaleFactor() : 1)), 1);
    const float toUnits = static_cast<float>(_size) / static_cast<float>(drawnSize);
    _font->Request(text.Characters, drawnSize);

    const engine::Rect area = Rect().Rect();
    const Vector2 fraction = FractionOf(_alignment);
    const float lineHeight = _font->LineHeightAt(_size);
    // Negative when the lines overflow. With a height of 100, two lines of 30 and a fraction.y of
    // 0.5, 40 are free and the first line starts 20 below the upper edge.
    const float free = area.height - lineHeight * static_cast<float>(lines.size());
    float baseline = area.Max().y - free * (1 - fraction.y) - _font->AscentAt(_size);
    const std::vector<Color32> colors = ColorsOf(text, Color());
    for (const TextLine& line : lines) {
        float x = area.x + (area.width - line.Width) * fraction.x;
        const std::u32string_view characters(text.Characters.data() + line.Begin, line.End - line.Begin);
        const std::vector<std::size_t> order = _lineOrder ? _lineOrder(characters) : std::vector<std::size_t>();
        for (std::size_t place = 0; place < characters.size(); ++place) {
            // The order maps places on the line to characters, and unless empty it needs an entry
            // for each of them. Colours go by the character's index, so they follow it to its new
            // place.
            const std::size_t i = line.Begin + (order.empty() ? place : order[place]);
            const Color32 color = colors[i];
            const Glyph glyph = _font->GetGlyph(text.Characters[i], drawnSize);
            // A glyph without width, gets no quad but still advances x.
            if (glyph.MaxX > glyph.MinX) {
                const Vector2 min = Vector2{static_cast<float>(glyph.MinX), static_cast<float>(glyph.MinY)} * toUnits;
                const Vector2 max = Vector2{static_cast<float>(glyph.MaxX), static_cast<float>(glyph.MaxY)} * toUnits;
                const int first = mesh.AddVertex({x + min.x, baseline + min.y}, color, glyph.Uv[0]);
                mesh.AddVertex({x + min.x, baseline + max.y}, color, glyph.Uv[1]);
                mesh.AddVertex({x + max.x, baseline + max.y}, color, glyph.Uv[2]);
                mesh.AddVertex({x + max.x, baseline + min.y}, color, glyph.Uv[3]);
                mesh.AddTriangle(first, first + 1, first + 2);
                mesh.AddTriangle(first, first + 2, first + 3);
            }
            x += static_cast<float>(_font->Advance(text.Characters[i], _size));
        }
        baseline -= lineHeight;
    }
}

void Text::OnEnable() {
    Graphic::OnEnable();
    MarkVerticesDirty();  // the atlas may be another one by now
}

void Text::RefreshAll(const engine::Font& font) {
    for (Text* text : FindAll<Text>())
        if (text->_font == &font) text->MarkVerticesDirty();
}

REGISTER_TYPE(Text)

}  // namespace engine
