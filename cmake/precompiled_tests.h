#pragma once

#include "precompiled_engine.h"

#include <gmock/gmock.h>
