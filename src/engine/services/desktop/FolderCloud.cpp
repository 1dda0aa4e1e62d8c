/*
 * Acts as a small REST server inside the program. Send waits a frame, applies the configured fault
 * and passes the request to Answer, which loads the whole database from one JSON file, runs a
 * Handler on it and writes it back. The Handler splits the address, parses the body, checks the
 * token and picks the method for the route; these methods change the database in memory and throw
 * CloudRefusal to refuse. The throw skips the write, so a refused request leaves the file as it
 * was, however far it had got. Between requests, players and tokens exist only in that file, while
 * `FolderCloud::Current()` holds the settings.
 */
#include "engine/services/desktop/FolderCloud.h"

#include "engine/core/Guid.h"
#include "engine/core/StaticState.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/data/Types.h"
#include "engine/services/Device.h"
#include "engine/services/cloud/CloudServer.h"
#include "engine/services/desktop/PhoneLog.h"
#include "engine/services/desktop/StoredJson.h"
#include "engine/text/Encoding.h"
#include "engine/text/Text.h"
#include "engine/time/Clock.h"
#include "engine/time/Time.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <ranges>

namespace engine {

namespace {

using Members = DataValue::Object;

// A client that runs for longer than a minute has to refresh its access token to go on.
constexpr int accessTokenSeconds = 60, refreshTokenSeconds = 3600;
constexpr int timeoutMilliseconds = 15'000;
constexpr int largestPage = 100;

struct StoredObject {
    std::string Value;
    std::int64_t CreateTime = 0;  ///< Unix seconds
    FIELDS(StoredObject, Value, CreateTime)
};
REGISTER_TYPE(StoredObject)

struct IssuedToken {
    std::string User;
    std::int64_t ExpireTime = 0;
    FIELDS(IssuedToken, User, ExpireTime)
};
REGISTER_TYPE(IssuedToken)

/// Everything the server knows: read for each request, and written after each that succeeds.
struct CloudDatabase {
    std::map<std::string, std::string> Devices, CustomIds;  ///< to the user
    std::map<std::string, IssuedToken> AccessTokens, RefreshTokens;
    std::map<std::string, std::map<std::string, StoredObject>> Collections;  ///< by "user/collection", then by key
    std::map<std::string, std::map<std::string, std::int64_t>> Scores;       ///< by board, then by user
    FIELDS(CloudDatabase, Devices, CustomIds, AccessTokens, RefreshTokens, Collections, Scores)
};
REGISTER_TYPE(CloudDatabase)

std::int64_t Now() { return (Clock::UtcNow() + FolderCloud::Current().ClockLead).ToUnixMilliseconds() / 1000; }
// Made from the first four characters of the id, so "3f2a9c" is called "Player3f2a". Names are
// derived anew each time and stored nowhere, and two users may share one.
std::string UserName(const std::string& user) { return "Player" + user.substr(0, 4); }

// A missing member and one without a text form both give "", so callers can't tell them from an
// empty text.
std::string TextOf(const DataValue& object, std::string_view name) {
    const DataValue* member = object.Find(name);
    return member ? member->ToText().value_or("") : "";
}

// Anything but an array counts as an empty list, so the loops over it do nothing.
DataValue::Array ListOf(const DataValue& object, std::string_view name) {
    const DataValue* member = object.Find(name);
    return member && member->Is<DataValue::Array>() ? *member->As<DataValue::Array>() : DataValue::Array();
}

// Broken JSON and valid JSON of another kind, such as a list, end in the same refusal with the
// caller's complaint.
DataValue JsonObject(std::string_view json, const char* complaint) {
    try {
        if (DataValue value = ReadJson(json); value.Is<Members>()) return value;
    } catch (const FormatError&) {
        // Refused below, like any other value.
    }
    throw CloudRefusal(CloudRefusal::BadRequest, complaint);
}

/// One request, carried out on the database. A refusal is thrown, with the real server's message.
class Handler {
public:
    Handler(CloudDatabase& database, const WebRequest& request) : _database(database), _request(request) {
        // "/v2/storage/saves/u1?limit=5" becomes "", "v2", "storage", "saves", "u1", which is why
        // the routes read their arguments from index 3 on. Decoding comes after the split, so an
        // encoded slash stays inside its segment.
        const std::string path = request.Address.substr(0, request.Address.find('?'));
        for (const auto segment : std::views::split(path, '/'))
            _path.push_back(PercentDecode({segment.begin(), segment.end()}));
    }

