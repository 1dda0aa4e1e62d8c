#pragma once

#include <sys/resource.h>

#include <csignal>

namespace engine {

/// While it lives, a write fails when its file would grow beyond `fileSize` bytes.
class FullDisk {
public:
    explicit FullDisk(rlim_t fileSize) {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &_before);
        const rlimit small{fileSize, _before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &small);
    }
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &_before); }

private:
    rlimit _before{};
};

}  // namespace engine
