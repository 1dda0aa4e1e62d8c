#pragma once

#include "engine/core/Vector.h"
#include "engine/data/FieldMacros.h"

#include <string>
#include <vector>

namespace engine {

struct Picture;

/// One simple form in a drawn picture; docs/screens.md explains them. The first of the forms that is given counts.
/// Lengths are units of the picture, and (0, 0) is its middle.
struct DrawnForm {
    float Circle = 0;                         ///< radius
    Vector2 Box;                              ///< width, height
    std::vector<std::vector<float>> Polygon;  ///< corners
    std::vector<std::vector<float>> Curve;    ///< a smooth outline through the points
    std::vector<std::vector<float>> Line;     ///< an open stroke
    Vector3 Arc;   ///< radius, first and last angle in degrees, against the clock from the right
    Vector3 Star;  ///< points, outer and inner radius

    float Round = 0;  ///< of the corners; polygons and stars grow by it
    float Width = 8;  ///< of a stroke
    Vector2 At;
    float Turn = 0;  ///< degrees, against the clock

    std::vector<DrawnForm> Join;  ///< one form with these
    std::vector<DrawnForm> Cut;   ///< without these

    std::string Color = "white";  ///< a name of content/palette.json, or "#rrggbb"
    std::string Below;            ///< the colour that it turns into towards its lower end
    float Alpha = 1;
    float Edge = 0;  ///< width of a line around it
    std::string EdgeColor = "ink";
    float Soft = 0;       ///< how far the border fades, for shadows and light
    bool Inside = false;  ///< only where something was drawn before

    FIELDS(DrawnForm, Circle, Box, Polygon, Curve, Line, Arc, Star, Round, Width, At, Turn, Join, Cut, Color, Below,
           Alpha, Edge, EdgeColor, Soft, Inside)
};

/// A picture put together from simple forms: what a .json file in content/sprites/ or content/pictures/ says.
struct DrawnPicture {
    Vector2 Size{100, 100};  ///< in units
    float Pixels = 1.5f;     ///< for each unit; 1 where it has a border
    Vector4 Border;          ///< on the left, bottom, right and top: keeps its size when an image stretches the rest
    std::vector<DrawnForm> Forms;

    FIELDS(DrawnPicture, Size, Pixels, Border, Forms)
};

/// A form that can't be understood is logged with the file's name and left out.
Picture DrawPicture(const DrawnPicture& picture, const std::string& file);

}  // namespace engine
