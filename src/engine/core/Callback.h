#pragma once

#include "engine/core/Log.h"
#include "engine/core/Object.h"

#include <functional>
#include <string_view>
#include <type_traits>
#include <utility>

namespace engine {

/// Runs game code from the engine: an exception is logged, and the engine continues. False when the code threw.
template <class Code>
bool Guarded(std::string_view where, Code&& code) {
    try {
        std::forward<Code>(code)();
        return true;
    } catch (...) {
        ReportException(where);
        return false;
    }
}

/// A function to run later, with an optional owner. It is skipped once the owner is destroyed; without an owner it
/// always runs, as a reward must.
class Callback {
public:
    explicit Callback(std::function<void()> code) : _code(std::move(code)) {}
    Callback(const Object* owner, std::function<void()> code) : _owner(owner), _code(std::move(code)) {}
    template <class Owner, class Method>
        requires std::is_member_function_pointer_v<Method>
    Callback(Owner* owner, Method method) : Callback(owner, [owner, method] { std::invoke(method, *owner); }) {}

    const Object* Owner() const { return _owner.Get(); }
    void operator()(std::string_view where) const {
        if (!_owner.IsGone()) Guarded(where, _code);
    }

private:
    Ref<const Object> _owner;
    std::function<void()> _code;
};

}  // namespace engine
