#pragma once

#include "engine/Engine.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "support/TempFolder.h"

#include <gmock/gmock.h>

#include <string>
#include <vector>

/// Each test has a program of its own, with an empty folder for what it stores. What the program logs is
/// collected.
class ProgramTest : public testing::Test {
protected:
    ProgramTest() { Start(); }
    ~ProgramTest() override { engine::Engine::Stop(); }

    /// The program ends and begins anew; what it stored is still there.
    void Start() {
        engine::Engine::Stop();
        engine::StartOptions options;
        options.PersistentFolder = folder;
        options.Display = display;
        options.ContentFolder = content;
        options.IsDevelopmentBuild = isDevelopmentBuild;
        engine::Engine::Start(options);
        engine::Log::Message.Add([this](std::string_view text, std::string_view, engine::LogLevel level) {
            (level == engine::LogLevel::Info ? told : logged).emplace_back(text);
        });
    }

    const engine::TempFolder stored;
    const std::string& folder = stored.Path;
    std::string content = "content";
    bool isDevelopmentBuild = false;
    engine::Display display = engine::Display::Headless;
    std::vector<std::string> logged;  ///< what may be wrong
    std::vector<std::string> told;    ///< mere information
};
