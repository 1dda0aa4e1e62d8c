#pragma once

#include "engine/services/Web.h"
#include "engine/time/DateTime.h"

#include <functional>
#include <set>
#include <string>

namespace engine {

/// The desktop's stand-in for the cloud server. It answers the real server's REST requests, refuses and reorders what
/// that one does, and keeps its players in a folder: programs that share the folder meet like two phones.
class FolderCloud {
public:
    /// What can go wrong with a request.
    enum class Fault {
        None,
        Refused,     ///< status 401; nothing happens on the server
        Down,        ///< status 503; nothing happens on the server
        CutOff,      ///< the server carries it out, but the answer is lost
        Unanswered,  ///< nothing happens, and the request times out
        Rubbish      ///< nothing happens, and a web page comes back with status 200
    };

    /// The server's configuration, for all folders.
    static FolderCloud& Current();

    /// Where a development build without a server keeps its cloud: `SharedFolder`, or else below its own data.
    std::string Folder() const;
    std::string SharedFolder;

    std::size_t MaxRequestBytes = 1 << 20;  ///< as docs/saves.md asks of a real server, whose default is 262,144
    std::string ServerKey;                  ///< empty: any key will do
    std::set<std::string> Leaderboards;     ///< those that exist; each keeps the highest score
    TimeSpan ClockLead;                     ///< how far the server's clock is ahead of the device's
    /// Tests set it; it is asked once for each request.
    std::function<Fault(const WebRequest&)> FaultOf;

    /// Takes a frame at least, and fails with WebError while the device is offline. The request's address is a path.
    static Task<WebAnswer> Send(std::string folder, WebRequest request, CancellationToken token);
    /// The answer at once, without faults.
    static WebAnswer Answer(const std::string& folder, const WebRequest& request);
};

}  // namespace engine
