/*
 * Pins down the text form of Guid: five groups of hex digits joined by hyphens, read in either
 * case and printed in lower case.
 */
#include "engine/core/Errors.h"
#include "engine/core/Guid.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Guid, PrintsInLowerCaseWhatItReads) {
    Guid guid = Guid::Parse("0F8FAD5B-d9cb-469f-A165-70867728950e");
    EXPECT_EQ(guid.ToString(), "0f8fad5b-d9cb-469f-a165-70867728950e");
    EXPECT_EQ(Guid::Parse(guid.ToString()), guid);
}

TEST(Guid, RefusesEverythingElse) {
    for (const char* text : {"", "0f8fad5bd9cb469fa16570867728950e", "{0f8fad5b-d9cb-469f-a165-70867728950}",
                             "0f8fad5b-d9cb-469f-a165-70867728950g", "0f8fad5b-d9cb-469f-a165-70867728950e0",
                             "0f8fad5b0d9cb0469f0a165070867728950e"})
        EXPECT_THROW(Guid::Parse(text), FormatError) << text;
}

TEST(Guid, NewOnesDifferAndAreMarkedRandom) {
    Guid a = Guid::New(), b = Guid::New();
    EXPECT_NE(a, b);
    // Index 14 follows 8 + 1 + 4 + 1 characters and so begins the third group, where a random GUID
    // carries its version, 4.
    EXPECT_EQ(a.ToString()[14], '4');
}

}  // namespace
}  // namespace engine
