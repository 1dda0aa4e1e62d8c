#pragma once

#include "engine/services/Publisher.h"
#include "engine/services/desktop/DesktopStore.h"
#include "engine/time/Clock.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"
#include "framework/host/AppHostBuilder.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/economy/purchases/IapService.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "play/Fingers.h"
#include "support/ProgramTest.h"
#include "ui/services/ZephraTools.h"

namespace game {

/// The save, the common services and the store, without the rest of the game. The shops' real scenes can be opened.
class EconomyTest : public ProgramTest {
protected:
    EconomyTest() { Launch(); }
    ~EconomyTest() override { engine::Clock::Reset(); }

    /// Starts the program anew; stored files stay. `prepare` runs before the services start.
    void Launch(const std::function<void()>& prepare = {}) {
        Start();
        if (prepare) prepare();
        GameSaveData::Open();
        framework::AppHostBuilder builder;
        ui::AddZephraTools(builder);
        AddEngineInAppPurchase(builder, IapServiceHelper::Configure);
        builder.Run();
        Wait(0.5f);
        IapServiceHelper::FetchSubsciptions();
        IapService::Instance().ReleaseUnfinishedTransactions();
    }

    static GameSaveData& Save() { return *GameSaveData::Instance(); }
    static GameSettings& Settings() { return GameSettings::Instance(); }
    static engine::DesktopStore& Store() { return engine::DesktopStore::Current(); }
    static void Wait(float seconds) { engine::Engine::Steps(engine::RoundToInt(seconds * 10), 0.1f); }

    /// Clicks a button, found by the end of its path. No frame passes.
    static void Press(std::string_view path) {
        engine::SceneObject* object = engine::Fingers::Find(path);
        ASSERT_TRUE(object) << path;
        ASSERT_TRUE(object->Get<engine::Button>()->IsInteractableInHierarchy()) << path;
        object->Get<engine::Button>()->Clicked();
    }
    static std::string TextOf(std::string_view path) {
        const engine::SceneObject* object = engine::Fingers::Find(path);
        return object ? object->Get<engine::Text>()->Value() : "(hidden)";
    }
};

}  // namespace game
