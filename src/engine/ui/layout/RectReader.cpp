/*
 * Turns the rectangle description of a scene file into the fields of a RectTransform. Anchor words
 * or numbers become a minimum, a maximum and a pivot per axis, then the optional pivot, size,
 * position and inset entries replace the defaults. The order matters, because the inset starts
 * from the offsets that size and position have produced. Malformed input throws FormatError.
 */
#include "engine/core/Errors.h"
#include "engine/data/DataValue.h"
#include "engine/ui/layout/RectTransform.h"

#include <optional>

namespace engine {

namespace {

/// One axis of an anchor, parsed from its words.
struct Side {
    float min = 0.5f, max = 0.5f, pivot = 0.5f;
};

struct Sides {
    Side x, y;
};

// Each word sets one axis, or both for "fill", and a later word replaces an earlier one on the
// same axis. "left top" gives x = 0 and y = 1 with the pivot in that corner. "center" changes
// nothing, as both axes start out centred.
Sides ReadWords(std::string_view words) {
    Sides sides;
    for (std::string_view rest = words; !rest.empty();) {
        const std::size_t end = std::min(rest.find(' '), rest.size());
        const std::string_view word = rest.substr(0, end);
        // The last word has no space after it, so the step is capped at what remains.
        rest.remove_prefix(std::min(end + 1, rest.size()));
        if (word == "left")
            sides.x = {0, 0, 0};
        else if (word == "right")
            sides.x = {1, 1, 1};
        else if (word == "bottom")
            sides.y = {0, 0, 0};
        else if (word == "top")
            sides.y = {1, 1, 1};
        else if (word == "wide")
            sides.x = {0, 1, 0.5f};
        else if (word == "high")
            sides.y = {0, 1, 0.5f};
        else if (word == "fill")
            sides = {{0, 1, 0.5f}, {0, 1, 0.5f}};
        else if (word != "center")
            throw FormatError("\"" + std::string(word) + "\" says nothing about an anchor.");
    }
    return sides;
}

// A single number is treated as a list of one, which lets an inset be written without a list.
std::vector<float> ReadNumbers(const DataValue& data) {
    std::vector<float> numbers;
    auto take = [&numbers](const DataValue& value) {
        if (auto whole = value.As<std::int32_t>())
            numbers.push_back(static_cast<float>(*whole));
        else if (auto real = value.As<double>())
            numbers.push_back(static_cast<float>(*real));
        else
            throw FormatError("A rectangle consists of numbers.");
    };
    if (auto list = data.As<DataValue::Array>())
        for (const DataValue& value : *list) take(value);
    else
        take(data);
    return numbers;
}

Vector2 ReadPair(const DataValue& data) {
    const std::vector<float> numbers = ReadNumbers(data);
    if (numbers.size() != 2) throw FormatError("A place or size of a rectangle has two numbers.");
    return {numbers[0], numbers[1]};
}

}  // namespace

void RectTransform::Read(const DataValue& rect) {
    Sides sides;
    const DataValue* anchor = rect.Is<std::string>() ? &rect : rect.Find("anchor");
    if (anchor) {
        if (auto words = anchor->As<std::string>()) {
            sides = ReadWords(*words);
        } else {
            const std::vector<float> n = ReadNumbers(*anchor);
            // Numeric anchors leave out the pivot, which therefore stays at 0.5; words move it
            // along with the anchor. Four numbers are the minimum x and y, then the maximum x and
            // y.
            if (n.size() == 2)
                sides = {{n[0], n[0]}, {n[1], n[1]}};
            else if (n.size() == 4)
                sides = {{n[0], n[2]}, {n[1], n[3]}};
            else
                throw FormatError("An anchor has two numbers, or four.");
        }
    }
    // The anchor has been parsed by now, so a bad one throws before any field is changed. From
    // here on, OnRectChanged waits until the scope ends.
    Writing writing;
    _anchorMin = {sides.x.min, sides.y.min};
    _anchorMax = {sides.x.max, sides.y.max};
    _pivot = {sides.x.pivot, sides.y.pivot};
    if (const DataValue* pivot = rect.Find("pivot")) {
        const Sides words = pivot->Is<std::string>() ? ReadWords(*pivot->As<std::string>()) : Sides();
        _pivot = pivot->Is<std::string>() ? Vector2{words.x.pivot, words.y.pivot} : ReadPair(*pivot);
    }
    const bool isWide = sides.x.min != sides.x.max, isHigh = sides.y.min != sides.y.max;
    // A stretched axis defaults to exactly the anchored part of the parent, a fixed one to 100
    // units.
    _sizeDelta = {isWide ? 0.0f : 100.0f, isHigh ? 0.0f : 100.0f};
    _anchoredPosition = {};
    if (const DataValue* size = rect.Find("size")) _sizeDelta = ReadPair(*size);
    if (const DataValue* at = rect.Find("at")) _anchoredPosition = ReadPair(*at);
    if (const DataValue* inset = rect.Find("inset")) {
        std::vector<float> n = ReadNumbers(*inset);  // left, bottom, right, top; or one for all
        if (n.size() == 1) n.assign(4, n[0]);
        if (n.size() != 4) throw FormatError("An inset has one number, or four.");
        // An inset affects stretched axes only; a fixed axis keeps the offsets from its size and
        // position. Right and top are negated because OffsetMax counts from the upper right
        // anchor. An inset of 10 in a parent 200 wide makes the size delta -20 and the width 180.
        Vector2 min = OffsetMin(), max = OffsetMax();
        if (isWide) min.x = n[0], max.x = -n[2];
        if (isHigh) min.y = n[1], max.y = -n[3];
        SetOffsets(min, max);
    }
    Recalculate();
}

}  // namespace engine
