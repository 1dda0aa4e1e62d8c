#pragma once

#include <functional>
#include <utility>

namespace engine {

/// Puts every StaticState back to its first value: a test starts the engine as if the program had just begun.
void ResetStaticState();
void OnStaticReset(std::function<void()> reset);

/// A value that lives as long as the process. It is the only way to have one, so that all of them are found here and
/// none survives from one test into the next.
template <class T>
class StaticState {
public:
    StaticState() : StaticState([] { return T(); }) {}
    explicit StaticState(std::function<T()> first) : _first(std::move(first)), _value(_first()) {
        OnStaticReset([this] { _value = _first(); });
    }
    StaticState(const StaticState&) = delete;
    StaticState& operator=(const StaticState&) = delete;

    T& operator*() { return _value; }
    T* operator->() { return &_value; }

private:
    std::function<T()> _first;
    T _value;
};

}  // namespace engine
