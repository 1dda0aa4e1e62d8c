/*
 * Cuts views out of the caller's id without copying, so a result is valid only while that string
 * lives.
 */
#include "game/hud/screens/SocialUtils.h"

namespace game {

std::string_view SocialUtils::TrimSocialID(std::string_view id) {
    constexpr std::string_view mark = "T:_";
    return id.starts_with(mark) ? id.substr(mark.size()) : id;
}
std::string_view SocialUtils::TrimShortSocialID(std::string_view id) { return TrimSocialID(id).substr(0, 10); }

}  // namespace game
