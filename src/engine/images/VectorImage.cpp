/*
 * Turns a VectorImage into a bitmap. PrepareRasterJob resolves each form into an Outline, which
 * tells how far a point lies from the shape's border, and into its colours, so mistakes in the
 * data surface there. The job it returns draws the shapes in list order with a ShapePainter, which
 * turns distance into coverage, blends it and at last bleeds colours into clear pixels. Outlines
 * refer to the forms they were made from, so the image has to live as long as they do.
 */
#include "engine/images/VectorImage.h"

#include "engine/core/Callback.h"
#include "engine/core/Errors.h"
#include "engine/data/Types.h"
#include "engine/models/Palette.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <memory>

namespace engine {

REGISTER_TYPE(VectorImage)

namespace {

constexpr float far = std::numeric_limits<float>::max();

// Projects the point onto the line and clamps to the segment. From (0, 0) to (10, 0), the point
// (13, 4) gives along = 1.3, clamped to 1, and so the distance 5 to b. Equal ends would divide by
// zero, so the distance is then that to a.
float ToSegment(Vector2 point, Vector2 a, Vector2 b) {
    const Vector2 way = b - a;
    const float along = way.LengthSquared() > 0 ? Clamp01(Dot(point - a, way) / way.LengthSquared()) : 0;
    return Distance(point, a + way * along);
}

Vector2 AtAngle(float degrees) { return {std::cos(degrees * DegreesToRadians), std::sin(degrees * DegreesToRadians)}; }

/// A shape as a signed distance function: negative inside.
class Outline {
public:
    // Nested shapes are built here too, so a mistake in one of them makes the whole shape throw.
    // Circle, box and arc are measured straight from the form; the others become a point list
    // once, as DistanceFrom runs for many pixels.
    explicit Outline(const VectorShape& form) : _form(form) {
        for (const VectorShape& other : form.Join) _joined.emplace_back(other);
        for (const VectorShape& other : form.Cut) _cut.emplace_back(other);
        if (form.Circle > 0 || form.Box != Vector2::Zero || form.Arc.x > 0) return;
        if (!form.Polygon.empty())
            _points = Read(form.Polygon);
        else if (!form.Curve.empty())
            _points = Smooth(Read(form.Curve));
        else if (!form.Line.empty())
            _points = Read(form.Line);
        else if (form.Star.x >= 2)
            _points = StarPoints(form.Star);
        else
            throw FormatError("A form is missing: circle, box, polygon, curve, line, arc or star.");
    }

    // The minimum makes a union, the maximum with a negated distance a cut. Cuts come last and so
    // also bite into joined shapes: own 5, joined -2 and cut 1 give -2, then max(-2, -1) = -1,
    // still inside. Nested outlines get the point without this form's At and Turn, so they don't
    // move along with it.
    float DistanceFrom(Vector2 point) const {
        float distance = OwnDistance(point);
        for (const Outline& other : _joined) distance = std::min(distance, other.DistanceFrom(point));
        for (const Outline& other : _cut) distance = std::max(distance, -other.DistanceFrom(point));
        return distance;
    }

private:
    static std::vector<Vector2> Read(const std::vector<std::vector<float>>& points) {
        std::vector<Vector2> read;
        for (const auto& point : points) {
            if (point.size() != 2) throw FormatError("A point has two numbers.");
            read.push_back({point[0], point[1]});
        }
        return read;
    }

    // Treats the points as a closed loop, so the indices wrap round. The tangent at a point
    // follows its two neighbours, which lets the pieces meet without a kink. A piece omits its
    // end, where the next one starts: four points become 32 corners.
    static std::vector<Vector2> Smooth(const std::vector<Vector2>& points) {
        constexpr int steps = 8;
        std::vector<Vector2> smooth;
        const std::size_t count = points.size();
        for (std::size_t i = 0; i < count; ++i) {
            const Vector2 before = points[(i + count - 1) % count], from = points[i], to = points[(i + 1) % count],
                          after = points[(i + 2) % count];
            for (int step = 0; step < steps; ++step)
                smooth.push_back(CubicBezier(from, from + (to - before) / 6, to - (after - from) / 6, to,
                                             static_cast<float>(step) / steps));
        }
        return smooth;
    }

    static std::vector<Vector2> StarPoints(const Vector3& star) {
        std::vector<Vector2> points;
        const int count = ToInt(star.x) * 2;
        for (int i = 0; i < count; ++i)
            points.push_back(AtAngle(90 + 360.0f * static_cast<float>(i) / static_cast<float>(count)) *
                             (i % 2 == 0 ? star.y : star.z));
        return points;
    }

