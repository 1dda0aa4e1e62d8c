/*
 * Builds a session from the facts in its tokens and answers questions about its expiry. FromTokens
 * has FactsOf cut out and decode the middle part of a token, then picks single facts with TextOf
 * and TimeOf. Signatures aren't checked here, so the facts are only what the token claims.
 */
#include "engine/core/Clock.h"
#include "engine/data/Json.h"
#include "engine/services/CloudServer.h"

#include <fmt/format.h>

namespace engine {

namespace {

/// How the middle part of a token names its facts.
constexpr const char* UserIdName = "sub";
constexpr const char* UserNameName = "name";
constexpr const char* CreateTimeName = "iat";
constexpr const char* ExpireTimeName = "exp";

std::string FromBase64Url(std::string_view text) {
    constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
    std::string bytes;
    std::uint32_t bits = 0;
    int count = 0;
    // Stops at the padding, if there is some; find's npos otherwise takes the whole text.
    for (char letter : text.substr(0, text.find('='))) {
        auto value = letters.find(letter);
        if (value == std::string_view::npos) throw FormatError("The cloud token has an unknown letter.");
        bits = bits << 6 | static_cast<std::uint32_t>(value);
        // Each letter adds six bits, and a byte leaves once eight are waiting. For "TWFu", T (19)
        // and W (22) make 1238; shifted right by the 4 bits left over, that is 77, the letter M.
        // Older bits stay above and fall away in the cast, and leftover bits at the end are
        // dropped.
        if ((count += 6) < 8) continue;
        count -= 8;
        bytes += static_cast<char>(bits >> count);
    }
    return bytes;
}

DataValue FactsOf(const std::string& token) {
    auto first = token.find('.'), last = token.rfind('.');
    // Equal both for a single dot and for none, when each search gives npos. With more than two
    // dots, the inner ones fail as unknown letters.
    if (first == last) throw FormatError("The cloud token doesn't have three parts.");
    DataValue facts;
    try {
        facts = ReadJson(FromBase64Url(std::string_view(token).substr(first + 1, last - first - 1)));
    } catch (const FormatError&) {
        // Its text might tell what is in the token.
    }
    // Also catches the failures swallowed above, as `facts` is then still empty.
    if (!facts.Is<DataValue::Object>()) throw FormatError("The cloud token can't be read.");
    return facts;
}

std::string TextOf(const DataValue& facts, const char* name) {
    const DataValue* value = facts.Find(name);
    return value && value->As<std::string>() ? *value->As<std::string>() : "";
}

DateTime TimeOf(const DataValue& facts, const char* name) {
    const DataValue* value = facts.Find(name);
    // A missing or non-integer time counts as 0, the start of 1970, so such a token is long
    // expired.
    std::int64_t seconds = 0;
    if (value && value->As<std::int32_t>()) seconds = *value->As<std::int32_t>();
    if (value && value->As<std::int64_t>()) seconds = *value->As<std::int64_t>();
    return DateTime::FromUnixSeconds(seconds);
}

}  // namespace

CloudSession CloudSession::FromTokens(std::string accessToken, std::string refreshToken) {
    CloudSession session;
    DataValue facts = FactsOf(accessToken);
    session._userId = TextOf(facts, UserIdName);
    session._userName = TextOf(facts, UserNameName);
    session._createTime = TimeOf(facts, CreateTimeName);
    session._expireTime = TimeOf(facts, ExpireTimeName);
    // A refresh token may be absent, but one that is given must be readable, or the whole call
    // throws.
    if (!refreshToken.empty()) session._refreshExpireTime = TimeOf(FactsOf(refreshToken), ExpireTimeName);
    session._accessToken = std::move(accessToken);
    session._refreshToken = std::move(refreshToken);
    return session;
}

// The moment of expiry itself already counts as expired.
bool CloudSession::IsExpired() const { return IsExpiredAt(Clock::UtcNow()); }
bool CloudSession::IsRefreshExpired() const { return Clock::UtcNow() >= _refreshExpireTime; }

std::string CloudSession::ToString() const {
    return fmt::format("{} \"{}\", created {}, expires {}", _userId, _userName, _createTime.ToString(),
                       _expireTime.ToString());
}

}  // namespace engine
