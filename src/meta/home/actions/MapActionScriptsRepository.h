#pragma once

#include "meta/home/actions/MapActionScriptEntities.h"

#include <map>
#include <memory>
#include <string>

namespace home {

/// The registry of scripts that the home's settings can name. A new script is added to the table in the .cpp file.
namespace MapActionScriptsRepository {

using EntityMap = std::map<std::string, std::shared_ptr<const IMapActionScriptEntity>>;

const EntityMap& Entities();  ///< unused
/// Null for an unknown id.
const IMapActionScriptEntity* GetEntityOrDefault(const std::string& id);
/// Throws ArgumentError when the id is taken.
void AddEntity(std::shared_ptr<const IMapActionScriptEntity> entity);  ///< unused
/// Removes the game's own scripts, too; they do not come back.
void Clear();

}  // namespace MapActionScriptsRepository
}  // namespace home
