#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// Valid JSON as the cloud server's database gives it back: members sorted by length and then by bytes, the last of two
/// with one name, a space after each colon and comma, exponents written out and \u escapes decoded. None when a text
/// holds U+0000, which the database refuses.
std::optional<std::string> AsStoredJson(std::string_view json);

}  // namespace engine
