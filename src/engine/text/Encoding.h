#pragma once

#include <string>
#include <string_view>

namespace engine {

/// Standard Base64, with padding.
std::string ToBase64(std::string_view bytes);
/// The URL-safe alphabet, without padding.
std::string ToBase64Url(std::string_view bytes);
/// Throws FormatError for a character outside the URL-safe alphabet.
std::string FromBase64Url(std::string_view text);

/// Percent-encoding of one segment of a path, or one value of a query.
std::string PercentEncode(std::string_view text);
std::string PercentDecode(std::string_view text);

}  // namespace engine