    DataValue Answer() {
        // Checked before the body is parsed, so an oversized one is refused whatever it contains.
        if (_request.Body.size() > FolderCloud::Current().MaxRequestBytes)
            throw CloudRefusal(CloudRefusal::BadRequest, "http: request body too large");
        if (!_request.Body.empty()) _body = JsonObject(_request.Body, "The request is not JSON.");

        // These two come before the token check, since they are how a client gets an access token.
        // They check the server key instead.
        if (Is("POST", {"account", "authenticate", "*"})) return Authenticate(_path[4] == "device");
        if (Is("POST", {"account", "session", "refresh"})) return Refresh();

        // The routes below act for this user, so none of them may move above this line.
        _user = UserOf(_database.AccessTokens, Authorization("Bearer "), "Auth token invalid");
        if (Is("POST", {"account", "link", "*"})) return Link(_path[4] == "device");
        if (Is("POST", {"session", "logout"})) return LogOut();
        if (Is("GET", {"account"})) return Account();
        if (Is("PUT", {"storage"})) return Write();
        if (Is("POST", {"storage"})) return Read();
        if (Is("PUT", {"storage", "delete"})) return Delete();
        if (Is("GET", {"storage", "*", "*"})) return List(_path[3], _path[4]);
        if (Is("POST", {"leaderboard", "*"})) return WriteScore();
        if (Is("GET", {"leaderboard", "*"})) return ListScores("");
        if (Is("GET", {"leaderboard", "*", "owner", "*"})) return ListScores(_path[5]);
        throw CloudRefusal(CloudRefusal::NotFound, "Not Found");
    }

private:
    // The request.

    /// `route` follows "/v2"; "*" stands for any segment.
    bool Is(std::string_view method, std::initializer_list<std::string_view> route) const {
        return _request.Method == method &&
               std::ranges::equal(route, _path | std::views::drop(2), [](std::string_view wanted, const auto& given) {
                   return wanted == "*" || wanted == given;
               });
    }

    std::string Query(const std::string& name) const {
        const std::string& address = _request.Address;
        // npos is the largest value, so the minimum is whichever form was found. In
        // "/v2/x?limit=20&cursor=a" the match is at 5 and the value starts at 5 + 5 + 2 = 12,
        // ending before the "&". The leading "?" or "&" keeps "limit" from matching the end of a
        // longer name.
        const std::size_t at = std::min(address.find("?" + name + "="), address.find("&" + name + "="));
        if (at == std::string::npos) return "";
        const std::size_t start = at + name.size() + 2;
        return PercentDecode(address.substr(start, address.find('&', start) - start));
    }

    std::size_t Limit() const {
        // Without a usable number the page holds one entry. The lower bound matters to List, which
        // steps back from its end position to form the cursor.
        const int limit = ParseInt(Query("limit")).value_or(1);
        if (limit < 1 || limit > largestPage)
            throw CloudRefusal(CloudRefusal::BadRequest, "Invalid limit - limit must be between 1 and 100.");
        return static_cast<std::size_t>(limit);
    }

    std::string Authorization(std::string_view scheme) const {
        for (const auto& [name, value] : _request.Headers)
            if (name == "Authorization" && value.starts_with(scheme)) return value.substr(scheme.size());
        // No issued token is empty, so UserOf refuses a request without the header.
        return "";
    }

    // Accounts.

    void CheckServerKey() const {
        const std::string& key = FolderCloud::Current().ServerKey;
        // Basic authentication with the key as the user name and no password: for the key "abc"
        // the header must carry the Base64 of "abc:", which is "YWJjOg==".
        if (!key.empty() && Authorization("Basic ") != ToBase64(key + ":"))
            throw CloudRefusal(CloudRefusal::Unauthorized, "Server key invalid");
    }

    std::string CheckedId(bool isDevice) const {
        const std::string id = TextOf(_body, "id"), kind = isDevice ? "Device" : "Custom";
        const std::size_t shortest = isDevice ? 10 : 6;
        // As unsigned bytes, the parts of a UTF-8 character lie above 127 and pass. As signed ones
        // they would be negative and count as control characters.
        if (std::ranges::any_of(id, [](unsigned char byte) { return byte <= ' ' || byte == 127; }))
            throw CloudRefusal(CloudRefusal::BadRequest,
                               kind + " ID invalid, no spaces or control characters allowed.");
        if (id.size() < shortest || id.size() > 128)
            throw CloudRefusal(CloudRefusal::BadRequest,
                               fmt::format("{} ID invalid, must be {}-128 bytes.", kind, shortest));
        return id;
    }

