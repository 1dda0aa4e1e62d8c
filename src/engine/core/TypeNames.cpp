#include "engine/core/TypeNames.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace engine {

namespace {

bool IsNameLetter(char c) { return c == '_' || c == ':' || std::isalnum(static_cast<unsigned char>(c)); }

std::string WithoutNamespace(const std::string& name) {
    auto colon = name.rfind("::");
    return colon == std::string::npos ? name : name.substr(colon + 2);
}

}  // namespace

std::string FullTypeName(const std::type_info& type) {
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    return status == 0 ? name.get() : type.name();
}

std::string SimpleTypeName(const std::type_info& type) {
    std::string name = FullTypeName(type);
    return WithoutNamespace(name.substr(0, name.find('<')));
}

std::string DisplayTypeName(const std::type_info& type) {
    std::string shown, word;
    for (char c : FullTypeName(type) + '\0') {
        if (IsNameLetter(c)) {
            word += c;
            continue;
        }
        shown += WithoutNamespace(word);
        word.clear();
        if (c != '\0') shown += c;
    }
    return shown;
}

}  // namespace engine
