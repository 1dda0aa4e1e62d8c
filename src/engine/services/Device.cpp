#include "engine/services/Device.h"

#include "engine/core/Log.h"

namespace engine {

bool Device::OpenLink(const std::string& address) {
    for (const char* scheme : {"https://", "http://", "market:"})
        if (address.starts_with(scheme)) {
            Open(address);
            return true;
        }
    Log::Warning("The link \"" + address + "\" leads neither to the web nor to the store.");
    return false;
}

}  // namespace engine
