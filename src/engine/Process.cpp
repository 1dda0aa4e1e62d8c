#include "engine/Process.h"

#include "engine/Engine.h"

#include <dlfcn.h>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <system_error>
#include <vector>

namespace engine {

/// Fills the file for a moment, because only a write shows whether a quota or a full disk would stop a save.
static bool HasRoomForSave(int file) {
    const std::vector<char> filler(512 << 10);  // twice the save of a long game
    const bool hasRoom =
        write(file, filler.data(), filler.size()) == static_cast<ssize_t>(filler.size()) && fsync(file) == 0;
    return ftruncate(file, 0) == 0 && hasRoom;
}

/// The path of a save or settings file that the user may not read, as after a start with sudo; or an empty text.
static std::string FindUnreadableFile(const std::string& folder) {
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(folder, error))
        if (entry.path().extension() == ".json" && access(entry.path().c_str(), R_OK) != 0) return entry.path();
    return {};
}

void Process::FillStandardStreams() {
    int file = 0;
    do file = open("/dev/null", O_RDWR);
    while (file >= 0 && file <= STDERR_FILENO);
    if (file >= 0) close(file);
}

std::string Process::LockDataFolder(const std::string& folder) {
    umask(077);  // saves and logs hold the player's id
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    const bool canWrite = !error && access(folder.c_str(), W_OK) == 0;
    // Never closed, so the lock ends with the process, however that ends.
    const int lock = canWrite ? open((folder + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600) : -1;
    if (lock < 0) return "The game can't save to the folder \"" + folder + "\". Choose another with --data.";
    if (flock(lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
        return "A game is running with the folder \"" + folder + "\" already. Choose another with --data.";
    // Otherwise the game would begin anew, and replace the save, the preferences or the list of purchases.
    if (const std::string file = FindUnreadableFile(folder); !file.empty())
        return "The game can't read \"" + file + "\". Correct its permissions, or choose another folder with --data.";
    if (!HasRoomForSave(lock))
        return "There is no room to save in the folder \"" + folder + "\". Free some, or choose another with --data.";
    return {};
}

void Process::SaveAtEveryEnd() {
    std::signal(SIGPIPE, SIG_IGN);
    // SDL turns SIGTERM into a request to quit. `nohup` keeps the game running.
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
    // Xlib, which SDL uses when the desktop needs it, would call exit(), and a handler of atexit() runs when some
    // static objects are gone already.
    void* xlib = dlopen("libX11.so.6", RTLD_LAZY);
    if (!xlib) return;
    using Handler = int (*)(void* display);
    reinterpret_cast<Handler (*)(Handler)>(dlsym(xlib, "XSetIOErrorHandler"))([](void*) -> int {
        Engine::Pause(true);
        std::_Exit(1);
    });
    // Xlib would also end the program when the display refuses a request. SDL reports that by itself.
    using ErrorHandler = int (*)(void* display, void* error);
    reinterpret_cast<ErrorHandler (*)(ErrorHandler)>(dlsym(xlib, "XSetErrorHandler"))([](void*, void*) { return 0; });
}

}  // namespace engine
