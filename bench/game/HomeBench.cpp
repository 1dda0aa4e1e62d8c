/*
 * Measures engine frames in an opened home while three characters keep walking. The home is opened
 * from a save written to a temporary folder, and the engine is stopped once the loop ends.
 */
#include "engine/Engine.h"
#include "engine/assets/Content.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/scene/Scene.h"
#include "meta/city/characters/NavMeshCharacterAgent.h"
#include "meta/city/characters/NavigationController.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/home/characters/CatController.h"
#include "meta/home/characters/MapCharactersController.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/points/MapPoints.h"
#include "meta/home/screen/HomeScreen.h"
#include "support/HomeSaves.h"
#include "support/TempFolder.h"

#include <benchmark/benchmark.h>

#include <stdexcept>

namespace home {
namespace {

// Starts the engine and steps it until the home screen exists. The map belongs to the running
// game, so the reference must not be used after the engine stops.
HomeMap& OpenFinishedHome(const std::string& folder) {
    engine::StartOptions options;
    options.PersistentFolder = folder;
    engine::Engine::Start(options);
    // The save has to be in place before the scene "Main" is loaded, as the game starts from
    // there.
    engine::Files::WriteAll(folder + "/gamesave.json", engine::WriteBinaryJson(engine::ReadJson(SaveBefore(""))));
    engine::Content::LoadScene("Main");
    // Waits at most 1,000 frames of 0.1 s, so a home that never opens ends in an exception instead
    // of an endless loop.
    for (int frames = 0; !HomeScreen::Find(); engine::Engine::Step(0.1f))
        if (++frames > 1'000) throw std::runtime_error("the home doesn't open");
    // Three more seconds of game time pass before anything is measured.
    engine::Engine::Steps(30, 0.1f);
    return HomeScreen::Find()->GetHomeMap();
}

/// All of a frame but drawing, in the finished home with two people and the cat walking: 0.3 ms at most.
void HomeFrame(benchmark::State& state) {
    const engine::TempFolder folder;
    HomeMap& map = OpenFinishedHome(folder.Path);
    MapCharactersController& people = map.Characters();
    people.StopPlayerIdle();
    people.StopPlayerIdle2();
    city::INavMeshCharacter* walkers[] = {&people.Player(), people.Partner(), engine::FindFirst<CatController>()};
    for (auto _ : state) {
        // Whoever has no agent or has arrived is sent to another random point, so walking doesn't
        // die down during a long run. Giving these orders is part of the measured time.
        for (city::INavMeshCharacter* walker : walkers)
            if (!walker->CharacterAgent || !walker->CharacterAgent->IsAIMoving())
                map.NavigationController().MoveCharacterTo(*walker, map.Points().GetPlayerRandomPoint()->Position());
        engine::Engine::Step(1.0f / 60);
    }
    engine::Engine::Stop();
}
BENCHMARK(HomeFrame)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace home
