/*
 * Builds a mesh of glyph quads for a text. LateUpdate compares the style with the copy in _shown
 * and calls RebuildMesh when it differs. That requests the glyphs, wraps the text into lines,
 * places the glyphs around the origin by alignment, and repeats them for each layer. Wrapping and
 * placing must add up the same advances, or aligned lines would be off. Lengths are in font pixels
 * until CharacterSize scales the vertices.
 */
#include "ui/controls/values/BriselText.h"

#include "engine/assets/Resources.h"
#include "engine/data/Types.h"
#include "engine/text/Text.h"

namespace ui {

using engine::Vector2;

int BriselText::LineStep() const { return Font->LineHeight() / Font->OwnSize() * FontSize + SpacingY; }
float BriselText::Ascent() const { return Font->AscentAt(FontSize); }

std::vector<BriselText::Line> BriselText::GetWrappedText() const {
    std::vector<Line> lines;
    // A maximum of zero means no limit, while a negative one gives no lines.
    if (!Font || MaxWidth < 0 || MaxHeight < 0 || Text.empty()) return lines;
    std::u32string text;
    // Decoded first, so that the indices below count characters and a cut cannot split one.
    for (std::string_view rest = Text; !rest.empty();) text += engine::TakeCharacter(rest);

    // The current line, its last word, and the widths of both.
    std::size_t lineBegin = 0, wordBegin = 0;
    float width = 0, widthBeforeWord = 0;
    const auto finishLine = [&](std::size_t end, float lineWidth, std::size_t next) {
        lines.push_back({text.substr(lineBegin, end - lineBegin), lineWidth});
        lineBegin = wordBegin = next;
        width = 0;
    };
    const auto isDigit = [&](std::size_t at) { return text[at] >= '0' && text[at] <= '9'; };
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '\n') {
            finishLine(i, width, i + 1);
            continue;
        }
        // A line can break at a space that ends a word. With BreakDigits a space after a digit is
        // no such place, which holds "10 000" together. The width is noted before the space is
        // added, since a break drops it.
        if (text[i] == ' ' && i > wordBegin && !(BreakDigits && isDigit(i - 1))) {
            wordBegin = i + 1;
            widthBeforeWord = width;
        }
        const auto advance = static_cast<float>(Font->Advance(text[i], FontSize) + SpacingX);
        width += advance;
        // A first character wider than MaxWidth stays on its line; otherwise an empty line would
        // come before it.
        if (MaxWidth == 0 || width <= static_cast<float>(MaxWidth) || i == lineBegin) continue;
        if (wordBegin > lineBegin) {
            // With advances of 10 and MaxWidth 40, "ab cd" overflows at the d: i goes back to the
            // space, the line is "ab" with width 20, and the loop measures "cd" again.
            i = wordBegin - 1;  // the word moves to the next line
            finishLine(i, widthBeforeWord, wordBegin);
        } else if (text[i] == ' ') {
            finishLine(i, width - advance, i + 1);
        } else {
            // A word longer than the line is cut, and this character is already counted as the
            // first of the next line.
            finishLine(i, width - advance, i);
            width = advance;
        }
    }
    // Also gives an empty last line when the text ends with a line break.
    finishLine(text.size(), width, text.size());

    // The first line needs only the glyph height, and each further line one line step.
    const auto limit = static_cast<std::size_t>(LineStep() > 0 ? MaxHeight / LineStep() + 1 : 0);
    // With MaxHeight 50 and step 20 the limit is 3 lines. A step of zero or less gives 0, which
    // cuts nothing.
    if (MaxHeight > 0 && limit > 0 && lines.size() > limit) lines.resize(limit);
    return lines;
}

static Vector2 SizeOf(const std::vector<BriselText::Line>& lines, float ascent, int lineStep) {
    if (lines.empty()) return {};
    float width = 0;
    for (const BriselText::Line& line : lines) width = std::max(width, line.Width);
    return {width, ascent + static_cast<float>(lineStep) * static_cast<float>(lines.size() - 1)};
}

Vector2 BriselText::Size() const { return Font ? SizeOf(GetWrappedText(), Ascent(), LineStep()) : Vector2(); }

std::vector<BriselText::PlacedGlyph> BriselText::PlaceGlyphs() const {
    std::vector<PlacedGlyph> glyphs;
    const std::vector<Line> lines = GetWrappedText();
    if (lines.empty()) return glyphs;
    const auto step = static_cast<float>(LineStep());
    const float height = step * static_cast<float>(lines.size() - 1);
    // The first baseline. Three lines with step 20 and ascent 16 start at 40 for Top, which puts
    // the last baseline at 0; at -16 for Bottom; and at 12 otherwise, where the block spans 28 to
    // -28.
    float y = Vertical == VerticalAlignment::Top      ? height
              : Vertical == VerticalAlignment::Bottom ? -Ascent()
                                                      : (height - Ascent()) / 2;
    for (const Line& line : lines) {
        float x = Horizontal == HorizontalAlignment::Left    ? 0
                  : Horizontal == HorizontalAlignment::Right ? -line.Width
                                                             : -line.Width / 2;
        for (char32_t character : line.Text) {
            const engine::Glyph glyph = Font->GetGlyph(character, FontSize);
            if (character != ' ') glyphs.push_back({glyph, {x, y}});
            x += static_cast<float>(glyph.Advance + SpacingX);
        }
        y -= step;
    }
    return glyphs;
}

