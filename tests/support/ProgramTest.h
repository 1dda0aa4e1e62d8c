#pragma once

#include "engine/Engine.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>
#include <string>
#include <vector>

/// Each test has a program of its own, with an empty folder for what it stores. What the program logs is
/// collected.
class ProgramTest : public testing::Test {
protected:
    ProgramTest() {
        std::string name = testing::TempDir() + "dwellory-XXXXXX";
        folder = mkdtemp(name.data());
        Start();
    }
    ~ProgramTest() override {
        engine::Engine::Stop();
        std::filesystem::remove_all(folder);
    }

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

    std::string folder;
    std::string content = "content";
    bool isDevelopmentBuild = false;
    engine::Display display = engine::Display::Headless;
    std::vector<std::string> logged;  ///< what may be wrong
    std::vector<std::string> told;    ///< mere information
};
