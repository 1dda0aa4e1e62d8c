/*
 * Fills a save with made-up progress whose size grows with the number of levels, so that saving
 * can be measured on realistic amounts of data.
 */
#pragma once

#include "game/core/data/GameSaveData.h"
#include "game/level/stages/data/LevelData.h"
#include "meta/home/data/HomeData.h"

#include <string>

/// What a player has after that many levels, with a home for every ten.
inline void FillSave(game::GameSaveData& save, int levels) {
    // Sixty things per level, ten to a shelf. Number 37 gets a path ending in "/Shelf3/Mug37", and
    // the same path without "/Mug37" as its parent.
    auto fill = [](game::LevelData& level, const std::string& name) {
        level.LevelSceneName = name;
        for (int i = 0; i < 60; ++i) {
            std::string path =
                name + "/Room/Kitchen/Furniture/Shelf" + std::to_string(i / 10) + "/Mug" + std::to_string(i);
            level.Stuff[path] = {.parentID = path.substr(0, path.rfind('/')), .pos = {0.5f, 0.25f * i, 1}};
        }
    };
    for (int i = 0; i < levels; ++i) {
        std::string level = "Level_" + std::to_string(i);
        save.SaveCompletedLevel(level);
        save.SaveLevelStars(level, 3);
        save.AddCollectedStuff(engine::Guid::New());
    }
    fill(*save.CurrentLevel(), "Level_Now");
    // Rounds down: 100 levels give 10 homes, and fewer than 10 levels give none.
    for (int i = 0; i < levels / 10; ++i) {
        auto home = save.GetHomeData("home-" + std::to_string(i), true);
        fill(home->LevelContent, "Home_" + std::to_string(i));
    }
}