    static std::string UserOf(std::map<std::string, IssuedToken>& tokens, const std::string& token,
                              const char* complaint) {
        // Expired tokens are swept first, so whatever is found afterwards is valid. A token issued
        // at second 1000 for 60 seconds works through 1059 and is gone at 1060.
        std::erase_if(tokens, [](const auto& issued) { return issued.second.ExpireTime <= Now(); });
        // Has to precede the lookup by `[]`, which would add an entry for an unknown token.
        if (!tokens.contains(token)) throw CloudRefusal(CloudRefusal::Unauthorized, complaint);
        return tokens[token].User;
    }

    static std::string Issue(std::map<std::string, IssuedToken>& tokens, const std::string& user, int seconds) {
        const DataValue claims = Members{{"uid", user}, {"usn", UserName(user)}, {"exp", Now() + seconds}};
        // Three parts joined by dots, with the user and the expiry readable in the middle one. The
        // Guid makes each token distinct. The server looks up the whole text and goes by the
        // stored entry, not by these claims.
        const std::string token =
            ToBase64Url("{}") + "." + ToBase64Url(WriteJson(claims)) + "." + Guid::New().ToString();
        tokens[token] = {user, Now() + seconds};
        return token;
    }

    // Only the access token is new. The refresh token is the caller's: fresh from Authenticate, or
    // the one that Refresh was given.
    DataValue NewSession(const std::string& user, const std::string& refreshToken) {
        return Members{{"token", Issue(_database.AccessTokens, user, accessTokenSeconds)},
                       {"refresh_token", refreshToken}};
    }

    DataValue Authenticate(bool isDevice) {
        CheckServerKey();
        auto& users = isDevice ? _database.Devices : _database.CustomIds;
        const std::string id = CheckedId(isDevice);
        if (!users.contains(id) && Query("create") == "false")
            throw CloudRefusal(CloudRefusal::NotFound, "User account not found.");
        // A known id keeps its user, and the new Guid is dropped. There is no separate record of
        // accounts: a user exists by being the value of an id here.
        const std::string user = users.try_emplace(id, Guid::New().ToString()).first->second;
        return NewSession(user, Issue(_database.RefreshTokens, user, refreshTokenSeconds));
    }

    DataValue Refresh() {
        CheckServerKey();
        // The refresh token keeps its expiry, so each hour ends with a new authentication.
        const std::string token = TextOf(_body, "token");
        return NewSession(UserOf(_database.RefreshTokens, token, "Refresh token invalid or expired."), token);
    }

    DataValue Link(bool isDevice) {
        auto& users = isDevice ? _database.Devices : _database.CustomIds;
        const std::string id = CheckedId(isDevice);
        // Linking an id again to its own user is no conflict and changes nothing.
        if (users.contains(id) && users[id] != _user)
            throw CloudRefusal(CloudRefusal::Conflict,
                               isDevice ? "Device ID already in use." : "Custom ID is already in use.");
        // A user has at most one custom id, so the former one goes, and Account can report a
        // single one. Device ids add up instead.
        if (!isDevice) std::erase_if(users, [this](const auto& link) { return link.second == _user; });
        users[id] = _user;
        return Members();
    }

    DataValue Account() const {
        DataValue account = Members{{"user", Members{{"id", _user}, {"username", UserName(_user)}}}};
        for (const auto& [id, user] : _database.CustomIds)
            if (user == _user) account["custom_id"] = id;
        return account;
    }

    DataValue LogOut() {
        // Ends just the tokens that the body names; an unknown one is ignored.
        _database.AccessTokens.erase(TextOf(_body, "token"));
        _database.RefreshTokens.erase(TextOf(_body, "refresh_token"));
        return Members();
    }

    // Storage.

    std::map<std::string, StoredObject>& Collection(const std::string& name) {
        // The user is part of the key, so a request reaches only its sender's objects. A
        // collection that doesn't exist yet is created empty, so callers needn't check.
        return _database.Collections[_user + "/" + name];
    }

    static DataValue Describe(const std::string& key, const StoredObject& object) {
        return Members{{"key", key},
                       {"value", object.Value},
                       {"create_time", DateTime::FromUnixSeconds(object.CreateTime).ToString()}};
    }

