#pragma once

#include "engine/assets/Catalogue.h"
#include "engine/tasks/Task.h"

#include <cstdint>
#include <memory>
#include <string>

namespace engine {

/// The bundles on this device. Only complete ones count; an interrupted download is kept and resumed.
namespace BundleStore {

bool Has(const BundleInfo& bundle);
std::string PathOf(const BundleInfo& bundle);
std::int64_t MissingBytes(const BundleInfo& bundle);

/// Makes one attempt to download a bundle, and keeps `received` equal to its bytes on the device.
Task<> Fetch(BundleInfo bundle, std::string address, std::shared_ptr<std::int64_t> received);
/// Removes the bundles of older catalogues, and damaged ones, so that they are downloaded again.
void CleanUp(const Catalogue& catalogue);

}  // namespace BundleStore
}  // namespace engine
