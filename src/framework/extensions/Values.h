#pragma once

#include "engine/maths/Numbers.h"

namespace framework {

/// Maps a value linearly from the source range to the destination range, without clamping.
constexpr float Map(float value, float sourceFrom, float sourceTo, float destFrom, float destTo) {
    if (value == sourceFrom) return destFrom;
    return engine::LerpUnclamped(destFrom, destTo, (value - sourceFrom) / (sourceTo - sourceFrom));
}

/// Sets every element to `valueAt(index)`.
template <class List, class Function>
List& FillWith(List& list, Function valueAt) {
    int index = 0;
    for (auto& item : list) item = valueAt(index++);
    return list;
}

}  // namespace framework