    DataValue Write() {
        DataValue answer = Members();
        // All or nothing: if the third object is refused, the first two aren't kept either, since
        // Answer then doesn't write the database.
        for (const DataValue& object : ListOf(_body, "objects")) {
            const std::string key = TextOf(object, "key"), value = TextOf(object, "value");
            // Called only for its refusal; the parsed value isn't needed.
            JsonObject(value, "Value must be a JSON object.");
            const auto stored = AsStoredJson(value);
            if (!stored) throw CloudRefusal(500, "Error writing storage objects.");
            // An existing object keeps its creation time and gets just the new value: created at
            // 1000 and written again at 2000, it still says 1000.
            Collection(TextOf(object, "collection")).try_emplace(key, StoredObject{{}, Now()}).first->second.Value =
                *stored;
            answer["acks"].Append(Members{{"key", key}});
        }
        return answer;
    }

    /// Sorted by key, so "block-10" comes before "block-2".
    DataValue Read() {
        // The map sorts the answer and drops an id that was asked for twice. Unknown keys and
        // other users' objects are left out without an error, and if nothing is found the answer
        // has no "objects" member at all.
        std::map<std::string, StoredObject> found;
        for (const DataValue& id : ListOf(_body, "object_ids")) {
            const auto& objects = Collection(TextOf(id, "collection"));
            const auto object = objects.find(TextOf(id, "key"));
            if (object != objects.end() && TextOf(id, "user_id") == _user) found.insert(*object);
        }
        DataValue answer = Members();
        for (const auto& [key, object] : found) answer["objects"].Append(Describe(key, object));
        return answer;
    }

    DataValue List(const std::string& collection, const std::string& owner) {
        const std::size_t limit = Limit();
        const auto& objects = Collection(collection);
        DataValue answer = Members();
        // The cursor is the last key of the previous page, and the list goes on behind it, even if
        // that key has been deleted since. With keys a, b, c and a limit of 2, the first page is
        // a, b with cursor "b", and the second is c without a cursor. Another user's collection
        // looks empty.
        auto object = owner == _user ? objects.upper_bound(Query("cursor")) : objects.end();
        for (std::size_t count = 0; object != objects.end() && count < limit; ++object, ++count)
            answer["objects"].Append(Describe(object->first, object->second));
        if (object != objects.end()) answer["cursor"] = std::prev(object)->first;
        return answer;
    }

    // One missing key refuses the whole request, and the deletions before it are dropped along
    // with the database in memory.
    DataValue Delete() {
        for (const DataValue& id : ListOf(_body, "object_ids"))
            if (Collection(TextOf(id, "collection")).erase(TextOf(id, "key")) == 0)
                throw CloudRefusal(CloudRefusal::BadRequest,
                                   "Storage delete rejected - not found, version check failed, or permission denied.");
        return Members();
    }

    // Leaderboards.

    std::map<std::string, std::int64_t>& Board() {
        // A board exists by being configured, not by having scores; its table is created on first
        // use.
        if (!FolderCloud::Current().Leaderboards.contains(_path[3]))
            throw CloudRefusal(CloudRefusal::NotFound, "Leaderboard not found.");
        return _database.Scores[_path[3]];
    }

    DataValue WriteScore() {
        const std::int64_t given = ParseInt64(TextOf(_body, "score")).value_or(0);
        // A player without a score starts from 0.
        std::int64_t& score = Board()[_user];
        // Decrement stops at zero: 30 less 50 gives 0. An operator outside the three cases keeps
        // the better score, so 40 after 50 leaves 50, and 70 raises it to 70.
        switch (static_cast<ScoreRule>(ParseInt(TextOf(_body, "operator")).value_or(0))) {
            case ScoreRule::Set: score = given; break;
            case ScoreRule::Increment: score += given; break;
            case ScoreRule::Decrement: score = std::max<std::int64_t>(score - given, 0); break;
            default: score = std::max(score, given);
        }
        return Members();
    }

