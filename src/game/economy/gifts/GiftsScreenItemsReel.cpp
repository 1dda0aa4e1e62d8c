/*
 * Keeps a row of item cells and places them from a single scroll offset. GiftRules::LayOutReel
 * turns count, pitch and offset into positions and the current index, so the drawn strip and
 * GetCurrentItem agree. Spin tweens that offset to the chosen item's place and plays clicks
 * alongside.
 */
#include "game/economy/gifts/GiftsScreenItemsReel.h"

#include "engine/data/Types.h"
#include "engine/maths/Random.h"
#include "engine/ui/layout/RectTransform.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/economy/gifts/GiftRules.h"
#include "game/economy/gifts/GiftsScreenItem.h"

#include <utility>

namespace game {

// Cells are added to those already present, so the index matches the new items only on a cleared
// reel.
void GiftsScreenItemsReel::Initialize(const std::vector<Stuff*>& items, int predefinedItemIndex) {
    _predefinedItemIndex = predefinedItemIndex;
    for (const Stuff* stuff : items) AddItem(*stuff);
    SetOffset(0);
}

void GiftsScreenItemsReel::AddItem(const Stuff& stuff) {
    engine::RectTransform& cell = engine::RectTransform::New("Item", _content->Owner());
    cell.SetSize(_cellSize);
    auto& item = cell.Add<GiftsScreenItem>();
    item.Initialize(stuff);
    _items.emplace_back(&item);
}

GiftsScreenItem* GiftsScreenItemsReel::GetCurrentItem() const {
    if (_items.empty()) return nullptr;
    return _items[static_cast<std::size_t>(GiftRules::LayOutReel(Count(), Pitch(), _offset).CurrentIndex)].Get();
}

// The remaining cells keep their places until the next SetOffset.
void GiftsScreenItemsReel::DetachItem(GiftsScreenItem& item) { std::erase(_items, &item); }

void GiftsScreenItemsReel::RemoveItem(GiftsScreenItem& item) {
    DetachItem(item);
    Destroy(&item.Owner());
}

void GiftsScreenItemsReel::Clear() {
    while (!_items.empty()) RemoveItem(*_items.back());
}

void GiftsScreenItemsReel::SetOffset(float offset) {
    _offset = offset;
    const GiftRules::ReelLayout layout = GiftRules::LayOutReel(Count(), Pitch(), offset);
    for (std::size_t i = 0; i < _items.size(); ++i) RectOf(*_items[i]).SetAnchoredPosition({layout.Positions[i], 0});
}

engine::Sequence GiftsScreenItemsReel::Spin() {
    constexpr float duration = 4, cellsToRun = 30;
    // Used up by this spin; another one without a new Initialize lands at random.
    const int planned = std::exchange(_predefinedItemIndex, -1);
    const float end = Pitch() * static_cast<float>(planned >= 0 ? planned : engine::Random::Int(0, Count()));
    // Starts 30 cells before the end: with a pitch of 300 and index 8 the offset runs from -6600
    // to 2400.
    SetOffset(end - Pitch() * cellsToRun);
    SpinSfx(duration, 0.05f);
    return engine::Sequence::New()
        .Append(
            engine::Tweens::To<&GiftsScreenItemsReel::Offset, &GiftsScreenItemsReel::SetOffset>(*this, end, duration)
                .SetEase(engine::Ease::OutSine))
        .Wait(0.3f)
        .SetUnscaled()
        .SetId(this);
}

void GiftsScreenItemsReel::SpinSfx(float spinDuration, float delay) {
    constexpr float interval = 0.15f;
    engine::Sequence clicks = engine::Sequence::New();
    // For 4 seconds this makes ceil(26.7) = 27 and so 28 clicks, 4.2 seconds in all, before the
    // delay.
    for (int i = 0; i <= engine::CeilToInt(spinDuration / interval); ++i)
        clicks.Call(this, [] { FeedbacksLibrary::Instance().ReelClick.Play(); }).Wait(interval);
    // The ease lets the clicks slow down with the reel.
    clicks.SetDelay(delay).SetEase(engine::Ease::OutSine).SetUnscaled().SetId(this);
}

REGISTER_TYPE(GiftsScreenItemsReel)

}  // namespace game
