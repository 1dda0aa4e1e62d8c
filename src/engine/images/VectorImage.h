#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/images/Bitmap.h"
#include "engine/maths/Vector.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {

/// One shape of a vector image; docs/screens.md explains them. The first shape that is set counts. Lengths are the
/// image's units, with (0, 0) at its centre.
struct VectorShape {
    float Circle = 0;                         ///< radius
    Vector2 Box;                              ///< width, height
    std::vector<std::vector<float>> Polygon;  ///< corners
    std::vector<std::vector<float>> Curve;    ///< a smooth outline through the points
    std::vector<std::vector<float>> Line;     ///< an open stroke
    Vector3 Arc;   ///< radius, and first and last angle in degrees, counter-clockwise from the right
    Vector3 Star;  ///< points, outer and inner radius

    float Round = 0;  ///< of the corners; polygons and stars grow by it
    float Width = 8;  ///< of a stroke
    Vector2 At;
    float Turn = 0;  ///< degrees, counter-clockwise

    std::vector<VectorShape> Join;  ///< shapes that are added to this one (union)
    std::vector<VectorShape> Cut;   ///< shapes that are subtracted from this one

    std::string Color = "white";  ///< a name of content/palette.json, or "#rrggbb"
    std::string Below;            ///< the colour at the bottom, for a vertical gradient
    float Alpha = 1;
    float Edge = 0;  ///< outline width
    std::string EdgeColor = "ink";
    float Soft = 0;       ///< blur width of the edge, for shadows and glows
    bool Inside = false;  ///< only where something was drawn before

    FIELDS(VectorShape, Circle, Box, Polygon, Curve, Line, Arc, Star, Round, Width, At, Turn, Join, Cut, Color, Below,
           Alpha, Edge, EdgeColor, Soft, Inside)
};

/// An image made of simple shapes: a .json file in content/sprites/ or content/pictures/.
struct VectorImage {
    Vector2 Size{100, 100};  ///< in units
    float Pixels = 1.5f;     ///< pixels per unit; 1 for an image with a border
    Vector4 Border;          ///< on the left, bottom, right and top: keeps its size when an image stretches the rest
    std::vector<VectorShape> Forms;

    FIELDS(VectorImage, Size, Pixels, Border, Forms)
};

/// The rasterizing of one image, ready to run on any thread.
struct RasterJob {
    int Width, Height;  ///< pixels
    std::function<Bitmap()> Run;
};
/// An invalid shape is logged with the file's name and left out.
RasterJob PrepareRasterJob(VectorImage image, const std::string& file);

}  // namespace engine
