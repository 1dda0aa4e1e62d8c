#pragma once

#include <string_view>

/// Makes the ids that the phone's sign-in gives to players fit for their eyes.
namespace game::SocialUtils {

/// Without the mark of where it comes from.
std::string_view TrimSocialID(std::string_view id);
/// No more than its first ten characters.
std::string_view TrimShortSocialID(std::string_view id);

}  // namespace game::SocialUtils
