#pragma once

#include <string>

namespace engine {

/// Splits the game's content as its bundles.json says: what ships with the program goes to `folder`/program, with the
/// catalogue, and what is downloaded to `folder`/downloads. In bundles.json each bundle has a name, the bundles it
/// needs, and its files, where a folder stands for all that is in it.
/// The folders that development.json lists are left out unless `isDevelopmentBuild` is set.
void PackContent(const std::string& folder, bool isDevelopmentBuild = false);

}  // namespace engine
