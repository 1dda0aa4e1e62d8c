#pragma once

namespace engine {

enum class LayoutAxis { Horizontal, Vertical };

/// The minimum, preferred and flexible size of an object along one axis; -1: not set.
struct LayoutSizes {
    float Minimum = -1;
    float Preferred = -1;
    float Flexible = -1;  ///< its share of the spare space
};

/// A component that affects the layout size of its object: texts, images, groups. Children are measured before their
/// parents, and widths before heights.
class ILayoutElement {
public:
    virtual LayoutSizes Sizes(LayoutAxis axis) const = 0;
    /// Of several elements on one object the highest priority wins; among equals, the larger size.
    virtual int LayoutPriority() const { return 0; }

protected:
    ~ILayoutElement() = default;
};

}  // namespace engine