    DataValue ListScores(const std::string& aroundUser) {
        using Entry = std::pair<std::string, std::int64_t>;
        const std::size_t limit = Limit();
        std::vector<Entry> ranking(Board().begin(), Board().end());
        // Stable, so equal scores stay in the order of their user ids and the pages of one ranking
        // fit together.
        std::ranges::stable_sort(ranking, std::greater(), &Entry::second);

        // The cursor is the index of the first entry to return. Text that isn't a number becomes
        // -1 and is refused like a negative one.
        const int cursor = Query("cursor").empty() ? 0 : ParseInt(Query("cursor")).value_or(-1);
        if (cursor < 0) throw CloudRefusal(CloudRefusal::BadRequest, "Cursor is invalid or expired.");
        auto rank = static_cast<std::size_t>(cursor);
        if (!aroundUser.empty()) {
            rank = static_cast<std::size_t>(std::ranges::find(ranking, aroundUser, &Entry::first) - ranking.begin());
            // Puts the player in the middle of the page: at index 7 with a limit of 5, it starts
            // at 7 - 2 = 5 and shows ranks 6 to 10. Near the top it starts at 0. A player without
            // a score stays at the end of the ranking and gets an empty page.
            if (rank < ranking.size()) rank -= std::min(rank, limit / 2);
        }

        DataValue answer = Members();
        for (const std::size_t end = std::min(rank + limit, ranking.size()); rank < end; ++rank)
            answer["records"].Append(Members{{"owner_id", ranking[rank].first},
                                             {"username", UserName(ranking[rank].first)},
                                             {"score", std::to_string(ranking[rank].second)},
                                             {"rank", std::to_string(rank + 1)}});
        // Twelve entries in pages of five give the cursors "5" and "10", and then none.
        if (rank < ranking.size()) answer["next_cursor"] = std::to_string(rank);
        return answer;
    }

    CloudDatabase& _database;
    const WebRequest& _request;
    std::vector<std::string> _path;  ///< "", "v2", and the route
    DataValue _body;
    std::string _user;
};

WebAnswer WithBody(int status, const std::string& body) {
    return {.Status = status, .Body = {body.begin(), body.end()}};
}

}  // namespace

FolderCloud& FolderCloud::Current() {
    static StaticState<FolderCloud> server;
    return *server;
}

std::string FolderCloud::Folder() const {
    return SharedFolder.empty() ? Files::PersistentFolder() + "/cloud" : SharedFolder;
}

WebAnswer FolderCloud::Answer(const std::string& folder, const WebRequest& request) {
    // The Guid keeps two programs that write at the same moment from sharing a temporary file.
    const std::string path = folder + "/cloud.json", temporary = path + "." + Guid::New().ToString();
    CloudDatabase database;
    // A new folder starts with an empty database. A file that isn't valid JSON raises an exception
    // to the caller instead of giving a status, and isn't overwritten.
    if (Files::Exists(path)) LoadRecord(database, ReadJson(Files::ReadText(path), path), path);
    try {
        const DataValue answer = Handler(database, request).Answer();
        // What a GET changes in memory, such as swept tokens or an empty collection, is dropped
        // here.
        if (request.Method != "GET") {
            // Replaced in one step, since another program may be reading it.
            Files::WriteText(temporary, WriteJson(WriteRecord(database)));
            Files::Move(temporary, path, true);
        }
        return WithBody(200, WriteJson(answer));
    } catch (const CloudRefusal& refusal) {
        return WithBody(refusal.Status, WriteJson(Members{{"message", refusal.Message()}}));
    }
}

// The parameters are copies because the coroutine outlives the call. For the log, the search
// starts behind "/v2/", so "/v2/storage/saves/u1" is entered as "/v2/storage".
Task<WebAnswer> FolderCloud::Send(std::string folder, WebRequest request, CancellationToken token) {
    // Without what follows the route: user ids stay out of the log.
    PhoneLog::Add("Cloud." + request.Method, request.Address.substr(0, request.Address.find_first_of("/?", 4)));
    for (const auto asked = Time::Frame(); asked == Time::Frame();) co_await Yield{token};
    if (Device::Current().Reachability() == Reachability::None) throw WebError("The cloud server can't be reached.");

    switch (Current().FaultOf ? Current().FaultOf(request) : Fault::None) {
        case Fault::None: co_return Answer(folder, request);
        case Fault::Refused: co_return WithBody(401, "");
        case Fault::Down: co_return WithBody(503, "");
        case Fault::Rubbish: co_return WithBody(200, "<html>Please sign in to the hotel's network.</html>");
        // The change is written, but the client gets the same error as for an unanswered request
        // and can't tell the two apart.
        case Fault::CutOff: Answer(folder, request); break;
        case Fault::Unanswered: co_await Delay(timeoutMilliseconds, token); break;
    }
    throw WebError("The cloud server didn't answer.");
}

}  // namespace engine
