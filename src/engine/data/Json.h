#pragma once

#include "engine/data/DataValue.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Documents nested deeper than this are refused: outside data must not be able to use up the stack.
constexpr int DeepestDocument = 64;

/// Documents as JSON text in UTF-8. An empty text reads as nothing, like "null"; anything broken throws FormatError
/// with `source`, the name of the file, and the line.
DataValue ReadJson(std::string_view text, std::string_view source = {});
/// Compact, members in their order.
std::string WriteJson(const DataValue& value);

/// One text between quotation marks, as it stands in JSON.
std::string Quote(std::string_view text);
std::string Unquote(std::string_view quoted);

/// The same documents in binary form, smaller and faster to read. The whole must be an object.
DataValue ReadBinaryJson(std::span<const std::uint8_t> bytes, std::string_view source = {});
std::vector<std::uint8_t> WriteBinaryJson(const DataValue& document);

}  // namespace engine
