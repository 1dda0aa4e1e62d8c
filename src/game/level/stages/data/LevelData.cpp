/*
 * Checks whether a save record fits a level, resets it, and finds and drops items stacked in a
 * circle.
 */
#include "game/level/stages/data/LevelData.h"

#include <algorithm>

namespace game {

bool LevelData::BelongsTo(const LevelOutline& level) const {
    if (LevelSceneName.empty() || LevelSceneName != level.SceneName) return false;
    // With three stages, 0 to 2 pass. A finished record holds 3 and fails, unless the level has
    // since gained a stage.
    if (ActiveStageIndex < 0 || ActiveStageIndex >= std::ssize(level.Stages)) return false;
    // An event level gains a stage once it is completed, and keeps its record.
    if (!level.IsEvent && LevelStages != level.Stages) return false;
    return std::ranges::is_permutation(SkipStages, level.SkipStages);
}

void LevelData::StartOver(const LevelOutline& level) {
    *this = {.LevelSceneName = level.SceneName, .LevelStages = level.Stages, .SkipStages = level.SkipStages};
}

int LevelData::StackDepth(const std::string& stuffID) const {
    int depth = 0;
    for (auto at = Stuff.find(stuffID); at != Stuff.end(); at = Stuff.find(at->second.parentID))
        if (++depth > std::ssize(Stuff)) return -1;
    return depth;
}

void LevelData::RemoveCircularStacks() {
    std::vector<std::string> circular;
    for (const auto& [id, entry] : Stuff)
        if (StackDepth(id) < 0) circular.push_back(id);
    // Erased only after the search: dropping A from a circle of A and B too early would make B
    // look sound.
    for (const std::string& id : circular) Stuff.erase(id);
}

}  // namespace game
