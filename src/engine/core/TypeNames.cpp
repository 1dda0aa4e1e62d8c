/*
 * Turns a `std::type_info` into readable text: the mangled name is demangled, and the simple form
 * is then cut out of the full one.
 */
#include "engine/core/TypeNames.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace engine {

std::string FullTypeName(const std::type_info& type) {
    int status = 0;
    // `__cxa_demangle` allocates with malloc, so the result goes to `std::free`.
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    return status == 0 ? name.get() : type.name();
}

std::string SimpleTypeName(const std::type_info& type) {
    std::string name = FullTypeName(type);
    // Template arguments go first, as they may hold colons too: "a::Box<b::C>" becomes "a::Box",
    // then "Box".
    name = name.substr(0, name.find('<'));
    const auto colon = name.rfind("::");
    return colon == std::string::npos ? name : name.substr(colon + 2);
}

}  // namespace engine
