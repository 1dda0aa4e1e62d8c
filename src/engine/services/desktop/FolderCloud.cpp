#include "engine/services/desktop/FolderCloud.h"

#include "engine/core/Clock.h"
#include "engine/core/Guid.h"
#include "engine/core/Time.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/data/Types.h"
#include "engine/services/Device.h"
#include "engine/services/Web.h"
#include "engine/services/desktop/PhoneLog.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

namespace engine {

namespace {

constexpr int BadRequest = 400, NotSignedIn = 401, NotFound = 404, AlreadyTaken = 409;

struct StoredObject {
    std::string Value;
    DateTime CreateTime;
    FIELDS(StoredObject, Value, CreateTime)
};
REGISTER_TYPE(StoredObject)

/// Everything the server knows, read for each request and written after each change.
struct CloudMemory {
    std::map<std::string, std::string> Users;     ///< by device and custom id
    std::map<std::string, std::string> Sessions;  ///< users by the signature of their tokens
    std::map<std::string, StoredObject> Objects;  ///< by user, collection and key
    std::map<std::string, std::int64_t> Scores;   ///< by board and user
    FIELDS(CloudMemory, Users, Sessions, Objects, Scores)

    static CloudMemory Read(const std::string& folder) {
        CloudMemory memory;
        const std::string path = PathIn(folder);
        if (Files::Exists(path)) LoadRecord(memory, ReadJson(Files::ReadText(path), path), path);
        return memory;
    }
    void Write(const std::string& folder) const { Files::WriteText(PathIn(folder), WriteJson(WriteRecord(*this))); }

