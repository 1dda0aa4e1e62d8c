#pragma once

#include "engine/core/Numbers.h"

namespace framework {

/// The place between `destFrom` and `destTo` that corresponds to the value's place between the source's ends; both go
/// on beyond their ends.
constexpr float Map(float value, float sourceFrom, float sourceTo, float destFrom, float destTo) {
    if (value == sourceFrom) return destFrom;
    return engine::LerpUnclamped(destFrom, destTo, (value - sourceFrom) / (sourceTo - sourceFrom));
}

/// Sets every item to what the function says for its index.
template <class List, class Function>
List& FillWith(List& list, Function valueAt) {
    int index = 0;
    for (auto& item : list) item = valueAt(index++);
    return list;
}

}  // namespace framework
