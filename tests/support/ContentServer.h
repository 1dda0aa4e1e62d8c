#pragma once

#include "engine/assets/PackContent.h"
#include "support/TempFolder.h"
#include "support/TestServer.h"

#include <functional>
#include <string>

namespace engine {

/// What the running engine has as content, split by its bundles.json: a program folder to start the engine with anew,
/// and downloads that are served on this machine.
class ContentServer {
public:
    ContentServer() { PackContent(_folder.Path); }

    std::string ProgramFolder() const { return _folder.Path + "/program"; }
    std::string DownloadsFolder() const { return _folder.Path + "/downloads"; }
    std::string Address() const { return _server.Address(); }
    int RequestCount() const { return _server.RequestCount(); }

    /// Changes what is answered: delays it, breaks it off, refuses it.
    std::function<void(const TestServer::Request&, TestServer::Answer&)> Spoil;

private:
    TempFolder _folder;
    TestServer _server{[this](const TestServer::Request& request) {
        TestServer::Answer answer = TestServer::Folder(DownloadsFolder())(request);
        if (Spoil) Spoil(request, answer);
        return answer;
    }};
};

}  // namespace engine
