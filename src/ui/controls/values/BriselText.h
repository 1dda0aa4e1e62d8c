#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/data/TypeList.h"
#include "engine/maths/Color.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Component.h"
#include "engine/ui/Font.h"

#include <string>
#include <vector>

namespace ui {

enum class HorizontalAlignment { Center, Left, Right };
ENUM_NAMES(HorizontalAlignment, Center, Left, Right)
enum class VerticalAlignment { Center, Top, Bottom };  ///< Top: the last line stands on the origin
ENUM_NAMES(VerticalAlignment, Center, Top, Bottom)
enum class TextEffect { None, Outline, Shadow, OutlineAndShadow };
ENUM_NAMES(TextEffect, None, Outline, Shadow, OutlineAndShadow)

/// The text and style of a BriselText. Lengths are font pixels.
struct BriselTextStyle {
    std::string Text;
    engine::Asset<engine::Font> Font;
    int FontSize = 24;
    float CharacterSize = 1;  ///< world units per font pixel
    engine::Color Color = engine::Color::White;
    HorizontalAlignment Horizontal = HorizontalAlignment::Center;
    VerticalAlignment Vertical = VerticalAlignment::Center;
    int SpacingX = 0;
    int SpacingY = 0;
    int MaxWidth = 0;         ///< 0: lines end at line feeds only; below 0: nothing is drawn
    int MaxHeight = 0;        ///< limits the lines, with the same special values
    bool BreakDigits = true;  ///< the parts of "1 000 000" stay on one line
    TextEffect Effect = TextEffect::None;
    float OutlineSize = 0;
    engine::Color OutlineColor = engine::Color::Red;
    engine::Vector2 ShadowOffset{3, -3};
    engine::Color ShadowColor{0, 0, 0, 0.3f};
    float EffectsShiftZ = 0.1f;  ///< depth offset between the text, its outline and its shadow

    bool IsOutlineActive() const { return Effect == TextEffect::Outline || Effect == TextEffect::OutlineAndShadow; }
    bool IsShadowActive() const { return Effect == TextEffect::Shadow || Effect == TextEffect::OutlineAndShadow; }
    bool operator==(const BriselTextStyle&) const = default;

    SETTINGS(BriselTextStyle, Text, Font, FontSize, CharacterSize, Color, Horizontal, Vertical, SpacingX, SpacingY,
             MaxWidth, MaxHeight, BreakDigits, Effect, OutlineSize, OutlineColor, ShadowOffset, ShadowColor,
             EffectsShiftZ)
};

/// A text in the world, as one mesh. Changes to its style apply in the same frame.
class BriselText : public engine::Component, public BriselTextStyle {  ///< unused
public:
    using Companions = engine::TypeList<engine::MeshFilter, engine::MeshRenderer>;

    struct Line {
        std::u32string Text;
        float Width;
    };
    std::vector<Line> GetWrappedText() const;
    /// The height runs from the top of the first line to the bottom of the last.
    engine::Vector2 Size() const;

protected:
    void LateUpdate() override;
    void OnDestroy() override;

private:
    struct PlacedGlyph {
        engine::Glyph Glyph;
        engine::Vector2 Position;
    };
    int LineStep() const;
    float Ascent() const;
    std::vector<PlacedGlyph> PlaceGlyphs() const;
    void RebuildMesh();

    BriselTextStyle _shown;
    engine::Ref<engine::Texture> _shownAtlas;
    engine::Ref<engine::Mesh> _mesh;
};

}  // namespace ui
