/*
 * Makes a new FolderCloud for every address, passing on the host only for the scheme "folder".
 */
#include "engine/services/CloudServer.h"

#include "engine/services/desktop/FolderCloud.h"

namespace engine {

std::shared_ptr<CloudServer> CloudServer::At(const CloudAddress& address) {
    return std::make_shared<FolderCloud>(address.Scheme == "folder" ? address.Host : "");
}

}  // namespace engine