namespace {

/// A copy of all glyphs with its own offset and colour: outline, shadow or the text itself.
struct Layer {
    Vector2 Offset;
    float Z;
    engine::Color32 Color;
};

/// From the back to the front.
std::vector<Layer> LayersOf(const BriselTextStyle& style) {
    std::vector<Layer> layers;
    if (style.IsShadowActive()) layers.push_back({style.ShadowOffset, style.EffectsShiftZ * 2, style.ShadowColor});
    if (style.IsOutlineActive())
        for (Vector2 side : {Vector2{1, 0}, {0, 1}, {-1, 0}, {0, -1}, {1, 1}, {1, -1}, {-1, 1}, {-1, -1}})
            layers.push_back({side * style.OutlineSize, style.EffectsShiftZ, style.OutlineColor});
    // The text's own alpha is left out, because RebuildMesh passes it to the renderer as
    // _AlphaColor.
    layers.push_back({{}, 0, style.Color.WithAlpha(1)});
    return layers;
}

/// The corners of a glyph's quad and its UVs, in the order of Glyph::Uv. Half a pixel of padding on each side keeps its
/// soft edges.
void AddCorners(const engine::Glyph& glyph, Vector2 texel, std::vector<Vector2>& places, std::vector<Vector2>& uvs) {
    const auto sign = [](float difference) { return static_cast<float>((difference > 0) - (difference < 0)); };
    const Vector2 min{static_cast<float>(glyph.MinX) - 0.5f, static_cast<float>(glyph.MinY) - 0.5f};
    const Vector2 max{static_cast<float>(glyph.MaxX) + 0.5f, static_cast<float>(glyph.MaxY) + 0.5f};
    places.insert(places.end(), {min, {min.x, max.y}, max, {max.x, min.y}});
    for (std::size_t corner = 0; corner < 4; ++corner) {
        // The opposite corner tells which way is outwards in the atlas, even for a rotated or
        // mirrored glyph. In an atlas 256 wide, a corner at 0.25 opposite one at 0.5 moves down by
        // 1/512.
        const Vector2 outwards = glyph.Uv[corner] - glyph.Uv[(corner + 2) % 4];
        uvs.push_back(glyph.Uv[corner] + Vector2{sign(outwards.x), sign(outwards.y)} * texel / 2);
    }
}

}  // namespace

void BriselText::LateUpdate() {
    const engine::Texture* atlas = Font ? &Font->Atlas() : nullptr;
    if (!_mesh || _shownAtlas != atlas || _shown != *this) RebuildMesh();
}

void BriselText::RebuildMesh() {
    _shown = static_cast<const BriselTextStyle&>(*this);
    if (!_mesh) _mesh = Get<engine::MeshFilter>()->SharedMesh = &engine::Mesh::New("Text");
    // Comes before the Font check, so that removing the font clears the old text.
    _mesh->Clear();
    if (!Font) return;
    // Must precede the reads below, so that _shownAtlas, the texel size and the UVs match the
    // atlas after the request.
    Font->Request(Text, FontSize);
    _shownAtlas = &Font->Atlas();

    auto& renderer = *Get<engine::MeshRenderer>();
    if (renderer.Materials.empty()) renderer.Materials = {engine::Resources::Load<engine::Material>("Text")};
    renderer.Properties.SetTexture("_MainTex", &Font->Atlas());
    renderer.Properties.SetFloat("_AlphaColor", Color.a);

    const std::vector<PlacedGlyph> glyphs = PlaceGlyphs();
    const Vector2 texel = Vector2::One / static_cast<float>(Font->Atlas().Width());
    std::vector<engine::Vector3> vertices;
    std::vector<engine::Color32> colors;
    std::vector<Vector2> uvs;
    std::vector<std::uint32_t> triangles;
    for (const Layer& layer : LayersOf(*this))
        for (const auto& [glyph, position] : glyphs) {
            const auto first = static_cast<std::uint32_t>(vertices.size());
            std::vector<Vector2> corners;
            AddCorners(glyph, texel, corners, uvs);
            for (Vector2 corner : corners) {
                const Vector2 place = position + layer.Offset + corner;
                vertices.push_back(engine::Vector3{place.x, place.y, layer.Z} * CharacterSize);
            }
            colors.insert(colors.end(), 4, layer.Color);
            // Two triangles share the diagonal from corner 0 to 2. Vertices, colours and UVs grow
            // by four per quad and must stay in step.
            triangles.insert(triangles.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
        }
    _mesh->SetVertices(std::move(vertices));
    _mesh->SetColors(std::move(colors));
    _mesh->SetUVs(std::move(uvs));
    _mesh->SetTriangles(std::move(triangles));
}

// RebuildMesh created this mesh for this component, so it is destroyed here.
void BriselText::OnDestroy() { Destroy(_mesh.Get()); }

REGISTER_TYPE(BriselText)

}  // namespace ui
