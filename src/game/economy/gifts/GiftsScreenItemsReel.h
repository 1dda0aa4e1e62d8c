#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/tween/Sequence.h"

#include <vector>

namespace engine {
class RectTransform;
}

namespace game {

class GiftsScreenItem;
class Stuff;

/// An endless horizontal strip of items that spins and slows down on one of them.
class GiftsScreenItemsReel final : public engine::Component {
public:
    /// The next spin lands on the item of that index; below 0: on any. The reel has to be active and at its full size.
    void Initialize(const std::vector<Stuff*>& items, int predefinedItemIndex);
    void AddItem(const Stuff& stuff);

    const std::vector<engine::Ref<GiftsScreenItem>>& Items() const { return _items; }
    int Count() const { return static_cast<int>(_items.size()); }
    /// The item in the middle; null on an empty reel.
    GiftsScreenItem* GetCurrentItem() const;

    /// The caller destroys the item.
    void DetachItem(GiftsScreenItem& item);
    void RemoveItem(GiftsScreenItem& item);
    void Clear();

    /// Runs 30 cells in four unscaled seconds.
    engine::Sequence Spin();

private:
    float Pitch() const { return _cellSize.x + _spacing; }
    float Offset() const { return _offset; }
    void SetOffset(float offset);
    void SpinSfx(float spinDuration, float delay);

    engine::Ref<engine::RectTransform> _content;
    engine::Vector2 _cellSize{300, 300};
    float _spacing = 0;

    std::vector<engine::Ref<GiftsScreenItem>> _items;
    float _offset = 0;
    int _predefinedItemIndex = -1;

    FIELDS(GiftsScreenItemsReel, _content, _cellSize, _spacing)
};

}  // namespace game
