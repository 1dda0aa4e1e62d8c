#pragma once

#include "engine/core/Object.h"

#include <memory>
#include <string_view>
#include <type_traits>

namespace engine {

/// Keeps the memory of a coroutine's object allocated until the coroutine ends, so that `this` never dangles. The
/// object may still be destroyed meanwhile, so check after each wait.
class SelfHold {
public:
    SelfHold() = default;
    template <class Self>
    explicit SelfHold(const Self& self) {
        static_assert(std::is_empty_v<Self> || !IsLambda<Self>(),
                      "A lambda that waits must capture nothing: its captures are gone after the first wait.");
        if constexpr (requires { self.weak_from_this(); })
            _shared = self.weak_from_this().lock();
        else if constexpr (std::is_base_of_v<Object, Self>)
            _object = ObjectHold(&self);
        else if constexpr (std::is_polymorphic_v<Self>)
            _object = ObjectHold(dynamic_cast<const Object*>(&self));
    }

private:
    template <class Self>
    static constexpr bool IsLambda() {
        return std::string_view(__PRETTY_FUNCTION__).find("Self = (lambda") != std::string_view::npos;
    }

    ObjectHold _object;
    std::shared_ptr<const void> _shared;
};

template <class Self>
concept CompleteType = requires { sizeof(Self); };

}  // namespace engine
