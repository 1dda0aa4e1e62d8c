/*
 * Converts game saves to and from the objects kept in cloud storage. A save has a header, which
 * holds its id, block count and metadata, and numbered blocks whose keys are built from the same
 * id. The text of a save is cut, already escaped, into payloads that each fit one JSON string.
 * Reading a payload back undoes the escapes.
 */
#include "cloud/backend/GameSaveObjects.h"

#include "cloud/backend/NakamaServiceUtils.h"
#include "engine/core/Errors.h"
#include "engine/core/Guid.h"
#include "engine/data/Json.h"
#include "engine/text/Text.h"

#include <algorithm>

namespace cloud {

using engine::DataValue;
using NakamaServiceUtils::ParseStorageKey;

// Returns a copy of the member. A missing member and one of another type both throw, so broken
// data never turns into default values.
template <class T>
static T Required(const DataValue& object, const std::string& name) {
    const DataValue* member = object.Find(name);
    if (!member || !member->Is<T>()) throw engine::FormatError("The member '" + name + "' is missing or broken.");
    return *member->As<T>();
}

// Header.

std::string GameSaveHeader::GenerateId() { return engine::Guid::New().ToString(); }

bool GameSaveHeader::IsHeaderStorageKey(const std::string& key) {
    const auto parsed = ParseStorageKey(key);
    return parsed && parsed->Name == "header";
}

GameSaveHeader GameSaveHeader::Deserialize(const engine::CloudObject& object) {
    DataValue value = engine::ReadJson(object.Value, object.Key);
    GameSaveHeader header{.Id = Required<std::string>(value, "Id"),
                          .BlocksCount = Required<std::int32_t>(value, "BlocksCount"),
                          .Metadata = value["Metadata"],
                          .CreateTime = object.CreateTime};
    // The id inside the value must lead back to the key it was read from, or the header's blocks
    // would be looked up under another save.
    if (GetHeaderStorageKey(header.Id) != object.Key) throw engine::FormatError("The header names another save.");
    return header;
}

// The creation time isn't written; Deserialize takes it from the stored object.
std::string GameSaveHeader::ToJson() const {
    return engine::WriteJson(DataValue::Object{{"Id", Id}, {"BlocksCount", BlocksCount}, {"Metadata", Metadata}});
}

// Block.

std::string GameSaveBlock::GetBlockStorageKey(const std::string& id, int index) {
    // Save "abc" has its third block under "abc-block-2", as the index counts from 0.
    return id + "-block-" + std::to_string(index);
}

bool GameSaveBlock::IsBlockStorageKey(const std::string& key) {
    const auto parsed = ParseStorageKey(key);
    // "-block-01" would be deleted as "-block-1", and a missing key refuses the whole delete.
    return parsed && parsed->Index >= 0 && key == GetBlockStorageKey(parsed->Id, parsed->Index);
}

// Id and index come from the key alone; the block's value isn't read.
GameSaveBlock GameSaveBlock::Create(const engine::CloudObject& object) {
    const auto key = ParseStorageKey(object.Key);
    if (!key) throw engine::FormatError("'" + object.Key + "' is not the key of a block.");
    return {key->Id, key->Index, object.CreateTime};
}

// Chunk.

/// Takes one character or escape sequence off the text, and returns its length in UTF-16 units.
static int TakeUnsplittable(std::string_view& text) {
    // Characters above 0xFFFF take a surrogate pair in UTF-16, so they count as 2.
    if (text.front() != '\\') return engine::TakeCharacter(text) > 0xFFFF ? 2 : 1;
    const std::size_t length = std::min<std::size_t>(text.starts_with("\\u") ? 6 : 2, text.size());
    text.remove_prefix(length);
    return static_cast<int>(length);
}

// Cuts the text into views of at most `length` UTF-16 units, never inside a character or an
// escape. With length 3, ab\ncd becomes ab, \nc and d. The views point into the given text, which
// must outlive them; empty text gives no payloads.
std::vector<std::string_view> GameSaveRawBlock::Split(std::string_view escaped, int length) {
    std::vector<std::string_view> payloads;
    while (!escaped.empty()) {
        std::string_view rest = escaped, window;
        for (int units = 0; !rest.empty() && (units += TakeUnsplittable(rest)) <= length;)
            window = escaped.substr(0, escaped.size() - rest.size());
        // Not even the first character or escape fits, such as \n with length 1. Going on would
        // loop forever.
        if (window.empty()) throw engine::OutOfRange("length");
        // Backslashes at the end move to the next payload: a\\b with length 3 gives a and \\b. A
        // window of nothing but backslashes stays whole, so each round takes something off the
        // text.
        if (const std::size_t last = window.find_last_not_of('\\'); last != std::string_view::npos)
            window = window.substr(0, last + 1);
        payloads.push_back(window);
        escaped.remove_prefix(window.size());
    }
    return payloads;
}

// The payload is already escaped and goes in unchanged; escaping it again would double its
// backslashes.
std::string GameSaveRawBlock::ToJson(std::string_view payload) { return R"({"raw": ")" + std::string(payload) + "\"}"; }

// Returns the text with its escapes resolved, not the escaped form that Split produced.
std::string GameSaveRawBlock::GetPayload(const std::string& value) {
    return Required<std::string>(engine::ReadJson(value), "raw");
}

}  // namespace cloud
