# Everything that comes from Debian's packages. Only the engine's own sources may include any of it.
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(ZLIB REQUIRED)
find_package(fmt REQUIRED)
find_package(nlohmann_json REQUIRED)
pkg_check_modules(BSON REQUIRED IMPORTED_TARGET libbson-1.0)
pkg_check_modules(SDL2 REQUIRED IMPORTED_TARGET sdl2)
pkg_check_modules(GLES REQUIRED IMPORTED_TARGET glesv2 egl)
pkg_check_modules(OPENAL REQUIRED IMPORTED_TARGET openal)
pkg_check_modules(FREETYPE REQUIRED IMPORTED_TARGET freetype2)
pkg_check_modules(CURL REQUIRED IMPORTED_TARGET libcurl)
pkg_check_modules(CRYPTO REQUIRED IMPORTED_TARGET libcrypto)
pkg_check_modules(BULLET REQUIRED IMPORTED_TARGET bullet)
find_library(FRIBIDI_LIBRARY fribidi REQUIRED)

# Recast and Detour come without a pkg-config file.
find_path(RECAST_INCLUDE Recast.h PATH_SUFFIXES recastnavigation REQUIRED)
find_library(RECAST_LIBRARY Recast REQUIRED)
find_library(DETOUR_LIBRARY Detour REQUIRED)
find_library(DETOUR_CROWD_LIBRARY DetourCrowd REQUIRED)
find_library(DETOUR_TILES_LIBRARY DetourTileCache REQUIRED)

add_library(dwellory_libraries INTERFACE)
target_link_libraries(dwellory_libraries INTERFACE
  Threads::Threads ZLIB::ZLIB fmt::fmt nlohmann_json::nlohmann_json PkgConfig::BSON PkgConfig::SDL2 PkgConfig::GLES
  PkgConfig::OPENAL PkgConfig::FREETYPE PkgConfig::CURL PkgConfig::CRYPTO PkgConfig::BULLET
  ${FRIBIDI_LIBRARY} ${DETOUR_TILES_LIBRARY} ${DETOUR_CROWD_LIBRARY} ${DETOUR_LIBRARY} ${RECAST_LIBRARY})
target_include_directories(dwellory_libraries SYSTEM INTERFACE ${RECAST_INCLUDE})
