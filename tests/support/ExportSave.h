#pragma once

#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "game/core/data/GameSaveData.h"

#include <filesystem>
#include <string>

namespace game {

/// Leaves the running game's save in build/saves/, in the form that the developer console embeds.
inline void ExportSave(const std::string& name) {
    engine::Files::WriteText(std::filesystem::absolute("build/saves/" + name + ".json").string(),
                             engine::WriteJson(engine::WriteRecord(*GameSaveData::Instance())) + "\n");
}

}  // namespace game
