/*
 * Inspects the canvases as they stand after the last frame and reports layout faults as text.
 * VisibleParts turns painted graphics into areas in pixels, starting afresh at each graphic that
 * fills the screen; FindLayoutFaults then checks each part alone and against the parts painted
 * before it. Limits are given in canvas units and multiplied by the canvas's scale before they are
 * compared with pixels. Camera ranges are checked for all canvases in painting order, even those
 * under a cover.
 */
#include "support/LayoutFaults.h"

#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasContent.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextLines.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/layout/RectTransform.h"

#include <algorithm>
#include <limits>
#include <set>

using namespace engine;

namespace {

constexpr float edgeMargin = 16;      // canvas units
constexpr float layoutTolerance = 4;  // canvas units; covers a text's shadow and the rounding of glyphs

/// Something that the player sees, with its area in pixels.
struct LayoutPart {
    enum { Words, Icon, Control } Kind;
    const SceneObject* Object;
    Rect Area;
};

// Takes `by` off each side, so a width of 100 shrunk by 15 becomes 70.
Rect Shrunk(const Rect& area, Vector2 by) { return Rect::FromMinMax(area.Min() + by, area.Max() - by); }

// Shared edges count as enclosed.
bool Encloses(const Rect& outer, const Rect& inner) {
    return outer.x <= inner.x && outer.y <= inner.y && outer.Max().x >= inner.Max().x && outer.Max().y >= inner.Max().y;
}

// The common part must be deeper than `depth` in both directions. Spans of 0 to 100 and 97 to 200
// share 3, which a depth of 4 forgives; spans that lie apart give a negative number.
bool OverlapBy(const Rect& a, const Rect& b, float depth) {
    return std::min(a.Max().x, b.Max().x) - std::max(a.x, b.x) > depth &&
           std::min(a.Max().y, b.Max().y) - std::max(a.y, b.y) > depth;
}

/// The bounds of what a graphic really paints, in its own space.
Rect PaintedBounds(Graphic& graphic) {
    // The limits start inside out, so that the first vertex sets all of them. A mesh without
    // vertices would leave them so, which is why VisibleParts skips empty meshes before it asks.
    Vector2 min = Vector2::One * std::numeric_limits<float>::max(), max = min * -1;
    for (const CanvasVertex& vertex : graphic.PaintedMesh().Vertices) {
        min = {std::min(min.x, vertex.Position.x), std::min(min.y, vertex.Position.y)};
        max = {std::max(max.x, vertex.Position.x), std::max(max.y, vertex.Position.y)};
    }
    return Rect::FromMinMax(min, max);
}

Rect InPixels(const RectTransform& space, const Rect& area) {
    const Camera* camera = Canvas::Of(space.Owner())->WorldCamera();
    const auto pixel = [&](Vector2 point) {
        // Without a camera, the canvas's world coordinates are taken as pixels already.
        const Vector3 world = space.PointToWorld({point.x, point.y, 0});
        return camera ? camera->WorldToScreen(world).XY() : world.XY();
    };
    const Vector2 a = pixel(area.Min()), b = pixel(area.Max());
    // A transform may flip the corners, so they are sorted again; the comparisons above rely on a
    // minimum that is below the maximum.
    return Rect::FromMinMax({std::min(a.x, b.x), std::min(a.y, b.y)}, {std::max(a.x, b.x), std::max(a.y, b.y)});
}

/// Everything from the last full-screen graphic on, in painting order. `cover` becomes that graphic.
std::vector<LayoutPart> VisibleParts(const Graphic*& cover) {
    // Two pixels are forgiven on each side: on a screen 1080 wide, a graphic from 2 to 1078 still
    // counts as full width.
    const Rect screen =
        Shrunk({0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())}, {2, 2});
    std::vector<LayoutPart> parts;
    std::set<const Button*> buttons;
    for (Canvas* canvas : Canvas::InPaintingOrder()) {
        if (canvas->Mode() == CanvasMode::World) continue;
        for (const CanvasContent::Item& item : canvas->Content().Items(*canvas)) {
            Graphic& graphic = *item.Graphic;
            const SceneObject& object = graphic.Owner();
            // The graphic's own alpha and its group's are multiplied: 0.5 in a group of 0.15 gives
            // 0.075 and is left out. Such a faint graphic can't become the cover either.
            if (graphic.Alpha() * CanvasGroup::At(object).Alpha < 0.1f || graphic.PaintedMesh().Vertices.empty())
                continue;
            if (object.Path().find("/Pins/") != std::string::npos) continue;
            const Rect area = InPixels(graphic.Rect(), PaintedBounds(graphic));
            if (area.width < 1 || area.height < 1) continue;
            const auto* image = dynamic_cast<const Image*>(&graphic);
            // Whatever was painted earlier lies under this graphic and is dropped. The graphic
            // itself isn't a part, as it would touch every edge and overlap everything.
            if (Encloses(area, screen)) {
                cover = &graphic;
                parts.clear();
                continue;
            }
            // Other images add no part of their own, but may still lead to their button below.
            if (dynamic_cast<const Text*>(&graphic))
                parts.push_back({LayoutPart::Words, &object, area});
            else if (image && image->Sprite() && image->Sprite()->Name().starts_with("icons/"))
                parts.push_back({LayoutPart::Icon, &object, Shrunk(area, area.Size() * 0.15f)});  // without its rim
            // Several graphics can belong to one button; the set lets only the first add it. Its
            // area is its rectangle, not what is painted.
            if (const Button* button = object.InParents<Button>(); button && buttons.insert(button).second) {
                const Rect touched = InPixels(button->Rect(), button->Rect().Rect());
                // A button over the whole screen is left out for the same reason as a cover.
                if (!Encloses(touched, screen)) parts.push_back({LayoutPart::Control, &button->Owner(), touched});
            }
        }
    }
    return parts;
}

