/*
 * Checks how records with declared fields travel between objects and documents. WriteRecord turns
 * a Save into a DataValue, which the JSON functions make into text or bytes; LoadRecord and
 * MergeRecord apply such a value to an existing Save. Save mixes many kinds of members, and its
 * FieldRules set the exceptions. The tests compare whole texts, since names and order of the
 * fields belong to the format, and then look at single members.
 */
#include "engine/data/Records.h"

#include "engine/core/Errors.h"
#include "engine/data/Json.h"
#include "engine/data/Types.h"
#include "engine/maths/Curve.h"
#include "engine/maths/Vector.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

// Cat's number, 5, differs from its position in the list, 2, so a mix-up of the two would show: it
// is stored as 5.
enum class Gift { Plate, Lamp, Cat = 5 };
ENUM_NAMES(Gift, Plate, Lamp, Cat)

struct Reward {
    // A value record is replaced whole: members that the document leaves out fall back to their
    // defaults instead of keeping their old values. Its keys also change form, so Gems is stored
    // as "_gems".
    static constexpr bool IsValueRecord = true;
    int Gems = 0;
    int Stars = 0;
    SETTINGS(Reward, Gems, Stars)
};

// An ordinary record keeps the members that a document doesn't mention, in contrast to Reward.
struct Home {
    std::string Id = "new";
    Gift Best = Gift::Lamp;
    std::vector<int> Rooms;
    FIELDS(Home, Id, Best, Rooms)
};

struct Named {
    virtual ~Named() = default;
    // It is in no FIELDS list, so writing and reading pass it by and it stays 7.
    int NotStored = 7;
};
struct FrameworkSave {
    virtual ~FrameworkSave() = default;
    bool MuteMusic = false;
    FIELDS(FrameworkSave, MuteMusic)
};

/// The base with stored members is not the first one.
struct Save : Named, FrameworkSave {
    // Named takes the start of the object, so the FrameworkSave part lies at an offset. Access to
    // MuteMusic has to count that in, or it would hit the wrong memory.
    std::int64_t Time = 0;
    float Volume = 0.1f;
    double Exact = 0;
    std::string Name = "nobody";
    Reward Bonus{1, 2};
    Home First;
    std::shared_ptr<Home> Second;
    std::optional<bool> IsRepaired;
    std::vector<Home> Homes;
    std::set<Gift> Gifts;
    // The entry present from the start shows whether a read adds to the map or replaces it.
    std::map<std::string, int> Stars{{"kept", 1}};
    std::map<Gift, Reward> Rewards;
    std::array<int, 2> Grid{8, 9};
    Guid Item;
    DateTime Date;
    Vector3 Place{1, 2, 3};
    std::string _links;
    std::shared_ptr<Home> Filled = std::make_shared<Home>();
    bool IsDevelopmentBuild = false;
    // Counts the calls of AfterRead; it is not a stored field itself.
    int Loads = 0;

    int StarsCount() const { return static_cast<int>(Stars.size()); }
    void AfterRead() { ++Loads; }

    static void FieldRules(FieldTable& fields);
    FIELDS(Save, Time, Volume, Exact, Name, Bonus, First, Second, IsRepaired, Homes, Gifts, Stars, Rewards, Grid, Item,
           Date, Place, _links, Filled, IsDevelopmentBuild)
};
void Save::FieldRules(FieldTable& fields) {
    // An empty optional leaves no key at all, which is why IsRepaired is missing from the expected
    // text further down.
    fields["IsRepaired"].OmitWhenNone();
    // It is written as "links", and documents that still use "_urls" can be read too.
    fields["_links"].Named("links").Former("_urls");
    // A null in the document leaves the existing record in place, so code may count on the pointer
    // after a load.
    fields["Filled"].FillOnly();
    // WriteRecord leaves this field out here, and LoadRecord ignores a value given for it.
    fields["IsDevelopmentBuild"].AssetOnly();
    // The count is written like a field but comes from the method, so a stored value is ignored on
    // reading.
    fields.AddComputed<&Save::StarsCount>("StarsCount");
}
REGISTER_TYPE(Save)

std::string Load(Save& save, std::string_view json) {
    try {
        LoadRecord(save, ReadJson(json), "save.json");
        return "";
    } catch (const FormatError& error) {
        return error.Message();
    }
}

