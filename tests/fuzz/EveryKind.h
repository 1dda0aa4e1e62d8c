/*
 * Provides a record with many kinds of members, a good document made from it, and a check that
 * fuzz targets run on documents they have read. The good document is the material that gets
 * edited; ReadAsRecord then tries the result as a record and aborts if writing and reading it back
 * changes anything.
 */
#pragma once

#include "engine/core/Errors.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/data/Types.h"
#include "engine/maths/Quaternion.h"
#include "engine/maths/Vector.h"

#include <cstdlib>

namespace fuzz {

enum class Mood { Happy, Sad };
ENUM_NAMES(Mood, Happy, Sad)

/// A record with a member of every kind that can be stored.
struct EveryKind {
    bool Flag = false;
    std::int32_t Int = 1;
    // Too large for 32 bits, so a detour through a smaller number would show.
    std::int64_t Long = 5'000'000'000;
    float Float = 0.1f;
    double Double = 0.1;
    std::string Text = "ü\n";
    fuzz::Mood Mood = fuzz::Mood::Sad;
    engine::Guid Guid = engine::Guid::Parse("0f8fad5b-d9cb-469f-a165-70867728950e");
    engine::DateTime Date{2024, 2, 29, 8, 5, 1, engine::DateTimeKind::Utc};
    engine::Vector3 Place{1, 2, 3};
    engine::Quaternion Turn;
    std::vector<int> List{1, 2};
    std::array<float, 2> Pair{};
    std::set<std::string> Set{"a", "b"};
    std::map<fuzz::Mood, std::vector<std::string>> Map{{fuzz::Mood::Sad, {"c"}}};
    std::optional<int> Maybe = 3;
    std::shared_ptr<EveryKind> Inner;

    FIELDS(EveryKind, Flag, Int, Long, Float, Double, Text, Mood, Guid, Date, Place, Turn, List, Pair, Set, Map, Maybe,
           Inner)
};
REGISTER_TYPE(EveryKind)

inline engine::DataValue GoodDocument() {
    EveryKind record;
    // One level is filled and its own Inner stays null, so the document has both cases.
    record.Inner = std::make_shared<EveryKind>();
    return engine::WriteRecord(record);
}

/// Whatever a document holds, the record takes it or names the member; what it took is written and read back the same.
inline void ReadAsRecord(const engine::DataValue& document) {
    // A fresh record is used for each way of reading, so the first can't influence the second.
    for (bool isMerged : {false, true}) {
        EveryKind record;
        try {
            isMerged ? engine::MergeRecord(record, document) : engine::LoadRecord(record, document);
        } catch (const engine::FormatError&) {
        }
        // Runs after a refusal too: a record that was only partly filled must also survive being
        // written and read.
        std::string text = engine::WriteJson(engine::WriteRecord(record));
        EveryKind again;
        engine::MergeRecord(again, engine::ReadJson(text));
        // Compares the texts, which needs no equality for the record. The abort is what the fuzzer
        // sees as a crash.
        if (engine::WriteJson(engine::WriteRecord(again)) != text) std::abort();
    }
}

}  // namespace fuzz
