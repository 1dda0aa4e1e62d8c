#include "support/ProgramTest.h"

#include <unistd.h>

#include <csignal>

namespace engine {

class EngineTest : public ProgramTest {};

TEST_F(EngineTest, APausedProgramStillReadsTheEventsOfItsWindow) {
    display = Display::OffScreen;
    Start();
    Engine::Pause(true);
    std::raise(SIGTERM);
    alarm(30);  // ends the test if the program never quits
    Engine::Run();
    alarm(0);
    EXPECT_FALSE(Engine::IsRunning());
}

}  // namespace engine
