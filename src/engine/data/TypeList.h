#pragma once

namespace engine {

/// For the Companions of a component; Types.h says what it is.
template <class... Types>
struct TypeList;

}  // namespace engine