bool BreaksInsideAWord(const Text& text) {
    const std::u32string characters = TaggedText(text.Value()).Characters;
    const auto isSpace = [](char32_t character) { return character == U' ' || character == U'\n'; };
    // A line that starts between two characters that aren't spaces splits a word. "Settings"
    // broken into "Settin" and "gs" has a line at 6, between n and g, and is reported; "Tea
    // Corner" broken at 4 follows a space and isn't. The bounds keep both lookups inside the text.
    return std::ranges::any_of(BreakLines(characters, *text.Font(), text.Size(), text.Rect().Width()), [&](auto& line) {
        return line.Begin > 0 && line.Begin < characters.size() && !isSpace(characters[line.Begin - 1]) &&
               !isSpace(characters[line.Begin]);
    });
}

/// A single line may be taller than its rectangle: only its middle is placed.
bool Overflows(Text& text) {
    // The tolerance applies above and below, so a rectangle 100 units high allows 108 of painted
    // text.
    return text.LineCount() > 1 && PaintedBounds(text).height > text.Rect().Height() + 2 * layoutTolerance;
}

/// A button's own label and icon lie on it, and one icon may lie on another or on a button.
bool MayOverlap(const LayoutPart& a, const LayoutPart& b) {
    const auto holds = [](const LayoutPart& outer, const LayoutPart& inner) {
        const RectTransform& own = RectOf(outer.Object->GetTransform());
        // A button that fills its parent shares it with its badges.
        const bool fillsParent = outer.Kind == LayoutPart::Control && own.Size() == RectOf(*own.Parent()).Size();
        const Transform* holder = fillsParent ? own.Parent() : &own;
        // Two parts of the same object, or a part below the other's holder, belong together. For a
        // button that fills its parent the holder is that parent, so its siblings may overlap it
        // too.
        return outer.Object == inner.Object || inner.Object->GetTransform().IsBelow(*holder);
    };
    const bool hasIcon = a.Kind == LayoutPart::Icon || b.Kind == LayoutPart::Icon;
    const bool hasWords = a.Kind == LayoutPart::Words || b.Kind == LayoutPart::Words;
    // An icon over another icon or a button passes; an icon over words must be excused by `holds`.
    return holds(a, b) || holds(b, a) || (hasIcon && !hasWords);
}