    /// Who a session belongs to; refuses those that are over.
    std::string UserOf(const CloudSession& session) const {
        auto found = Sessions.find(SignatureOf(session));
        if (found == Sessions.end() || session.IsExpired())
            throw CloudRefusal(NotSignedIn, "The cloud session is over.");
        return found->second;
    }
    static std::string SignatureOf(const CloudSession& session) {
        return session.AccessToken().substr(session.AccessToken().rfind('.') + 1);
    }

private:
    static std::string PathIn(const std::string& folder) { return folder + "/cloud.json"; }
};
REGISTER_TYPE(CloudMemory)

constexpr char Between = '\n';  ///< the parts of a name; in none of them

std::string ObjectName(const std::string& user, const std::string& collection, const std::string& key) {
    return user + Between + collection + Between + key;
}

/// The way to the server takes a frame at least. Answers where the server keeps its players.
Task<std::string> Reach(std::string folder, std::string request, CancellationToken token) {
    PhoneLog::Add("Cloud." + request);
    for (auto asked = Time::Frame(); asked == Time::Frame();) co_await Yield{token};
    if (Device::Current().Reachability() == Reachability::None) throw WebError("The cloud server can't be reached.");
    if (folder.empty()) throw CloudRefusal(NotFound, "There is no cloud server.");
    co_return folder;
}

std::string ToBase64Url(std::string_view bytes) {
    constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
    std::string text;
    std::uint32_t bits = 0;
    int count = 0;
    for (char byte : bytes) {
        bits = bits << 8 | static_cast<unsigned char>(byte);
        for (count += 8; count >= 6;) text += letters[bits >> (count -= 6) & 63];
    }
    if (count > 0) text += letters[bits << (6 - count) & 63];
    return text;
}

std::string MakeToken(const std::string& user, const std::string& signature, double hours) {
    const DateTime now = Clock::UtcNow();
    std::string facts = fmt::format(R"({{"sub":"{}","name":"Player {}","iat":{},"exp":{}}})", user, user.substr(0, 4),
                                    now.ToUnixSeconds(), now.AddHours(hours).ToUnixSeconds());
    return ToBase64Url("{}") + "." + ToBase64Url(facts) + "." + signature;
}

CloudSession OpenSession(CloudMemory& memory, const std::string& user) {
    std::string signature = Guid::New().ToString();
    memory.Sessions[signature] = user;
    return CloudSession::FromTokens(MakeToken(user, signature, 1), MakeToken(user, signature, 24 * 30));
}

/// Servers keep values as documents, and write them out in their own way.
std::string Reformatted(const std::string& json) {
    std::string text;
    bool isInText = false;
    for (std::size_t i = 0; i < json.size(); ++i) {
        if (!isInText && std::isspace(static_cast<unsigned char>(json[i]))) continue;
        text += json[i];
        if (isInText && json[i] == '\\')
            text += json[++i];
        else if (json[i] == '"')
            isInText = !isInText;
        else if (!isInText && (json[i] == ':' || json[i] == ','))
            text += ' ';
    }
    return text;
}

CloudSession SignIn(const std::string& folder, const std::string& identity, bool create) {
    CloudMemory memory = CloudMemory::Read(folder);
    if (!memory.Users.contains(identity)) {
        if (!create) throw CloudRefusal(NotFound, "The cloud server doesn't know this player.");
        memory.Users[identity] = Guid::New().ToString();
    }
    CloudSession session = OpenSession(memory, memory.Users[identity]);
    memory.Write(folder);
    return session;
}

void Link(const std::string& folder, const CloudSession& session, const std::string& identity) {
    CloudMemory memory = CloudMemory::Read(folder);
    const std::string user = memory.UserOf(session);
    if (memory.Users.emplace(identity, user).first->second != user)
        throw CloudRefusal(AlreadyTaken, "This identity belongs to another player of the cloud server.");
    memory.Write(folder);
}

std::vector<CloudScore> RankingOf(const CloudMemory& memory, const std::string& board) {
    std::vector<CloudScore> scores;
    for (const auto& [name, score] : memory.Scores)
        if (name.starts_with(board + Between))
            scores.push_back({.UserId = name.substr(board.size() + 1), .Score = score});
    std::ranges::stable_sort(scores, std::greater(), &CloudScore::Score);
    for (std::size_t i = 0; i < scores.size(); ++i) scores[i].Rank = static_cast<int>(i) + 1;
    return scores;
}

}  // namespace

// After its first wait a request no longer touches the server: it may have been dropped.

Task<CloudSession> FolderCloud::SignInWithDevice(std::string deviceId, bool create, CancellationToken token) {
    const std::string folder = co_await Reach(_folder, "SignInWithDevice", token);
    co_return SignIn(folder, "device " + deviceId, create);
}

Task<CloudSession> FolderCloud::SignInWithCustomId(std::string customId, bool create, CancellationToken token) {
    const std::string folder = co_await Reach(_folder, "SignInWithCustomId", token);
    co_return SignIn(folder, "custom " + customId, create);
}

Task<> FolderCloud::LinkDevice(CloudSession session, std::string deviceId, CancellationToken token) {
    const std::string folder = co_await Reach(_folder, "LinkDevice", token);
    Link(folder, session, "device " + deviceId);
}

Task<> FolderCloud::LinkCustomId(CloudSession session, std::string customId, CancellationToken token) {
    const std::string folder = co_await Reach(_folder, "LinkCustomId", token);
    Link(folder, session, "custom " + customId);
}

Task<CloudSession> FolderCloud::Refresh(CloudSession session, CancellationToken token) {
    const std::string folder = co_await Reach(_folder, "Refresh", token);
    CloudMemory memory = CloudMemory::Read(folder);
    auto old = memory.Sessions.find(CloudMemory::SignatureOf(session));
    if (old == memory.Sessions.end() || session.IsRefreshExpired())
        throw CloudRefusal(NotSignedIn, "The cloud session can't be renewed.");
    const std::string user = old->second;
    memory.Sessions.erase(old);
    CloudSession renewed = OpenSession(memory, user);
    memory.Write(folder);
    co_return renewed;
}

Task<> FolderCloud::SignOut(CloudSession session, CancellationToken token) {
    const std::string folder = co_await Reach(_folder, "SignOut", token);
    CloudMemory memory = CloudMemory::Read(folder);
    memory.Sessions.erase(CloudMemory::SignatureOf(session));
    memory.Write(folder);
}

Task<CloudAccount> FolderCloud::ReadAccount(CloudSession session, CancellationToken token) {
    const std::string folder = co_await Reach(_folder, "ReadAccount", token);
    co_return CloudAccount{CloudMemory::Read(folder).UserOf(session), session.UserName()};
}

Task<> FolderCloud::Write(CloudSession session, std::string collection, std::string key, std::string value,
                          CancellationToken token) {
    const std::string folder = co_await Reach(_folder, "Write", token);
    CloudMemory memory = CloudMemory::Read(folder);
    const std::string name = ObjectName(memory.UserOf(session), collection, key);
    try {
        ReadJson(value);
    } catch (const FormatError&) {
        throw CloudRefusal(BadRequest, "The cloud server takes JSON only.");
    }
    StoredObject& object = memory.Objects.try_emplace(name, StoredObject{{}, Clock::UtcNow()}).first->second;
    object.Value = Reformatted(value);
    memory.Write(folder);
}

Task<std::vector<CloudObject>> FolderCloud::Read(CloudSession session, std::string collection,
                                                 std::vector<std::string> keys, CancellationToken token) {
    const std::string folder = co_await Reach(_folder, "Read", token);
    CloudMemory memory = CloudMemory::Read(folder);
    const std::string user = memory.UserOf(session);
    std::vector<CloudObject> objects;
    for (const std::string& key : keys)
        if (auto found = memory.Objects.find(ObjectName(user, collection, key)); found != memory.Objects.end())
            objects.push_back({key, found->second.Value, found->second.CreateTime});
    co_return objects;
}

Task<CloudObjectPage> FolderCloud::List(CloudSession session, std::string collection, int limit, std::string cursor,
                                        CancellationToken token) {
    const std::string folder = co_await Reach(_folder, "List", token);
    CloudMemory memory = CloudMemory::Read(folder);
    const std::string all = ObjectName(memory.UserOf(session), collection, "");
    CloudObjectPage page;
    for (auto object = memory.Objects.upper_bound(all + cursor);
         object != memory.Objects.end() && object->first.starts_with(all); ++object) {
        if (std::ssize(page.Objects) == limit) {
            page.Cursor = page.Objects.back().Key;
            break;
        }
        page.Objects.push_back({object->first.substr(all.size()), object->second.Value, object->second.CreateTime});
    }
    co_return page;
}

Task<> FolderCloud::Delete(CloudSession session, std::string collection, std::vector<std::string> keys,
                           CancellationToken token) {
    const std::string folder = co_await Reach(_folder, "Delete", token);
    CloudMemory memory = CloudMemory::Read(folder);
    const std::string user = memory.UserOf(session);
    for (const std::string& key : keys) memory.Objects.erase(ObjectName(user, collection, key));
    memory.Write(folder);
}

Task<> FolderCloud::WriteScore(CloudSession session, std::string board, std::int64_t score, ScoreRule rule,
                               CancellationToken token) {
    const std::string folder = co_await Reach(_folder, "WriteScore", token);
    CloudMemory memory = CloudMemory::Read(folder);
    auto [entry, isNew] = memory.Scores.try_emplace(board + Between + memory.UserOf(session), 0);
    std::int64_t& now = entry->second;
    switch (rule) {
        case ScoreRule::Set: now = score; break;
        case ScoreRule::Increment: now += score; break;
        case ScoreRule::Decrement: now -= score; break;
        default: now = isNew ? score : std::max(now, score);
    }
    memory.Write(folder);
}

Task<CloudScorePage> FolderCloud::ListScores(CloudSession session, std::string board, int limit, std::string cursor,
                                             CancellationToken token) {
    const std::string folder = co_await Reach(_folder, "ListScores", token);
    CloudMemory memory = CloudMemory::Read(folder);
    memory.UserOf(session);
    auto ranking = RankingOf(memory, board);
    const auto from = std::min(cursor.empty() ? 0 : std::stoul(cursor), ranking.size());
    const auto to = std::min(from + static_cast<std::size_t>(limit), ranking.size());
    co_return CloudScorePage{{ranking.begin() + from, ranking.begin() + to},
                             to < ranking.size() ? std::to_string(to) : ""};
}

Task<CloudScorePage> FolderCloud::ListScoresAroundPlayer(CloudSession session, std::string board, int limit,
                                                         CancellationToken token) {
    const std::string folder = co_await Reach(_folder, "ListScoresAroundPlayer", token);
    CloudMemory memory = CloudMemory::Read(folder);
    auto ranking = RankingOf(memory, board);
    auto own = std::ranges::find(ranking, memory.UserOf(session), &CloudScore::UserId) - ranking.begin();
    const auto from = std::max<std::ptrdiff_t>(own - limit / 2, 0);
    const auto to = std::min<std::ptrdiff_t>(from + limit, std::ssize(ranking));
    co_return CloudScorePage{{ranking.begin() + std::min(from, to), ranking.begin() + to}, ""};
}

}  // namespace engine
