#pragma once

#include "engine/services/cloud/CloudServer.h"

#include <cstdlib>
#include <string>
#include <vector>

namespace engine {

/// The servers that cloud tests run against: always "standIn", and also "real" when DWELLORY_TEST_CLOUD has an address
/// such as http://127.0.0.1:7350 and DWELLORY_TEST_CLOUD_KEY its key. Plain http needs a development build.
inline std::vector<std::string> CloudsUnderTest() {
    if (std::getenv("DWELLORY_TEST_CLOUD") && std::getenv("DWELLORY_TEST_CLOUD_KEY")) return {"standIn", "real"};
    return {"standIn"};
}

/// The stand-in keeps its data below `folder`.
inline CloudAddress AddressOfCloud(const std::string& cloud, const std::string& folder) {
    if (cloud == "standIn") return {.Scheme = "folder", .Host = folder + "/cloud", .ServerKey = "stand-in"};
    const std::string address = std::getenv("DWELLORY_TEST_CLOUD");
    const std::size_t host = address.find("://");
    return {.Scheme = host == std::string::npos ? "https" : address.substr(0, host),
            .Host = host == std::string::npos ? address : address.substr(host + 3),
            .ServerKey = std::getenv("DWELLORY_TEST_CLOUD_KEY")};
}

}  // namespace engine
