#pragma once

namespace engine {

enum class LayoutAxis { Horizontal, Vertical };

/// What an object asks of the group that it stands in, along one axis; -1: nothing.
struct LayoutWish {
    float Minimum = -1;
    float Preferred = -1;
    float Flexible = -1;  ///< its share of what is left over
};

/// A component that has a say in the size of its object: texts, pictures, groups. Children are asked before their
/// parents, and for widths before heights.
class ILayoutElement {
public:
    virtual LayoutWish Wish(LayoutAxis axis) const = 0;
    /// On one object the higher one is heard; among equals, the larger wish.
    virtual int WishPriority() const { return 0; }

protected:
    ~ILayoutElement() = default;
};

}  // namespace engine
