/*
 * Drives one character through its animation states and checks when callbacks fire, when they are
 * dropped, and which parts an outfit shows. Most of the tests work on a fresh clone of the
 * library's player and advance the engine in steps of a hundredth of a second. The last one covers
 * the library's fallback for an unknown customer id.
 */
#include "meta/city/characters/CustomerController.h"

#include "meta/city/characters/CharactersLibrary.h"
#include "support/Described.h"
#include "support/ProgramTest.h"

namespace city {
namespace {

using State = CustomerController::State;

class CustomerControllerTest : public ProgramTest {
protected:
    static void Wait(float seconds) { engine::Engine::Steps(static_cast<int>(seconds * 100), 0.01f); }

    // Cloned for each test, so no state or pending callback carries over from one to the next.
    CustomerController& person = engine::Clone(CharactersLibrary::Instance().Player());
    int calls = 0;
    const std::function<void()> count = [this] { ++calls; };
};

TEST_F(CustomerControllerTest, AOneShotCallsBackWhenTheFadeToTheNextClipIsDue) {
    // With -1 the moment follows from the clip itself: its length less the transition time. The
    // two waits stop 0.05 s before that moment and 0.05 s after it.
    const float length = person.ModelAnimations().Hugging()->Length();
    person.SetState(State::Hugging, -1, count);
    Wait(length - CustomerController::TransitionTime - 0.05f);
    EXPECT_EQ(calls, 0);
    Wait(0.1f);
    EXPECT_EQ(calls, 1);
    person.SetState(State::Hugging, -1, count);
    EXPECT_EQ(calls, 2) << "already in that state: at once";
    EXPECT_THAT(logged, testing::IsEmpty());
}

TEST_F(CustomerControllerTest, APendingCallbackIsDropped) {
    const std::function<void()> interruptions[] = {
        [&] { person.Walk(); }, [&] { person.RunCustomHomeAnimation(Home_CustomAnimations::Dance_1); },
        [&] {
            person.Owner().SetActive(false);
            person.Owner().SetActive(true);
        }};
    // The callback would be due after 1 s. Each interruption comes at 0.5 s and the check at 1.5
    // s, so a callback that was merely left pending would have fired by then.
    for (const auto& interrupt : interruptions) {
        person.SetState(State::Order, 1, count);
        Wait(0.5f);
        interrupt();
        Wait(1);
        EXPECT_EQ(calls, 0);
    }
    // Holds after the last interruption, which switches the character off and on: it comes back
    // idle and doesn't resume the order.
    EXPECT_EQ(person.ActiveState(), State::Idle);
}

TEST_F(CustomerControllerTest, AnOutfitShowsOnlyItsParts) {
    // Two entries name the same outfit, and the first one decides. The coat starts visible and the
    // swimsuit hidden, so both have to change when the outfit is applied.
    const engine::SceneObject& root = engine::MakeDescribed(R"({
        "PredefinedCustomerController": {"Animator": "Model", "OutfitSettings": [
            {"outfit": "Bikini", "_visibleParts": ["Model/Swimsuit"]},
            {"outfit": "Bikini", "_visibleParts": ["Model/Coat"]}]},
        "children": [{"use": "people/Rig", "name": "Model",
                      "children": [{"name": "Coat"}, {"name": "Swimsuit", "active": false}]}]})");
    const auto isShown = [&](const char* part) { return root.GetTransform().FindPath(part)->Owner().IsActive(); };
    root.Get<CustomerController>()->ApplyNormalOutfit();
    EXPECT_TRUE(isShown("Model/Coat")) << "an outfit that the character lacks changes nothing";
    root.Get<CustomerController>()->ApplyOutfit(CustomerOutfit::Bikini);
    EXPECT_TRUE(isShown("Model/Swimsuit"));
    EXPECT_FALSE(isShown("Model/Coat"));
}

TEST_F(CustomerControllerTest, AnUnknownIdGivesTheDefaultCustomer) {
    const CharactersLibrary& library = CharactersLibrary::Instance();
    EXPECT_EQ(library.GetPredefinedCustomer("jess").Id(), "jess");
    // Ids are compared with case, so "Jess" isn't found and the first id of the list steps in. The
    // caller still gets a usable customer, and the log tells of the miss.
    EXPECT_EQ(library.GetPredefinedCustomer("Jess").Id(), library.GetAllPredefinedCustomersIds().front());
    EXPECT_THAT(logged, testing::ElementsAre("Missing customer with id 'Jess'. Returns default customer."));
}

}  // namespace
}  // namespace city
