/*
 * Supplies the parts that stores share: a default background save that in fact writes at once on
 * the calling thread, and the log entry for a failed load.
 */
#include "framework/storage/DataStore.h"

#include "engine/core/Callback.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace framework {

void DataStore::SaveInBackground(engine::DataValue document, const std::string& activity) {
    engine::Guarded(activity, [&] { Save(document); });
}

void DataStore::LogFailedLoad() const {
    engine::Log::Error("Failed to load " + Name() + ". Create new instead.\n" +
                       engine::Describe(std::current_exception()));
}

}  // namespace framework
