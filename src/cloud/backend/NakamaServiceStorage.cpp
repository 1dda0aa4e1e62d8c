/*
 * Keeps a game save on the server as one header object plus numbered blocks that share its id, and
 * sends leaderboard calls through the same session. An upload writes the blocks first and the
 * header last; a download starts at the header and derives the block keys from its count. Removal
 * and purging list the whole collection and then work from that snapshot.
 */
#include "cloud/backend/NakamaService.h"
#include "cloud/backend/NakamaServiceUtils.h"
#include "engine/text/Text.h"
#include "engine/time/Clock.h"

#include <algorithm>
#include <set>
#include <utility>

namespace cloud {

using engine::CloudObject;
using engine::CloudServer;
using engine::Task;

static constexpr int pageSize = 5;       // small, because a page carries the objects' values
static constexpr int mostBlocks = 4096;  // a header that promises more is damaged

// Storage objects.

Task<std::optional<CloudObject>> NakamaService::GetStorageObjectAsync(Session session, std::string collection,
                                                                      std::string key, Token token) {
    std::vector<CloudObject> objects = co_await GetStorageObjectsAsync(session, collection, {key}, token);
    if (objects.empty()) co_return std::nullopt;
    co_return std::move(objects.front());
}

Task<std::vector<CloudObject>> NakamaService::GetStorageObjectsAsync(Session session, std::string collection,
                                                                     std::vector<std::string> keys, Token token) {
    return SendAsync(&CloudServer::Read, session, token, collection, keys);
}

Task<> NakamaService::SetStorageObjectAsync(Session session, std::string collection, std::string key, std::string value,
                                            Token token) {
    return SendAsync(&CloudServer::Write, session, token, collection, key, std::move(value));
}

Task<> NakamaService::RemoveStorageObjectAsync(Session session, std::string collection, std::string key, Token token) {
    return RemoveStorageObjectsAsync(session, collection, {key}, token);
}

Task<> NakamaService::RemoveStorageObjectsAsync(Session session, std::string collection, std::vector<std::string> keys,
                                                Token token) {
    return SendAsync(&CloudServer::Delete, session, token, collection, keys);
}

// Upload.

Task<std::string> NakamaService::UploadGameSave(std::string json, engine::DataValue metadata, std::string id,
                                                Token token) {
    // An empty save is not uploaded: the result is an empty id, and _lastUploadedId keeps its
    // value.
    if (json.empty()) co_return std::string();
    GameSaveHeader header{.Id = std::move(id), .Metadata = std::move(metadata)};
    const Session session = co_await GetRequiredSession(token);

    // Both upload methods return the number of blocks written; 0 means that the method does not
    // fit and wrote nothing. The blocks go before the header because the header makes a new save
    // visible: an upload that breaks off in between leaves blocks without a header, which
    // RemoveUnusedGameSaveBlocksAsync can collect later.
    header.BlocksCount = co_await TryUploadAsSingleBlock(session, header.Id, json, token);
    if (header.BlocksCount == 0) header.BlocksCount = co_await TryUploadAsMultiBlock(session, header.Id, json, token);
    if (header.BlocksCount == 0) throw engine::NotSupported("There is no method to upload data.");
    co_await SetStorageObjectAsync(session, GameSavesCollection, GameSaveHeader::GetHeaderStorageKey(header.Id),
                                   header.ToJson(), token);

    // The header is written by now, so a failed purge is only logged and the upload still counts.
    // The exception that passes reports the uploaded save itself as incomplete.
    try {
        if (_config.PurgeAfterSave) co_await PurgeAfterUploadAsync(header.Id, token);
    } catch (const StorageObjectConsistencyException&) {
        throw;
    } catch (...) {
        _logger->LogError("Failed to autoremove old saves. Skipped.", std::current_exception());
    }
    // Set after the purge, because PurgeAfterUploadAsync still needs the id of the preceding
    // upload from this field.
    _lastUploadedId = header.Id;
    co_return header.Id;
}

Task<int> NakamaService::TryUploadAsSingleBlock(Session session, std::string id, std::string json, Token token) {
    // The limit counts UTF-16 characters of two bytes: with the default of 204800 bytes, 102400
    // characters fit in one block, and 102401 are left to TryUploadAsMultiBlock.
    if (engine::Length16(json) > _config.BlockSize / 2) co_return 0;
    co_await SetStorageObjectAsync(session, GameSavesCollection, GameSaveBlock::GetBlockStorageKey(id, 0),
                                   std::move(json), token);
    co_return 1;
}

Task<int> NakamaService::TryUploadAsMultiBlock(Session session, std::string id, std::string json, Token token) {
    // The JSON is escaped as one string, loses its outer quotes and is then cut, so the lengths
    // include the escaping. The pieces are views into quoted, which must live until the last write
    // has finished.
    const std::string quoted = engine::Quote(json);
    const std::vector<std::string_view> payloads = GameSaveRawBlock::Split(
        std::string_view(quoted).substr(1, quoted.size() - 2), _config.BlockSize / 2 - GameSaveRawBlock::ExtraLength);
    // Fewer than two pieces are refused because a count of 1 tells DownloadGameSave that the block
    // holds the plain JSON, without the wrapping that GetPayload removes. With more than 4096
    // pieces nothing is written, and UploadGameSave throws.
    if (payloads.size() < 2 || payloads.size() > mostBlocks) co_return 0;
    int index = 0;
    for (const std::string_view payload : payloads)
        co_await SetStorageObjectAsync(session, GameSavesCollection, GameSaveBlock::GetBlockStorageKey(id, index++),
                                       GameSaveRawBlock::ToJson(payload), token);
    co_return index;
}

// Download.

Task<std::string> NakamaService::DownloadGameSave(std::string id, Token token) {
    if (id.empty()) throw engine::ArgumentNull("id");
    const Session session = co_await GetRequiredSession(token);
    const std::string headerKey = GameSaveHeader::GetHeaderStorageKey(id);
    const auto header = co_await GetStorageObjectAsync(session, GameSavesCollection, headerKey, token);
    if (!header) throw StorageObjectNotFoundException(GameSavesCollection, headerKey);
    const int count = GameSaveHeader::Deserialize(*header).BlocksCount;
    // Checked before the keys are built, so a damaged count can't make the loop below ask for a
    // huge number of objects. Both 0 and 4097 are rejected.
    if (count < 1 || count > mostBlocks) throw StorageObjectConsistencyException(id);

    std::vector<std::string> keys;
    for (int index = 0; index < count; ++index) keys.push_back(GameSaveBlock::GetBlockStorageKey(id, index));
    // If blocks are missing, the header is read again. When it is gone too, the caller learns that
    // the save no longer exists; when it is still there, the loop over the keys reports the save
    // as inconsistent.
    const std::vector<CloudObject> blocks = co_await GetStorageObjectsAsync(session, GameSavesCollection, keys, token);
    // Another phone may have replaced the save since its header was read.
    if (blocks.size() < keys.size() && !co_await GetStorageObjectAsync(session, GameSavesCollection, headerKey, token))
        throw StorageObjectNotFoundException(GameSavesCollection, headerKey);

    std::string json;
    for (const std::string& key : keys) {
        // The server returns them in any order.
        const auto block = std::ranges::find(blocks, key, &CloudObject::Key);
        if (block == blocks.end()) throw StorageObjectConsistencyException(id);
        json += count == 1 ? block->Value : GameSaveRawBlock::GetPayload(block->Value);
    }
    co_return json;
}

// Listing.

static void AddObject(GameSaveObjects& objects, const CloudObject& object, ILogger& logger) {
    if (GameSaveBlock::IsBlockStorageKey(object.Key)) return objects.Blocks.push_back(GameSaveBlock::Create(object));
    if (!GameSaveHeader::IsHeaderStorageKey(object.Key))
        return logger.LogDebug("Skipped object with key = '" + object.Key + "'");
    try {
        objects.Headers.push_back(GameSaveHeader::Deserialize(object));
    } catch (const engine::FormatError&) {
        if (const auto key = NakamaServiceUtils::ParseStorageKey(object.Key)) objects.UnreadableIds.insert(key->Id);
        logger.LogError("Failed to deserialize GameSaveHeader (storage object key: '" + object.Key + "'). Skipped.",
                        std::current_exception());
    }
}

Task<GameSaveObjects> NakamaService::ListGameSaveObjectsAsync(Session session, Token token) {
    GameSaveObjects objects;
    // The empty cursor asks for the first page and also marks the end, so 12 objects in full pages
    // of 5 take three requests. A cursor that came back would make the loop endless, so it ends
    // the listing with an error. An object that appears on two pages is added once.
    std::set<std::string> keys, cursors;
    std::string cursor;
    do {
        if (!cursors.insert(cursor).second) throw engine::FormatError("The server's pages of saves repeat.");
        const engine::CloudObjectPage page =
            co_await SendAsync(&CloudServer::List, session, token, GameSavesCollection, pageSize, cursor);
        for (const CloudObject& object : page.Objects)
            if (keys.insert(object.Key).second) AddObject(objects, object, *_logger);
        cursor = page.Cursor;
    } while (!cursor.empty());
    co_return objects;
}

Task<std::vector<GameSaveHeader>> NakamaService::GetGameSaveHeadersAsync(Token token) {
    const Session session = co_await GetRequiredSession(token);
    co_return (co_await ListGameSaveObjectsAsync(session, token)).Headers;
}

Task<GameSavesRegistry> NakamaService::GetGameSavesRegistryAsync(Token token) {
    co_return GameSavesRegistry::CreateFromHeaders(co_await GetGameSaveHeadersAsync(token));
}

// Removal. The server refuses a delete that names a missing key, so the keys come from a listing.

static bool HasHeader(const GameSaveObjects& objects, const std::string& id) {
    // A header that can't be read counts as well. Its save can then still be removed by id, and
    // its blocks are not mistaken for leftovers.
    return objects.UnreadableIds.contains(id) ||
           std::ranges::find(objects.Headers, id, &GameSaveHeader::Id) != objects.Headers.end();
}

Task<> NakamaService::RemoveGameSaveAsync(std::string id, Token token) {
    if (id.empty()) co_return;
    const Session session = co_await GetRequiredSession(token);
    co_await RemoveListedSaveAsync(session, id, co_await ListGameSaveObjectsAsync(session, token), token);
}

Task<> NakamaService::RemoveListedSaveAsync(Session session, std::string id, GameSaveObjects objects, Token token) {
    if (!HasHeader(objects, id)) co_return;
    // The block keys come from the listing and not from the header's BlocksCount. Blocks that are
    // already gone are therefore not named, and a save with an unreadable header can be removed
    // too.
    std::vector<std::string> keys = {GameSaveHeader::GetHeaderStorageKey(id)};
    for (const GameSaveBlock& block : objects.Blocks)
        if (block.Id == id) keys.push_back(block.GetBlockStorageKey());
    co_await RemoveStorageObjectsAsync(session, GameSavesCollection, std::move(keys), token);
}

Task<> NakamaService::RemoveUnusedGameSaveBlocksAsync(Session session, GameSaveObjects objects, engine::DateTime now,
                                                      Token token) {
    // Younger blocks may belong to an upload that has yet to write its header.
    const engine::DateTime threshold = now - engine::TimeSpan::FromMinutes(1);
    // With now at 12:05:00, a block without a header goes if it was created at 12:04:00 and stays
    // if it was created at 12:04:01.
    std::vector<std::string> keys;
    for (const GameSaveBlock& block : objects.Blocks)
        if (block.CreateTime <= threshold && !HasHeader(objects, block.Id)) keys.push_back(block.GetBlockStorageKey());
    if (!keys.empty()) co_await RemoveStorageObjectsAsync(session, GameSavesCollection, std::move(keys), token);
}

Task<> NakamaService::PurgeGameSavesAsync(PurgeSelector selector, Token token) {
    const Session session = co_await GetRequiredSession(token);
    const GameSaveObjects objects = co_await ListGameSaveObjectsAsync(session, token);
    if (!selector) selector = _config.GameSavesPurgeSelector;
    for (const std::string& id : selector(GameSavesRegistry::CreateFromHeaders(objects.Headers)))
        co_await RemoveListedSaveAsync(session, id, objects, token);
    // The listing still holds the headers of the saves removed above, so HasHeader keeps their
    // blocks out of this delete, which would otherwise name missing keys.
    co_await RemoveUnusedGameSaveBlocksAsync(session, objects, engine::Clock::UtcNow(), token);
}

/// Creation times are whole seconds, so saves can tie. The upload wins a tie, but removes only saves that are known to
/// be older: two phones that upload in the same second would otherwise delete each other's save.
static std::vector<std::string> SelectOlderSaves(const PurgeSelector& selector, GameSavesRegistry registry,
                                                 const GameSaveHeader& upload, const std::string& previousId) {
    // Sorts the oldest first. False orders before true, so among saves of the same second the
    // upload comes last, as the newest; the stable sort leaves the others in their order.
    std::ranges::stable_sort(registry, {}, [&](const GameSavesRegistryItem& save) {
        return std::pair(save.CreateTime, save.Id == upload.Id);
    });
    std::vector<std::string> ids = selector(registry);
    // Keeps only saves strictly older than the upload, except that this device's preceding upload
    // may also go on a tie, as it is not another phone's. If the upload is from second 20 and the
    // selector names A from 19, B from 20 and the preceding upload P from 20, then A and P go and
    // B stays.
    std::erase_if(ids, [&](const std::string& id) {
        const auto save = std::ranges::find(registry, id, &GameSavesRegistryItem::Id);
        return id != previousId && (save == registry.end() || save->CreateTime >= upload.CreateTime);
    });
    return ids;
}

Task<> NakamaService::PurgeAfterUploadAsync(std::string uploadedId, Token token) {
    const Session session = co_await GetRequiredSession(token);
    const GameSaveObjects objects = co_await ListGameSaveObjectsAsync(session, token);
    const auto upload = std::ranges::find(objects.Headers, uploadedId, &GameSaveHeader::Id);
    // Without the upload's header there is no creation time to compare the other saves with, so
    // nothing is purged.
    if (upload == objects.Headers.end()) co_return;

    // Another phone's purge takes the blocks of an upload that has stalled for a minute.
    if (std::ranges::count(objects.Blocks, uploadedId, &GameSaveBlock::Id) < upload->BlocksCount) {
        // A failure to remove the save is only logged, so that the caller still gets the exception
        // below, which says that the upload is incomplete.
        try {
            co_await RemoveListedSaveAsync(session, uploadedId, objects, token);
        } catch (...) {
            _logger->LogError("Failed to remove an incomplete save.", std::current_exception());
        }
        throw StorageObjectConsistencyException(uploadedId);
    }
    const std::vector<std::string> ids =
        SelectOlderSaves(_config.GameSavesPurgeSelector, GameSavesRegistry::CreateFromHeaders(objects.Headers), *upload,
                         _lastUploadedId);
    for (const std::string& id : ids) co_await RemoveListedSaveAsync(session, id, objects, token);
    // By the server's clock: a device whose clock is ahead would take the blocks of another phone's running upload.
    co_await RemoveUnusedGameSaveBlocksAsync(session, objects, upload->CreateTime, token);
}

// Leaderboards.

Task<> NakamaService::WriteLeaderboardRecordAsync(std::string leaderboardId, std::int64_t score, engine::ScoreRule rule,
                                                  Token token) {
    const Session session = co_await GetRequiredSession(token);
    co_await SendAsync(&CloudServer::WriteScore, session, token, leaderboardId, score, rule);
}

Task<engine::CloudScorePage> NakamaService::ListLeaderboardRecordsAsync(std::string leaderboardId, int limit,
                                                                        std::string cursor, Token token) {
    // One call fetches one page; the caller passes the cursor on, as no loop follows the pages
    // here.
    const Session session = co_await GetRequiredSession(token);
    co_return co_await SendAsync(&CloudServer::ListScores, session, token, leaderboardId, limit, cursor);
}

Task<engine::CloudScorePage> NakamaService::ListLeaderboardRecordsAroundOwnerAsync(std::string leaderboardId, int limit,
                                                                                   Token token) {
    const Session session = co_await GetRequiredSession(token);
    co_return co_await SendAsync(&CloudServer::ListScoresAroundPlayer, session, token, leaderboardId, limit);
}

}  // namespace cloud
