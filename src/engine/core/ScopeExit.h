#pragma once

#include <utility>

namespace engine {

/// Runs a function when the scope is left, also by an exception or with a dropped coroutine.
///
///     _isLoading = true;
///     const engine::ScopeExit done([this] { _isLoading = false; });
template <class Function>
class [[nodiscard]] ScopeExit {
public:
    explicit ScopeExit(Function function) : _function(std::move(function)) {}
    ScopeExit(const ScopeExit&) = delete;
    ScopeExit& operator=(const ScopeExit&) = delete;
    ~ScopeExit() { _function(); }

private:
    Function _function;
};

}  // namespace engine
