/*
 * Builds the backend's calls for accounts, storage and leaderboards. A call puts together its path
 * and body and passes them to Send, which adds the authorization and the JSON text. Exchange then
 * completes the address, sends the request over the web or to FolderCloud, and has
 * CloudAnswers::Open check the answer before the call's own reader takes it apart. The coroutines
 * take sessions and texts by value, because their frames must own what they use after a wait.
 */
#include "engine/services/cloud/CloudServer.h"

#include "engine/data/Json.h"
#include "engine/services/Web.h"
#include "engine/services/cloud/CloudAnswers.h"
#include "engine/services/desktop/FolderCloud.h"
#include "engine/text/Encoding.h"

#include <fmt/format.h>

namespace engine {

namespace {

using Members = DataValue::Object;

constexpr int ownerOnly = 1;  // a storage permission

std::string BaseAddress(const CloudAddress& address) {
    // The paths begin with a slash, so those at the end of the host are cut: in "host//" the last
    // other letter is at 3, which leaves 4 letters. With nothing but slashes, npos + 1 is 0 and
    // the host becomes empty.
    const std::string host = address.Host.substr(0, address.Host.find_last_not_of('/') + 1);
    // "host" with port 8080 becomes "host:8080". "host:81" has its port already, and behind
    // "host/api" the number would become part of the path.
    const bool addsPort = address.Port > 0 && host.find_first_of(":/") == std::string::npos;
    return address.Scheme + "://" + host + (addsPort ? ":" + std::to_string(address.Port) : "");
}

Task<DataValue> Exchange(CloudAddress address, WebRequest request, CancellationToken token) {
    // FolderCloud gets the host and the bare path, and needs no server key.
    const bool isStandIn = address.Scheme == "folder";
    if (address.Host.empty() || (!isStandIn && address.ServerKey.empty()))
        throw CloudRefusal(CloudRefusal::NotFound, "There is no cloud server.");
    if (!isStandIn) request.Address.insert(0, BaseAddress(address));
    Task<WebAnswer> sent =
        isStandIn ? FolderCloud::Send(address.Host, std::move(request), token) : Web::Send(std::move(request), token);
    // Has to live until Open returns, because Text is only a view of its body.
    const WebAnswer answer = co_await sent;
    co_return CloudAnswers::Open(answer.Status, answer.Text());
}

std::string PageQuery(int limit, const std::string& cursor) {
    // A limit of 10 with cursor "abc" gives "?limit=10&cursor=abc"; for the first page the cursor
    // is empty and left out.
    return fmt::format("?limit={}{}", limit, cursor.empty() ? "" : "&cursor=" + PercentEncode(cursor));
}

DataValue ObjectIds(const std::string& collection, const std::vector<std::string>& keys, const std::string& userId) {
    DataValue::Array ids;
    for (const std::string& key : keys) {
        ids.emplace_back(Members{{"collection", collection}, {"key", key}});
        // Read names the player as the owner; Delete passes an empty id and so leaves the member
        // out.
        if (!userId.empty()) ids.back()["user_id"] = userId;
    }
    return Members{{"object_ids", std::move(ids)}};
}

}  // namespace

std::shared_ptr<CloudServer> CloudServer::At(const CloudAddress& address) {
    return std::make_shared<CloudServer>(address);
}

// The calls below use the client only before their first wait.

Task<DataValue> CloudServer::Send(const CloudSession* session, const char* method, std::string path,
                                  const DataValue& body, CancellationToken token) const {
    // This is no coroutine: `session` is read before anything can wait, and Exchange gets its own
    // copy of the address.
    WebRequest request{.Method = method, .Address = std::move(path)};
    // Without a session, the server key goes out as a Basic user name with an empty password,
    // hence the colon.
    request.Headers.emplace_back(
        "Authorization", session ? "Bearer " + session->AccessToken() : "Basic " + ToBase64(_address.ServerKey + ":"));
    if (!body.IsNull()) {
        request.Headers.emplace_back("Content-Type", "application/json");
        request.Body = WriteJson(body);
    }
    return Exchange(_address, std::move(request), std::move(token));
}

// Accounts.

Task<CloudSession> CloudServer::SignInWithDevice(std::string deviceId, bool create, CancellationToken token) const {
    // fmt writes a bool as "true" or "false".
    const std::string path = fmt::format("/v2/account/authenticate/device?create={}", create);
    co_return CloudAnswers::ToSession(co_await Send(nullptr, "POST", path, Members{{"id", deviceId}}, token));
}

Task<CloudSession> CloudServer::SignInWithCustomId(std::string customId, bool create, CancellationToken token) const {
    const std::string path = fmt::format("/v2/account/authenticate/custom?create={}", create);
    co_return CloudAnswers::ToSession(co_await Send(nullptr, "POST", path, Members{{"id", customId}}, token));
}

Task<> CloudServer::LinkDevice(CloudSession session, std::string deviceId, CancellationToken token) const {
    // The content is ignored, but a refusal or an unreadable answer has already thrown in
    // Exchange.
    co_await Send(&session, "POST", "/v2/account/link/device", Members{{"id", deviceId}}, token);
}

Task<> CloudServer::LinkCustomId(CloudSession session, std::string customId, CancellationToken token) const {
    co_await Send(&session, "POST", "/v2/account/link/custom", Members{{"id", customId}}, token);
}

Task<CloudSession> CloudServer::Refresh(CloudSession session, CancellationToken token) const {
    // Goes out under the server key; of the session, only the refresh token is sent.
    const DataValue body = Members{{"token", session.RefreshToken()}};
    co_return CloudAnswers::ToSession(co_await Send(nullptr, "POST", "/v2/account/session/refresh", body, token));
}

Task<> CloudServer::SignOut(CloudSession session, CancellationToken token) const {
    const DataValue body = Members{{"token", session.AccessToken()}, {"refresh_token", session.RefreshToken()}};
    co_await Send(&session, "POST", "/v2/session/logout", body, token);
}

Task<CloudAccount> CloudServer::ReadAccount(CloudSession session, CancellationToken token) const {
    co_return CloudAnswers::ToAccount(co_await Send(&session, "GET", "/v2/account", {}, token));
}

// Storage.

Task<> CloudServer::Write(CloudSession session, std::string collection, std::string key, std::string value,
                          CancellationToken token) const {
    DataValue body;
    body["objects"].Append(Members{{"collection", collection},
                                   {"key", key},
                                   {"value", std::move(value)},
                                   {"permission_read", ownerOnly},
                                   {"permission_write", ownerOnly}});
    // A normal end therefore means that the server has acknowledged the object.
    CloudAnswers::CheckWritten(co_await Send(&session, "PUT", "/v2/storage", body, token));
}

Task<std::vector<CloudObject>> CloudServer::Read(CloudSession session, std::string collection,
                                                 std::vector<std::string> keys, CancellationToken token) const {
    const DataValue body = ObjectIds(collection, keys, session.UserId());
    // As a POST, this isn't repeated by Web::Send after a failure, unlike the GET in List. The
    // page's cursor is dropped.
    co_return CloudAnswers::ToObjects(co_await Send(&session, "POST", "/v2/storage", body, token)).Objects;
}

Task<CloudObjectPage> CloudServer::List(CloudSession session, std::string collection, int limit, std::string cursor,
                                        CancellationToken token) const {
    // The parts are encoded one by one, because the slashes between them must stay.
    const std::string path =
        "/v2/storage/" + PercentEncode(collection) + "/" + PercentEncode(session.UserId()) + PageQuery(limit, cursor);
    co_return CloudAnswers::ToObjects(co_await Send(&session, "GET", path, {}, token));
}

Task<> CloudServer::Delete(CloudSession session, std::string collection, std::vector<std::string> keys,
                           CancellationToken token) const {
    co_await Send(&session, "PUT", "/v2/storage/delete", ObjectIds(collection, keys, ""), token);
}

// Leaderboards.

Task<> CloudServer::WriteScore(CloudSession session, std::string board, std::int64_t score, ScoreRule rule,
                               CancellationToken token) const {
    // The score travels as a text, since a JSON reader that uses doubles would turn
    // 9007199254740993 into 9007199254740992. The rule is sent as its number, so the values of
    // ScoreRule are part of the protocol.
    const DataValue body =
        Members{{"score", std::to_string(score)}, {"subscore", "0"}, {"operator", static_cast<int>(rule)}};
    co_await Send(&session, "POST", "/v2/leaderboard/" + PercentEncode(board), body, token);
}

Task<CloudScorePage> CloudServer::ListScores(CloudSession session, std::string board, int limit, std::string cursor,
                                             CancellationToken token) const {
    // The Cursor of one page, passed back in here, asks for the next.
    const std::string path = "/v2/leaderboard/" + PercentEncode(board) + PageQuery(limit, cursor);
    co_return CloudAnswers::ToScores(co_await Send(&session, "GET", path, {}, token));
}

Task<CloudScorePage> CloudServer::ListScoresAroundPlayer(CloudSession session, std::string board, int limit,
                                                         CancellationToken token) const {
    const std::string path =
        "/v2/leaderboard/" + PercentEncode(board) + "/owner/" + PercentEncode(session.UserId()) + PageQuery(limit, "");
    co_return CloudAnswers::ToScores(co_await Send(&session, "GET", path, {}, token));
}

}  // namespace engine
