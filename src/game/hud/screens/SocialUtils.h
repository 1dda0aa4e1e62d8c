#pragma once

#include <string_view>

/// Formats the platform's user id for display.
namespace game::SocialUtils {

/// The id without its "T:_" prefix.
std::string_view TrimSocialID(std::string_view id);
/// The first ten characters after the prefix.
std::string_view TrimShortSocialID(std::string_view id);

}  // namespace game::SocialUtils
