#include "framework/storage/DataStore.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace framework {

void DataStore::GiveUp() {
    engine::Log::Info("Failed to load " + Name() + ". Create new instead.");
    engine::Log::Error(engine::Describe(std::current_exception()));
    SetAside();
}

}  // namespace framework
