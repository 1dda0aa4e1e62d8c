#pragma once

#include "game/level/stages/AbstractSnapStuffStage.h"

#include <vector>

namespace game {

class AbstractShelf;
class Room;

/// Base of the unpacking and sorting stages, whose result is rated: it shows stars, marks misplaced items with an
/// outline and an emoji, and ends when the player presses the complete button.
class AbstractRatedStage : public AbstractSnapStuffStage {
public:
    /// -1 until the stage is completed, and with quality stars off.
    int QualityPercent() const override { return _qualityPercent; }
    /// The items of the stage, in boxes or not.
    const StuffList& Items() const { return _stuffs; }

protected:
    struct Quality {
        int Percent = 0;
        StuffList Invalid;
    };

    virtual Quality CalculateQuality() const = 0;
    /// Runs once, when the complete button is pressed. It ends in `FinishAfter`.
    virtual void CompleteStage() = 0;
    virtual void OnStuffSnapped(Stuff& stuff, bool playFeedbacks) = 0;
    /// Puts back an item that has fallen out of the room.
    virtual void OnStuffLost(Stuff& stuff) = 0;
    virtual bool MayShowEmoji(const Stuff& /*stuff*/) const { return true; }
    virtual float EmojiScale() const { return 1; }

    /// With quality stars off, every place is the right one.
    void AcceptAnyPlaceIfUnrated() const;
    /// Lets the shown room's furniture occupy its cells, and applies the shelves' holes.
    void PrepareShelves() const;
    void WatchItems();
    void UnwatchItems();

    /// Stays hidden once it has been pressed.
    void ShowCompleteButton(bool show);
    bool IsCompleting() const { return _isCompleting; }
    void ShowProgress(float progress, bool firstTime) const;
    /// Checks and marks the visible items; newly invalid ones follow each other `interval` seconds apart. True when all
    /// are valid. Items in other rooms are marked as they were when their room was last shown.
    bool MarkVisibleStuff(const Stuff* snapped, float interval);
    void ShowEmojiForStuff(const Stuff& stuff, bool isGood, float delay = 0) const;
    /// The sound of a snap, and a failure haptic for a wrong place once items are judged.
    static void PlaySnapFeedbacks(const Stuff& stuff, bool isJudged);

    /// Fixes the quality and points out the invalid items, `interval` seconds apart. Returns the seconds this takes.
    float Rate(float interval);
    void FinishAfter(float seconds);

    /// For testers: the first of the shuffled shelves that has room gets the item.
    static bool TryToSnapToRandomShelf(Stuff& stuff, std::vector<AbstractShelf*>& shelves);

    StuffList _stuffs;

private:
    void MarkAsInvalidLater(Stuff& stuff, float delay);

    int _qualityPercent = -1;
    bool _isCompleting = false;
};

}  // namespace game
