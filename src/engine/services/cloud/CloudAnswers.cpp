/*
 * Turns the server's status and body into the engine's cloud types and checks their shape on the
 * way. Open comes first: it throws for a status outside 200 to 299 and otherwise yields a JSON
 * object, which the other functions take apart. They rely on Member, which accepts a member that
 * is left out but not one of the wrong type.
 */
#include "engine/services/cloud/CloudAnswers.h"

#include "engine/data/Json.h"
#include "engine/services/Web.h"
#include "engine/text/Text.h"

#include <algorithm>
#include <limits>

namespace engine {

namespace {

[[noreturn]] void Unreadable() { throw WebError("The cloud server's answer can't be read."); }

/// A member of that type, or its empty value when it is left out.
template <class T>
const T& Member(const DataValue& object, std::string_view name) {
    // Static, because the caller gets a reference to it.
    static const T leftOut;
    // Open has checked only the outermost value; nested ones and list elements are checked here.
    if (!object.Is<DataValue::Object>()) Unreadable();
    const DataValue* member = object.Find(name);
    if (!member || member->IsNull()) return leftOut;
    if (!member->Is<T>()) Unreadable();
    return *member->As<T>();
}

const std::string& RequiredText(const DataValue& object, std::string_view name) {
    const auto& text = Member<std::string>(object, name);
    // Left out and empty look the same here, and both are refused.
    if (text.empty()) Unreadable();
    return text;
}

std::int64_t Number(const DataValue& object, std::string_view name) {
    const auto& text = Member<std::string>(object, name);
    // Left out means 0. A number that isn't written as a text is already refused by Member.
    const auto number = text.empty() ? 0 : ParseInt64(text);
    if (!number) Unreadable();
    return *number;
}

/// The server's own message isn't passed on: it may quote the request.
[[noreturn]] void Fail(int status, std::string_view body) {
    // The phrase counts under any status: with a 500 it still gives TooLarge instead of a
    // WebError.
    if (status == CloudRefusal::TooLarge || body.find("request body too large") != std::string_view::npos)
        throw CloudRefusal(CloudRefusal::TooLarge, "The request is larger than the cloud server allows.");
    if (status < 400 || status >= 500)
        throw WebError("The cloud server failed with status " + std::to_string(status) + ".");
    throw CloudRefusal(status, "The cloud server refused the request with status " + std::to_string(status) + ".");
}

}  // namespace

DataValue CloudAnswers::Open(int status, std::string_view body) {
    if (status < 200 || status >= 300) Fail(status, body);
    DataValue answer;
    try {
        answer = ReadJson(body);
    } catch (const FormatError&) {
        // The parser's message might quote a token.
    }
    // If the parser threw, nothing was assigned, and the default value fails this check as well.
    if (!answer.Is<DataValue::Object>()) Unreadable();
    return answer;
}

CloudSession CloudAnswers::ToSession(const DataValue& answer) {
    try {
        return CloudSession::FromTokens(RequiredText(answer, "token"), Member<std::string>(answer, "refresh_token"));
    } catch (const FormatError&) {
        // Tokens that can't be read thus end in the same WebError as a missing one.
        Unreadable();
    }
}

CloudAccount CloudAnswers::ToAccount(const DataValue& answer) {
    const DataValue* user = answer.Find("user");
    if (!user) Unreadable();
    return {RequiredText(*user, "id"), Member<std::string>(*user, "username"),
            Member<std::string>(answer, "custom_id")};
}

void CloudAnswers::CheckWritten(const DataValue& answer) {
    // An answer of {} throws too, since a list that is left out counts as empty.
    if (Member<DataValue::Array>(answer, "acks").empty()) Unreadable();
}

CloudObjectPage CloudAnswers::ToObjects(const DataValue& answer) {
    // An empty collection is answered with {}; any other object without the list is some other answer.
    if (answer.Count() > 0 && !answer.Find("objects") && !answer.Find("cursor")) Unreadable();
    CloudObjectPage page{.Cursor = Member<std::string>(answer, "cursor")};
    for (const DataValue& object : Member<DataValue::Array>(answer, "objects")) {
        DateTime created;
        if (!DateTime::TryParse(RequiredText(object, "create_time"), created)) Unreadable();
        page.Objects.push_back({RequiredText(object, "key"), RequiredText(object, "value"), created.ToUtc()});
    }
    return page;
}

CloudScorePage CloudAnswers::ToScores(const DataValue& answer) {
    CloudScorePage page{.Cursor = Member<std::string>(answer, "next_cursor")};
    // A rank is limited before the cast, which could otherwise change its value: 5000000000
    // becomes 2147483647, and a negative one 0.
    for (const DataValue& record : Member<DataValue::Array>(answer, "records"))
        page.Scores.push_back(
            {RequiredText(record, "owner_id"), Member<std::string>(record, "username"), Number(record, "score"),
             static_cast<int>(std::clamp<std::int64_t>(Number(record, "rank"), 0, std::numeric_limits<int>::max()))});
    return page;
}

}  // namespace engine