TEST(Records, AreWrittenInDeclaredOrderAndReadBackEqual) {
    Save save;
    save.MuteMusic = true;
    save.Time = 5'000'000'000;
    save.Second = std::make_shared<Home>();
    save.Homes.resize(1);
    // The set sorts by number, so the gifts are written as [0,5] whatever order they were given
    // in.
    save.Gifts = {Gift::Cat, Gift::Plate};
    save.Rewards[Gift::Cat].Gems = 3;
    save.Item = Guid::Parse("0f8fad5b-d9cb-469f-a165-70867728950e");
    save.Date = DateTime(2024, 2, 29, 8, 5, 0, DateTimeKind::Utc);
    std::string text = WriteJson(WriteRecord(save));
    EXPECT_EQ(
        text,
        R"({"MuteMusic":true,"Time":5000000000,"Volume":0.1,"Exact":0,"Name":"nobody","Bonus":{"_gems":1,"_stars":2},)"
        R"("First":{"Id":"new","Best":1,"Rooms":[]},"Second":{"Id":"new","Best":1,"Rooms":[]},)"
        R"("Homes":[{"Id":"new","Best":1,"Rooms":[]}],"Gifts":[0,5],"Stars":{"kept":1},)"
        R"("Rewards":{"5":{"_gems":3,"_stars":0}},"Grid":[8,9],"Item":"0f8fad5b-d9cb-469f-a165-70867728950e",)"
        R"("Date":"2024-02-29T08:05:00Z","Place":{"x":1,"y":2,"z":3},"links":"",)"
        R"("Filled":{"Id":"new","Best":1,"Rooms":[]},"StarsCount":1})");

    // The same record comes back once from text and once from bytes, and either must give the same
    // text again. Loads is 1 because AfterRead runs once for the whole record.
    for (const DataValue& stored : {ReadJson(text), ReadBinaryJson(WriteBinaryJson(WriteRecord(save)))}) {
        Save again;
        LoadRecord(again, stored);
        EXPECT_EQ(WriteJson(WriteRecord(again)), text);
        EXPECT_EQ(again.NotStored, 7);
        EXPECT_EQ(again.Loads, 1);
    }
}

TEST(Records, LoadingFillsAndMergingReplaces) {
    constexpr std::string_view json = R"({"Homes": [{"Id": "c"}], "Stars": {"a": 2}, "Gifts": ["lamp"], "Grid": [1],
        "Bonus": {"_stars": 5}, "First": {"Rooms": [4]}, "Second": {"Best": "Cat"}, "Filled": null, "Name": null})";
    // Each call builds a new Save with a Second of its own, so loading into one can't change the
    // other.
    auto live = [] {
        Save save;
        save.Homes.resize(2);
        save.Gifts = {Gift::Cat};
        save.First.Rooms = {1, 2};
        save.Second = std::make_shared<Home>();
        save.Second->Id = "live";
        return save;
    };
    Save loaded = live(), merged = live();
    std::shared_ptr<Home> held = merged.Second;
    LoadRecord(loaded, ReadJson(json));
    MergeRecord(merged, ReadJson(json));

    // Loading adds to what is there, so two homes and one from the document make three. Merging
    // makes the list equal to the document's, which leaves one.
    EXPECT_EQ(loaded.Homes.size(), 3u);
    EXPECT_EQ(merged.Homes.size(), 1u);
    EXPECT_EQ(loaded.Stars, (std::map<std::string, int>{{"a", 2}, {"kept", 1}}));
    EXPECT_EQ(merged.Stars, (std::map<std::string, int>{{"a", 2}}));
    EXPECT_EQ(loaded.Gifts, (std::set{Gift::Lamp, Gift::Cat}));
    EXPECT_EQ(merged.Gifts, (std::set{Gift::Lamp}));
    EXPECT_EQ(loaded.First.Rooms, (std::vector{1, 2, 4}));
    EXPECT_EQ(merged.First.Rooms, (std::vector{4}));
    for (const Save& save : {loaded, merged}) {
        // An array of fixed size is overwritten in both cases: [1] sets the first item, and the
        // second falls to 0 instead of keeping 9.
        EXPECT_EQ(save.Grid, (std::array{1, 0}));
        EXPECT_EQ(save.Bonus.Gems, 0) << "a value record comes whole";
        EXPECT_EQ(save.Bonus.Stars, 5);
        EXPECT_EQ(save.First.Id, "new");
        EXPECT_EQ(save.Second->Id, "live");
        EXPECT_EQ(save.Second->Best, Gift::Cat);
        EXPECT_TRUE(save.Filled);
        EXPECT_EQ(save.Name, "");
    }
    EXPECT_EQ(held, merged.Second) << "running objects keep the record that is merged into";
}

