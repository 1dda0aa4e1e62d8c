#pragma once

#include "engine/time/DateTime.h"

#include <concepts>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// What the desktop's stand-ins were asked to do, a line for each call, as in `Store.Buy("gems1")`. Tests read it here,
/// people in phone.log, beside the saves.
class PhoneLog {
public:
    static const std::vector<std::string>& Lines();
    static void Clear();

    template <class... Arguments>
    static void Add(std::string_view call, const Arguments&... arguments) {
        AddLine(call, {Text(arguments)...});
    }
    static void AddLine(std::string_view call, const std::vector<std::string>& arguments);

    /// A value as it stands in a line.
    static std::string Text(std::string_view text);
    static std::string Text(DateTime date) { return date.ToString(); }
    static std::string Text(std::integral auto value) {
        if constexpr (std::is_same_v<decltype(value), bool>)
            return value ? "true" : "false";
        else
            return std::to_string(value);
    }
};

}  // namespace engine
