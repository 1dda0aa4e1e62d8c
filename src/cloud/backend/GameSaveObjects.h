#pragma once

#include "engine/data/DataValue.h"
#include "engine/services/cloud/CloudServer.h"
#include "engine/time/DateTime.h"

#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace cloud {

/// The storage object "<id>-header". It is written after the save's blocks, so a save with a header is complete.
struct GameSaveHeader {
    std::string Id;
    int BlocksCount = 0;
    engine::DataValue Metadata;
    engine::DateTime CreateTime;  ///< the server's, in UTC; not part of the value

    static std::string GenerateId();
    static std::string GetHeaderStorageKey(const std::string& id) { return id + "-header"; }
    static bool IsHeaderStorageKey(const std::string& key);
    /// Throws FormatError.
    static GameSaveHeader Deserialize(const engine::CloudObject& object);
    std::string ToJson() const;
};

/// The storage object "<id>-block-<index>": the whole save, or one chunk of it.
struct GameSaveBlock {
    std::string Id;
    int Index = 0;
    engine::DateTime CreateTime;  ///< the server's, in UTC

    static std::string GetBlockStorageKey(const std::string& id, int index);
    std::string GetBlockStorageKey() const { return GetBlockStorageKey(Id, Index); }
    static bool IsBlockStorageKey(const std::string& key);
    /// The object must have a block key.
    static GameSaveBlock Create(const engine::CloudObject& object);
};

/// A chunk is a piece of the save's text, escaped as a JSON string and stored as {"raw": "..."}.
namespace GameSaveRawBlock {

constexpr int ExtraLength = 11;  ///< characters around the payload

/// Cuts an escaped text into payloads of at most `length` UTF-16 units, which must be 6 or more. No cut splits a
/// character or an escape sequence, and a payload ends on a backslash only when it holds nothing else.
std::vector<std::string_view> Split(std::string_view escaped, int length);
std::string ToJson(std::string_view payload);
/// The piece of the save's text, unescaped. Throws FormatError.
std::string GetPayload(const std::string& value);

}  // namespace GameSaveRawBlock

/// Everything in a player's collection of saves.
struct GameSaveObjects {
    std::vector<GameSaveHeader> Headers;
    std::vector<GameSaveBlock> Blocks;
    std::set<std::string> UnreadableIds;  ///< saves whose header exists but can't be read
};

}  // namespace cloud