    float OwnDistance(Vector2 point) const {
        // Moves the point into the form's own space rather than moving the form. With a Turn of 90
        // the axis is (0, 1), and the point (0, 5) becomes (5, 0).
        point -= _form.At;
        if (_form.Turn != 0) {
            const Vector2 axis = AtAngle(_form.Turn);
            point = {Dot(point, axis), Dot(point, {-axis.y, axis.x})};
        }
        if (_form.Circle > 0) return point.Length() - _form.Circle;
        if (_form.Box != Vector2::Zero) {
            // Capped at half the shorter side: a box of 100 x 40 with Round 30 uses 20. The outer
            // size stays the same.
            const float round = std::min({_form.Round, _form.Box.x / 2, _form.Box.y / 2});
            const Vector2 corner = Vector2{std::abs(point.x), std::abs(point.y)} - _form.Box / 2 + Vector2::One * round;
            return Max(corner, Vector2::Zero).Length() + std::min(std::max(corner.x, corner.y), 0.0f) - round;
        }
        if (_form.Arc.x > 0) return ToArc(point) - _form.Width / 2;
        return _form.Line.empty() ? ToPolygon(point) - _form.Round : ToLine(point) - _form.Width / 2;
    }

    float ToArc(Vector2 point) const {
        const float from = _form.Arc.y, to = _form.Arc.z;
        const float angle = std::atan2(point.y, point.x) * RadiansToDegrees;
        // Wrapping lets an arc cross 180 degrees, where atan2 jumps: for 170 to 190, a point at
        // -175 gives -345, wrapped to 15, which is within the span of 20. Elsewhere the nearer end
        // counts, which rounds the stroke's ends.
        if (Repeat(angle - from, 360) <= to - from) return std::abs(point.Length() - _form.Arc.x);
        return std::min(Distance(point, AtAngle(from) * _form.Arc.x), Distance(point, AtAngle(to) * _form.Arc.x));
    }

    float ToLine(Vector2 point) const {
        float nearest = _points.size() == 1 ? Distance(point, _points[0]) : far;
        for (std::size_t i = 1; i < _points.size(); ++i)
            nearest = std::min(nearest, ToSegment(point, _points[i - 1], _points[i]));
        return nearest;
    }

    float ToPolygon(Vector2 point) const {
        float nearest = far;
        bool isInside = false;
        for (std::size_t i = 0, last = _points.size() - 1; i < _points.size(); last = i++) {
            const Vector2 a = _points[last], b = _points[i];
            nearest = std::min(nearest, ToSegment(point, a, b));
            // Counts the edges crossed by a ray to the right; an odd number means inside. The
            // first test skips edges that lie wholly above or below the ray, which also keeps b.y
            // - a.y from being zero in the division.
            if ((a.y > point.y) != (b.y > point.y) && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x)
                isInside = !isInside;
        }
        return isInside ? -nearest : nearest;
    }

    const VectorShape& _form;
    std::vector<Vector2> _points;
    std::vector<Outline> _joined, _cut;
};

/// A shape with its outline and colours resolved.
struct PreparedShape {
    // Without Below both ends of the gradient get the same colour. This reads a member initialized
    // just before, so color must stay declared ahead of below.
    explicit PreparedShape(const VectorShape& shape)
        : form(shape),
          outline(shape),
          color(ColorOf(shape.Color)),
          below(shape.Below.empty() ? color : ColorOf(shape.Below)),
          edge(ColorOf(shape.EdgeColor)) {}

    const VectorShape& form;
    Outline outline;
    Color color, below, edge;
};

class ShapePainter {
public:
    ShapePainter(const VectorImage& image, int width, int height)
        : width(width),
          height(height),
          pixels(static_cast<std::size_t>(width * height), Color(1, 1, 1, 0)),
          _size(image.Size),
          _perUnit(image.Pixels) {}

    void Draw(const PreparedShape& shape) {
        const auto& [form, outline, color, below, edge] = shape;
        // Most pixels lie far from any edge, so one distance serves a whole block there.
        constexpr int block = 8;
        // Reach covers the way from a block's middle to its farthest pixel: 4 across and 4 up are
        // 5.66 pixels, and 8 * 0.71 is 5.68. Border is how far paint may extend past the shape,
        // with a pixel to spare for smoothing. A block whose middle is farther out than both stays
        // empty.
        const float reach = block * 0.71f / _perUnit;
        const float border = form.Edge + form.Soft + 1 / _perUnit;
        std::vector<std::pair<int, int>> blocks;
        float top = -far, bottom = far;
        for (int y = 0; y < height; y += block)
            for (int x = 0; x < width; x += block) {
                const Vector2 middle = PlaceOf(x + block / 2, y + block / 2);
                if (outline.DistanceFrom(middle) > reach + border) continue;
                blocks.emplace_back(x, y);
                // The gradient spans the middles of the kept blocks, so they are all collected
                // before the first pixel is painted.
                top = std::max(top, middle.y);
                bottom = std::min(bottom, middle.y);
            }
        for (auto [left, low] : blocks) {
            const float inMiddle = outline.DistanceFrom(PlaceOf(left + block / 2, low + block / 2));
            const bool isWhole = inMiddle < -reach - border;
            for (int y = low; y < std::min(low + block, height); ++y)
                for (int x = left; x < std::min(left + block, width); ++x) {
                    const Vector2 place = PlaceOf(x, y);
                    const float distance = isWhole ? inMiddle : outline.DistanceFrom(place);
                    Color paint = Lerp(below, color, InverseLerp(bottom, top, place.y));
                    // The edge is the shape grown by its width. It goes first, so that the fill is
                    // painted over it and the ring outside remains.
                    if (form.Edge > 0) {
                        Put(x, y, edge, Covered(distance - form.Edge, 0) * form.Alpha, form.Inside);
                    }
                    Put(x, y, paint, Covered(distance, form.Soft) * form.Alpha, form.Inside);
                }
        }
    }