TEST(Records, ACopyHasRecordsOfItsOwn) {
    Save save, copy;
    save.Second = std::make_shared<Home>();
    save.IsRepaired = true;
    save.Homes.resize(2);
    save.Gifts = {Gift::Cat};
    save.Rewards[Gift::Cat].Gems = 3;
    // The copy starts with more homes than the source, so equal texts below prove that copying
    // replaces the list and doesn't add to it.
    copy.Homes.resize(5);
    ValueTypeOf<Save>().Copy(&copy, &save, CopyMap());
    EXPECT_EQ(WriteJson(WriteRecord(copy)), WriteJson(WriteRecord(save)));
    EXPECT_NE(copy.Second, save.Second);
}

TEST(Records, TakeWhatOldAndRemoteDocumentsHold) {
    Save save;
    // Reading is lenient where the meaning is clear: " +12 " gives 12, "VOLUME" finds Volume, the
    // number 7 becomes a text, 1 counts as true and 1.0 as a whole number. Unknown keys are
    // skipped.
    EXPECT_EQ(Load(save, R"({"time": " +12 ", "VOLUME": "0.5", "Exact": 3, "_urls": "old", "Name": 7, "MuteMusic": 1,
                             "StarsCount": 99, "IsDevelopmentBuild": true, "Unknown": {"a": [1]}, "Second": null,
                             "Rewards": {"Cat": {"_gems": 1.0}, "1": {}}, "Date": "2024-02-29T08:05:00.25Z"})"),
              "");
    EXPECT_EQ(save.Time, 12);
    EXPECT_EQ(save.Volume, 0.5f);
    EXPECT_EQ(save.Exact, 3.0);
    EXPECT_EQ(save._links, "old");
    EXPECT_EQ(save.Name, "7");
    EXPECT_TRUE(save.MuteMusic);
    EXPECT_FALSE(save.IsDevelopmentBuild);
    // Enumeration keys may be names or numbers: "Cat" gives one entry and "1", which is Lamp, the
    // other.
    EXPECT_EQ(save.Rewards.size(), 2u);
    EXPECT_EQ(save.Rewards[Gift::Cat].Gems, 1);
    EXPECT_EQ(save.Date.Millisecond(), 250);
}

TEST(Records, AFaultNamesFileAndMemberAndKeepsWhatCameBefore) {
    // Paths join member names and map keys with dots and put list positions, counted from 0, in
    // brackets. Among the numbers, 3000000000 is too large for 32 bits and 9223372036854775808 is
    // one above the largest signed 64-bit value.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {R"({"Name": "a", "Homes": [{}, {"Rooms": [1, "x"]}]})",
         "save.json, Homes[1].Rooms[1]: expected a whole number, found a text \"x\""},
        {R"({"Name": "a", "Rewards": {"Cat": {"_gems": 3000000000}}})",
         "save.json, Rewards.Cat._gems: expected a whole number from -2147483648 to 2147483647, "
         "found a number \"3000000000\""},
        {R"({"Name": "a", "Time": 1.5})", "save.json, Time: expected a whole number, found a number \"1.5\""},
        {R"({"Name": "a", "Time": 9223372036854775808})",
         "save.json, Time: expected a whole number, found a number \"9223372036854775808\""},
        {R"({"Name": "a", "Volume": 1e300})",
         "save.json, Volume: expected a number of 32 bits, found a number \"1e+300\""},
        {R"({"Name": "a", "Bonus": null})", "save.json, Bonus: expected an object, found nothing"},
        {R"({"Name": "a", "MuteMusic": null})", "save.json, MuteMusic: expected true or false, found nothing"},
        {R"({"Name": "a", "Gifts": ["Dog"]})",
         "save.json, Gifts[0]: expected a member of the enumeration, found a text \"Dog\""},
        {R"({"Name": "a", "First": [1]})", "save.json, First: expected an object, found a list"},
        {R"({"Name": "a", "Homes": {}})", "save.json, Homes: expected a list, found an object"},
        {R"({"Name": "a", "Grid": [1, 2, 3]})", "save.json, Grid[2]: there are more items than the array has room for"},
        {R"({"Name": "a", "Item": "1234"})", "save.json, Item: expected an identifier, found a text \"1234\""},
    };
    for (const auto& [json, message] : cases) {
        Save save;
        EXPECT_EQ(Load(save, json), message);
        // Name is declared after Time and Volume yet is kept when those fail, so members have to
        // be read in the document's order.
        EXPECT_EQ(save.Name, "a");
    }
    Save save;
    // Empty text reads as null and not as an empty object, hence "found nothing".
    EXPECT_EQ(Load(save, ""), "save.json: expected an object, found nothing");
}

}  // namespace
}  // namespace engine
