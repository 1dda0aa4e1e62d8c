#include "engine/data/Preferences.h"

#include "engine/core/StaticState.h"
#include "engine/data/Files.h"
#include "fuzz/Edited.h"
#include "support/TempFolder.h"

#include <fstream>

/// Whatever the file of the preferences holds, the game starts and can store new ones.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using namespace engine;
    static const TempFolder folder;
    setenv("XDG_DATA_HOME", folder.Path.c_str(), 1);
    ResetStaticState();
    static const std::string path = Files::FullPath("preferences.json");
    Files::MakeFolder(Files::PersistentFolder());
    std::ofstream(path, std::ios::binary) << Edited(R"({"a":"text","b":12,"c":0.5,"d":null,"e":[{}]})", data, size);

    for (const char* key : {"a", "b", "c", "d", "e"}) {
        Preferences::GetText(key);
        Preferences::GetInt(key);
        Preferences::GetFloat(key);
    }
    Preferences::SetInt("a", 1);
    if (Preferences::GetInt("a") != 1) std::abort();
    return 0;
}
