/*
 * Reads a session out of two JSON web tokens: the middle part of each is decoded and parsed, and
 * the needed claims are copied into fields. A missing claim, or one of the wrong type, becomes an
 * empty text or the epoch; only the user id is required.
 */
#include "engine/data/Json.h"
#include "engine/services/cloud/CloudServer.h"
#include "engine/text/Encoding.h"
#include "engine/time/Clock.h"

#include <fmt/format.h>

#include <algorithm>

namespace engine {

namespace {

DataValue ClaimsOf(const std::string& token) {
    auto first = token.find('.'), last = token.rfind('.');
    // Both searches give the same position for one dot, and `npos` for none.
    if (first == last) throw FormatError("The cloud token doesn't have three parts.");
    DataValue claims;
    try {
        claims = ReadJson(FromBase64Url(std::string_view(token).substr(first + 1, last - first - 1)));
    } catch (const FormatError&) {
        // The parser's message might quote the token.
    }
    // After a caught error `claims` still has its initial value, so bad base64, bad JSON and JSON
    // that isn't an object all end here.
    if (!claims.Is<DataValue::Object>()) throw FormatError("The cloud token can't be read.");
    return claims;
}

std::string TextOf(const DataValue& claims, const char* name) {
    const DataValue* value = claims.Find(name);
    return value && value->As<std::string>() ? *value->As<std::string>() : "";
}

DateTime TimeOf(const DataValue& claims, const char* name) {
    const DataValue* value = claims.Find(name);
    std::int64_t seconds = 0;
    // Seconds above 2147483647 don't fit the 32-bit type, so both integer types are accepted.
    if (value && value->As<std::int32_t>()) seconds = *value->As<std::int32_t>();
    if (value && value->As<std::int64_t>()) seconds = *value->As<std::int64_t>();
    constexpr std::int64_t endOfYear9999 = 253'402'300'799;
    return DateTime::FromUnixSeconds(std::clamp<std::int64_t>(seconds, 0, endOfYear9999));
}

}  // namespace

CloudSession CloudSession::FromTokens(std::string accessToken, std::string refreshToken) {
    CloudSession session;
    DataValue claims = ClaimsOf(accessToken);
    session._userId = TextOf(claims, "uid");
    if (session._userId.empty()) throw FormatError("The cloud token names no user.");
    session._userName = TextOf(claims, "usn");
    session._createTime = TimeOf(claims, "iat");
    session._expireTime = TimeOf(claims, "exp");
    // An empty refresh token is allowed and isn't parsed; an unreadable one fails the whole call.
    if (!refreshToken.empty()) session._refreshExpireTime = TimeOf(ClaimsOf(refreshToken), "exp");
    // Moved last, because the claims are read from both strings.
    session._accessToken = std::move(accessToken);
    session._refreshToken = std::move(refreshToken);
    return session;
}

bool CloudSession::IsRefreshExpired() const { return Clock::UtcNow() >= _refreshExpireTime; }

std::string CloudSession::ToString() const {
    // Four characters of the id at most: "3f2a91" becomes "3f2a...".
    return fmt::format("{:.4}... \"{}\", created {}, expires {}", _userId, _userName, _createTime.ToString(),
                       _expireTime.ToString());
}

}  // namespace engine
