#pragma once

#include "engine/images/Texture.h"

#include <string>

/// What the screen shows after the last frame. With a name it is also left in build/pictures/, for people to look at.
engine::Texture& TakePicture(const std::string& name = {});
