/*
 * Runs a lane with a single kind of car and checks its motion, its reuse and what stopping does.
 * The fixture starts the traffic at once, so the first car sets off at time zero and each test
 * only lets time pass, ten frames to a second.
 */
#include "meta/city/traffic/CarsController.h"
#include "support/Described.h"
#include "support/ProgramTest.h"

namespace city {

namespace {

class CarsTest : public ProgramTest {
protected:
    CarsTest() {
        cars.Initialize();
        cars.Play();
    }
    static void Pass(float seconds) {
        for (int frame = 0; frame < static_cast<int>(seconds * 10); ++frame) engine::Engine::Step(0.1f);
    }
    std::vector<Car*> Driving() const { return cars.Owner().AllBelow<Car>(); }

    /// A lane of 8 units towards -z, driven in 4 s, with the fallback period of 5 s between cars.
    CarsController& cars = *engine::MakeDescribed(R"({
        "CarsController": { "Templates": ["city/cars/Taxi"], "Ways": ["Lane"] }, "children": [
            { "name": "Lane", "CarLinearWay": { "To": [0, 0, -8], "SpawnPeriodRange": [0, 0] } } ] })")
                                .Get<CarsController>();
};

TEST_F(CarsTest, ACarDrivesItsLaneUprightAndIsUsedAgain) {
    // At 2 units a second the car is halfway, at z = -4.
    Pass(2);
    ASSERT_EQ(Driving().size(), 1);
    const Car* first = Driving().front();
    EXPECT_NEAR(first->AnchoredPosition().z, -4, 0.3f);
    EXPECT_NEAR(first->GetTransform().Forward().z, -1, 0.01f);
    EXPECT_NEAR(first->GetTransform().Up().y, 1, 0.01f);
    // After 4.5 s the car has finished its 4 s drive, and the next one isn't due before 5 s.
    Pass(2.5f);
    EXPECT_THAT(Driving(), testing::IsEmpty());
    // At 5.5 s the second drive is under way with the very same object, so finished cars are kept
    // and not replaced by new ones.
    Pass(1);
    EXPECT_THAT(Driving(), testing::ElementsAre(first));
}

TEST_F(CarsTest, StoppedCarsGoOnFromWhereTheyStood) {
    Pass(1);
    const Car* car = Driving().at(0);
    cars.Stop();
    // Far longer than a whole drive. The car stood at z = -2 when stopped, and one more second of
    // driving brings it to -4 only if the pause didn't count.
    Pass(10);
    cars.Play();
    Pass(1);
    EXPECT_NEAR(car->AnchoredPosition().z, -4, 0.5f);
}

}  // namespace

}  // namespace city
