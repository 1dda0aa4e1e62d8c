#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

namespace engine {

/// "game::GridShelf", as the compiler writes it.
std::string FullTypeName(const std::type_info& type);
/// "GridShelf": the name under which content, settings and preferences know a type.
std::string SimpleTypeName(const std::type_info& type);

}  // namespace engine
