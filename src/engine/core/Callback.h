#pragma once

#include "engine/core/Log.h"
#include "engine/core/Object.h"

#include <functional>
#include <string_view>
#include <type_traits>
#include <utility>

namespace engine {

/// The border between the engine and a piece of game code: what the code throws is logged, and the engine goes on with
/// the next piece. False when it threw.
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

/// A piece of game code to be run later, together with the object that it dies with. One without an owner comes in any
/// case: a reward must, a button's animation must not.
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