    /// Bleeds colours into transparent pixels; otherwise filtering shows a dark fringe.
    void Bleed() {
        // Which pixels have a colour, with an empty border so that every pixel has eight neighbours.
        const int stride = width + 2;
        std::vector<std::uint8_t> coloured(static_cast<std::size_t>(stride * (height + 2)));
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) coloured[(y + 1) * stride + x + 1] = pixels[y * width + x].a > 0;

        for (int round = 0; round < 2; ++round) {
            // Neighbours are looked up in a copy, so that colour spreads by one pixel per round
            // instead of running along with the loops.
            const std::vector<std::uint8_t> before = coloured;
            for (int y = 0; y < height; ++y)
                for (int x = 0; x < width; ++x) {
                    const int at = (y + 1) * stride + x + 1;
                    const std::uint8_t *middle = &before[at], *below = middle - stride, *above = middle + stride;
                    if (*middle) continue;
                    const int count =
                        below[-1] + below[0] + below[1] + middle[-1] + middle[1] + above[-1] + above[0] + above[1];
                    if (count == 0) continue;
                    Color sum = Color::Clear;
                    for (int dy = -1; dy <= 1; ++dy)
                        for (int dx = -1; dx <= 1; ++dx)
                            if (middle[dy * stride + dx]) sum = sum + pixels[(y + dy) * width + x + dx];
                    pixels[y * width + x] = (sum * (1 / static_cast<float>(count))).WithAlpha(0);
                    coloured[at] = 1;
                }
        }
    }

    const int width, height;
    std::vector<Color> pixels;

private:
    Vector2 PlaceOf(int x, int y) const {
        return Vector2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f} / _perUnit - _size / 2;
    }

    // A hard edge fades over one pixel, with 0.5 where the border meets the pixel's centre. A soft
    // one fades from full at -soft to nothing at +soft, so over twice that width.
    float Covered(float distance, float soft) const {
        if (soft <= 0) return Clamp01(0.5f - distance * _perUnit);
        const float depth = Clamp01(0.5f - distance / soft / 2);
        return depth * depth * (3 - 2 * depth);
    }

    // Colours are not premultiplied. Alpha 0.5 on a pixel of alpha 0.5 gives whole = 0.75 and
    // share = 0.67. With `inside` the pixel keeps its alpha, and an empty one is left alone; the
    // early return also prevents a division by zero.
    void Put(int x, int y, const Color& color, float alpha, bool inside) {
        Color& pixel = pixels[y * width + x];
        if (inside) alpha *= pixel.a;
        if (alpha <= 0) return;
        const float whole = inside ? pixel.a : alpha + pixel.a * (1 - alpha);
        const float share = inside ? alpha / pixel.a : alpha / whole;
        pixel = Lerp(pixel, color, share).WithAlpha(whole);
    }

    Vector2 _size;
    float _perUnit;
};

}  // namespace

RasterJob PrepareRasterJob(VectorImage image, const std::string& file) {
    // Read before the image is moved away below. 100 units at 1.5 pixels per unit give 150.
    const int width = std::clamp(CeilToInt(image.Size.x * image.Pixels), 1, 2048);
    const int height = std::clamp(CeilToInt(image.Size.y * image.Pixels), 1, 2048);
    // The prepared shapes point into the image, so the job keeps it alive.
    const auto source = std::make_shared<const VectorImage>(std::move(image));
    std::vector<PreparedShape> shapes;
    // Points and colours are resolved here, one form at a time, so a form that throws adds nothing
    // to the list.
    for (const VectorShape& form : source->Forms) Guarded(file, [&] { shapes.emplace_back(form); });
    // Copies of the job share one image, so the references in copied shapes stay valid. Each run
    // makes its own painter and leaves the shapes unchanged.
    return {width, height, [source, shapes = std::move(shapes), width, height] {
                ShapePainter painter(*source, width, height);
                for (const PreparedShape& shape : shapes) painter.Draw(shape);
                painter.Bleed();
                return Bitmap{width, height, {painter.pixels.begin(), painter.pixels.end()}};
            }};
}

}  // namespace engine
