/*
 * Starts the real program as child processes and judges it by exit code, messages and files. One
 * game runs in the background while other launches are refused with code 2, two of them because it
 * holds their data folder. It then gets SIGHUP and must save and end with 0. Only after that can
 * the last launch use the same folder, where a blocked save must give code 1.
 */
#include "support/FullDisk.h"
#include "support/TempFolder.h"

#include <fcntl.h>
#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <thread>
#include <vector>

namespace {

using testing::HasSubstr;

/// The built program as a process of its own.
class LaunchTest : public testing::Test {
protected:
    /// Its messages go to `errors`, or nowhere if that is -1.
    static pid_t Launch(std::vector<std::string> arguments, int errors, const std::string& variable = "NONE=") {
        const pid_t process = fork();
        if (process != 0) return process;
        std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "dwellory";
        std::vector<char*> all{program.data()};
        for (std::string& argument : arguments) all.push_back(argument.data());
        all.push_back(nullptr);
        // With -1, dup2 fails and the child runs with no error stream at all.
        if (dup2(errors, STDERR_FILENO) < 0) close(STDERR_FILENO);
        std::string setting = variable;
        // putenv keeps the pointer instead of copying the text, so the string has to live until
        // execv.
        putenv(setting.data());
        execv(program.c_str(), all.data());
        _exit(127);
    }
    /// Minus the signal's number when one ended it.
    static int ExitCode(pid_t process) {
        int status = 0;
        waitpid(process, &status, 0);
        return WIFEXITED(status) ? WEXITSTATUS(status) : -WTERMSIG(status);
    }
    // A file that doesn't exist yet reads as empty, which lets the test poll the log from the
    // start.
    static std::string Read(const std::string& path) {
        std::ifstream file(path);
        return {std::istreambuf_iterator<char>(file), {}};
    }

    const engine::TempFolder _folder;
};

TEST_F(LaunchTest, SavesWhenTheTerminalClosesAndRefusesWhatCannotWork) {
    // Nobody reads the messages of the running game: each would raise SIGPIPE.
    int errors[2];
    ASSERT_EQ(pipe(errors), 0);
    close(errors[0]);
    const std::string data = _folder.Path + "/game";
    const pid_t game = Launch({"--dev", "--offscreen", "--data", data}, errors[1]);
    close(errors[1]);
    const auto hasStarted = [&] { return Read(data + "/phone.log").find("Store.Start") != std::string::npos; };
    // Waits at most 1000 times 100 ms, or 100 seconds.
    for (int tries = 0; tries < 1000 && !hasStarted(); ++tries)
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    EXPECT_TRUE(hasStarted());

    const std::string unreadable = _folder.Path + "/unreadable";
    std::filesystem::create_directory(unreadable);
    // The link points to itself, so opening it fails whatever the user's rights are.
    std::filesystem::create_symlink("gamesave.json", unreadable + "/gamesave.json");

    const struct {
        std::vector<std::string> Arguments;
        std::string Variable, Reason;
        rlim_t DiskSize = RLIM_INFINITY;
    } cases[] = {
        {{"--offscreen", "--data", data}, "NONE=", "A game is running"},
        {{"--offscreen", "--data", "/dev/null/game"}, "NONE=", "can't save"},
        {{"--offscreen"}, "XDG_DATA_HOME=/dev/null", "can't save"},
        {{"--offscreen", "--data", _folder.Path + "/other"}, "NONE=", "no room", 100'000},
        {{"--offscreen", "--data", unreadable}, "NONE=", "can't read"},
        {{"--data", _folder.Path + "/other"}, "SDL_VIDEODRIVER=offscreen", "there is no display"},
    };
    // Copies each case, since the arguments are extended below and the table is const.
    for (auto [arguments, variable, reason, diskSize] : cases) {
        const engine::FullDisk disk(diskSize);
        arguments.insert(arguments.end(), {"--frames", "1"});
        const std::string output = _folder.Path + "/output";
        // Each case starts with an empty file. The child's copy on the error stream survives
        // execv, because dup2 doesn't pass on O_CLOEXEC.
        const int file = open(output.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
        EXPECT_EQ(ExitCode(Launch(arguments, file, variable)), 2) << reason;
        close(file);
        EXPECT_THAT(Read(output), HasSubstr(reason));
        EXPECT_EQ(std::ranges::count(Read(output), '\n'), 1) << Read(output);
    }

    EXPECT_EQ(ExitCode(Launch({"--offscreen", "--data", data}, -1)), 2);
    EXPECT_EQ(Read(data + "/lock"), "") << "a message went to the file that got the number of the closed stream";

    // An unhandled SIGHUP would give -1 here, not 0.
    kill(game, SIGHUP);
    EXPECT_EQ(ExitCode(game), 0);
    EXPECT_TRUE(std::filesystem::exists(data + "/gamesave.json"));

    // A directory that isn't empty takes the name, so no file can be written there.
    std::filesystem::create_directories(data + "/gamesave.tmp.json/in the way");
    EXPECT_EQ(ExitCode(Launch({"--offscreen", "--frames", "30", "--data", data}, -1)), 1) << "the save has failed";
}

}  // namespace
