#pragma once

#include <functional>
#include <utility>

namespace engine {

/// Puts every StaticState back to its first value: a test starts the engine as if the program had just begun.
void ResetStaticState();
void OnStaticReset(std::function<void()> reset);

/// A process-wide value. All global state is declared this way, so that it can be reset between tests.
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
