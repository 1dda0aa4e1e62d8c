#pragma once

#include "engine/assets/Catalogue.h"
#include "engine/core/Task.h"

#include <cstdint>
#include <memory>
#include <string>

namespace engine {

/// The bundles on this device. One counts as there when it is complete; what was broken off is kept, to go on with.
namespace BundleStore {

bool Has(const BundleInfo& bundle);
std::string PathOf(const BundleInfo& bundle);
std::int64_t MissingBytes(const BundleInfo& bundle);

/// Tries once to bring a bundle here, and keeps `received` up to date with its bytes on the device.
Task<> Fetch(BundleInfo bundle, std::string address, std::shared_ptr<std::int64_t> received);
/// Removes the bundles of older catalogues.
void RemoveAllBut(const Catalogue& catalogue);

}  // namespace BundleStore
}  // namespace engine