/// The models of covered screens that are nearer to the camera than the cover.
std::vector<std::string> ModelsInFrontOf(const Graphic& cover) {
    std::vector<std::string> models;
    const Canvas& above = *Canvas::Of(cover.Owner());
    for (const Renderer* renderer : Renderer::All()) {
        const bool isModel = renderer->Kind() == RendererKind::Mesh || renderer->Kind() == RendererKind::Skinned;
        const Canvas* canvas = Canvas::Of(renderer->Owner());
        // Depth is compared only within one camera, and only for canvases sorted below the
        // cover's.
        const bool isBelow =
            canvas && canvas->WorldCamera() == above.WorldCamera() && canvas->SortingOrder() < above.SortingOrder();
        if (!isModel || !isBelow || !renderer->IsWorking()) continue;
        const Bounds bounds = renderer->Bounds();
        // Smaller z is nearer to the camera. Bounds of zero size are skipped, as they give no
        // extent to compare.
        if (bounds.Size != Vector3::Zero && bounds.Min().z < cover.GetTransform().Position().z)
            models.push_back(renderer->Owner().Path());
    }
    return models;
}

bool IsInCameraRange(const Canvas& canvas) {
    const Camera* camera = canvas.Mode() == CanvasMode::Camera ? canvas.WorldCamera() : nullptr;
    // A canvas that isn't in camera mode, or has no camera, has no range to leave and passes. A
    // plane exactly at a clip distance fails.
    return !camera || (canvas.PlaneDistance() > camera->NearClip && canvas.PlaneDistance() < camera->FarClip);
}

}  // namespace

std::vector<std::string> FindLayoutFaults() {
    std::vector<std::string> faults;
    for (const Canvas* canvas : Canvas::InPaintingOrder())
        if (!IsInCameraRange(*canvas)) faults.push_back(canvas->Owner().Path() + " is outside its camera's range");
    // Stays null when no graphic fills the screen; then there is no cover for models to stand in
    // front of.
    const Graphic* cover = nullptr;
    const std::vector<LayoutPart> parts = VisibleParts(cover);
    if (cover)
        for (const std::string& model : ModelsInFrontOf(*cover))
            faults.push_back(model + " stands in front of " + cover->Owner().Path());
    for (auto part = parts.begin(); part != parts.end(); ++part) {
        const std::string path = part->Object->Path();
        // Pixels for each canvas unit: at a scale of 1.5, the margin of 16 is 24 pixels and the
        // tolerance of 4 is 6.
        const float unit = Canvas::Of(*part->Object)->ScaleFactor();
        if (part->Kind == LayoutPart::Words) {
            Text& text = *part->Object->Get<Text>();
            if (Overflows(text)) faults.push_back(path + " leaves its rectangle");
            if (BreaksInsideAWord(text)) faults.push_back(path + " breaks inside a word");
        }
        // Scrolled parts may pass the edge, and are compared only with other scrolled parts, since
        // they slide beneath the fixed ones.
        const bool scrolls = part->Object->InParents<ScrollView>() != nullptr;
        if (!scrolls && part->Kind != LayoutPart::Icon &&
            !Encloses(Shrunk(Screen::SafeArea(), Vector2::One * (edgeMargin * unit)), part->Area))
            faults.push_back(path + " touches the edge");
        // Stopping at `part` compares each pair once; the fault is listed under the part painted
        // later.
        for (auto other = parts.begin(); other != part; ++other)
            if (scrolls == (other->Object->InParents<ScrollView>() != nullptr) && !MayOverlap(*part, *other) &&
                OverlapBy(part->Area, other->Area, layoutTolerance * unit))
                faults.push_back(path + " overlaps " + other->Object->Path());
    }
    return faults;
}
