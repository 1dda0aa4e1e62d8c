/*
 * Looks up people by type and by group in a library built from a small content folder written by
 * the test. The files must exist and the content path must point to them before the program
 * starts. The cache is then built, and lookups are checked for a hit, for several candidates and
 * for none.
 */
#include "meta/city/characters/CharactersLibrary.h"

#include "engine/data/Files.h"
#include "support/ProgramTest.h"

namespace city {
namespace {

using testing::Contains;
using testing::HasSubstr;

class CharactersLibraryTest : public ProgramTest {};

TEST_F(CharactersLibraryTest, FindsPeopleByTypeAndGroup) {
    content = folder + "/content";
    // Each text continues the JSON value of the type and adds the groups after it. Both people
    // have the same type, but only Ann is in the group of women.
    for (const auto& [name, person] : {std::pair{"Ann", R"("Woman", "_customerGroups": ["Any", "Woman"])"},
                                       {"Eve", R"("Woman", "_customerGroups": ["Any"])"}})
        engine::Files::WriteText(
            content + "/templates/" + name + ".json",
            R"({ "SkinnedCustomerController": { "_customerType": )" + std::string(person) + " } }");
    engine::Files::WriteText(content + "/settings/CharactersLibrary.json",
                             R"({ "_skinnedCustomers": [null, "Ann", "Eve"] })");
    Start();
    CharactersLibrary& library = CharactersLibrary::Instance();
    // Built twice, as a second build over a filled cache must give the same answers. The empty
    // entry in the list is reported and passed over.
    for (int start = 0; start < 2; ++start) library.BuildRuntimeCache();
    EXPECT_THAT(logged, Contains(HasSubstr("CharactersLibrary has null references.")));
    EXPECT_EQ(library.GetSkinnedCustomer(CustomerType::Woman)->Name(), "Ann") << "the first one counts";
    EXPECT_EQ(library.GetSkinnedCustomer(CustomerGroup::Woman)->Name(), "Ann");
    // Nobody of that type or group exists, so both lookups give null and not some other person.
    EXPECT_FALSE(library.GetSkinnedCustomer(CustomerType::Man) || library.GetSkinnedCustomer(CustomerGroup::Man));
}

}  // namespace
}  // namespace city
