#include "engine/render/Pattern.h"

#include "engine/assets/AssetReader.h"
#include "engine/data/FieldTypes.h"
#include "engine/render/Palette.h"
#include "engine/render/Texture.h"

#include <algorithm>

namespace engine {

namespace {

/// One form on a pattern, in pixels from the lower left corner. What crosses an edge goes on at the other side.
struct PatternShape {
    Vector4 rect;    ///< x, y, width, height
    Vector3 circle;  ///< x, y, radius
    float round = 0;
    float turn = 0;  ///< degrees
    std::string color = "white";
    float alpha = 1;
    float soft = 1;  ///< pixels over which its edge fades
    int count = 1;   ///< a row of them
    Vector2 step;    ///< from each to the next

    FIELDS(PatternShape, rect, circle, round, turn, color, alpha, soft, count, step)
};

/// A texture drawn from simple forms, for floors, wallpapers and cloth: what a .json file in content/textures/ says.
struct PatternDescription {
    int width = 256, height = 256;
    std::string color = "white";
    std::vector<PatternShape> shapes;

    FIELDS(PatternDescription, width, height, color, shapes)
};

/// Both as (centre, half size, rounding): a circle is a square that is nothing but corners.
struct Form {
    Vector2 centre, half;
    float round, soft;
};

Form FormOf(const PatternShape& shape) {
    float soft = std::max(shape.soft, 1.0f);
    if (shape.circle.z > 0)
        return {{shape.circle.x, shape.circle.y}, Vector2::One * shape.circle.z, shape.circle.z, soft};
    Vector2 half{shape.rect.z / 2, shape.rect.w / 2};
    return {Vector2{shape.rect.x, shape.rect.y} + half, half, std::min({shape.round, half.x, half.y}), soft};
}

/// How much of a pixel the form covers, by the distance to its edge.
float Cover(const Form& form, Vector2 from) {
    Vector2 beyond = Max(from, -from) - form.half + Vector2::One * form.round;
    float distance = Max(beyond, Vector2::Zero).Length() + std::min(std::max(beyond.x, beyond.y), 0.0f) - form.round;
    return Clamp01(0.5f - distance / form.soft);
}

Color ToColor(const Color32& pixel) {
    auto part = [](std::uint8_t byte) { return static_cast<float>(byte) / 255; };
    return {part(pixel.r), part(pixel.g), part(pixel.b), part(pixel.a)};
}

/// Paint over paint: what was there shines through where the new one is thin.
Color Over(const Color& paint, const Color& below) {
    float opacity = paint.a + below.a * (1 - paint.a);
    if (opacity <= 0) return below;
    return Lerp(below.WithAlpha(0), paint.WithAlpha(0), paint.a / opacity).WithAlpha(opacity);
}

void Paint(Texture& texture, const Form& form, float turn, const Color& color) {
    float reach = form.half.Length() + form.soft, cos = std::cos(turn), sin = std::sin(turn);
    int width = texture.Width(), height = texture.Height();
    auto wrap = [](int value, int size) { return (value % size + size) % size; };
    for (int y = FloorToInt(form.centre.y - reach); y <= CeilToInt(form.centre.y + reach); ++y)
        for (int x = FloorToInt(form.centre.x - reach); x <= CeilToInt(form.centre.x + reach); ++x) {
            Vector2 from = Vector2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f} - form.centre;
            float cover = Cover(form, {from.x * cos + from.y * sin, from.y * cos - from.x * sin});
            if (cover <= 0) continue;
            Color32& pixel = texture.Pixels()[static_cast<std::size_t>(wrap(y, height) * width + wrap(x, width))];
            pixel = Over(color.WithAlpha(color.a * cover), ToColor(pixel));
        }
}

}  // namespace

Texture& PaintPattern(const DataValue& description, const std::string& source) {
    PatternDescription pattern;
    AssetReader reader(source);
    ValueTypeOf<PatternDescription>().Read(&pattern, description, reader);

    Texture& texture = Texture::New(Clamp(pattern.width, 1, 2048), Clamp(pattern.height, 1, 2048));
    texture.Repeats = true;
    std::ranges::fill(texture.Pixels(), Color32(ColorOf(pattern.color)));
    for (const PatternShape& shape : pattern.shapes) {
        Form form = FormOf(shape);
        for (int i = 0; i < shape.count; ++i) {
            Paint(texture, form, shape.turn * DegreesToRadians, ColorOf(shape.color).WithAlpha(shape.alpha));
            form.centre += shape.step;
        }
    }
    texture.Apply();
    return texture;
}

}  // namespace engine
