/*
 * Packs the files of each bundle in bundles.json into one download and copies the remaining
 * content to the program folder. `notInProgram` gathers what must not be copied: the plan itself,
 * the development files unless the build carries them, and every bundled file. The bundles
 * therefore have to be packed before the copying loop, and the catalogue comes last because it
 * needs their hashes, sizes and addresses.
 */
#include "engine/assets/PackContent.h"

#include "engine/assets/Bundle.h"
#include "engine/assets/Catalogue.h"
#include "engine/assets/ContentFiles.h"
#include "engine/assets/Sha256.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/data/Types.h"

#include <filesystem>
#include <fstream>
#include <set>

namespace engine {

/// Writes without fsync, unlike `Files`: syncing hundreds of files takes seconds, and these can be generated again.
static void Write(const std::filesystem::path& path, const std::vector<std::uint8_t>& bytes) {
    std::filesystem::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(bytes.data()), std::ssize(bytes));
    // Flushing brings out errors from opening and writing here, where they can still be thrown;
    // the stream's destructor would swallow them.
    if (!file.flush()) throw FileError("can't be written", path.string());
}

namespace {

struct DevelopmentContent {
    std::vector<std::string> Folders;
    FIELDS(DevelopmentContent, Folders)
};
REGISTER_TYPE(DevelopmentContent)

/// The files that only development builds carry, including the list of them.
std::vector<std::string> DevelopmentFiles() {
    const std::string listFile = "development.json";
    DevelopmentContent content;
    // Without the file an empty object is read, and only the list's own name is returned.
    LoadRecord(content, ReadJson(ContentFiles::ReadText(listFile).value_or("{}"), listFile), listFile);
    std::vector<std::string> files = {listFile};
    for (const std::string& folder : content.Folders)
        for (const std::string& path : ContentFiles::Below(folder)) files.push_back(path);
    return files;
}

}  // namespace

void PackContent(const std::string& folder, bool isDevelopmentBuild) {
    const std::string planFile = "bundles.json";
    std::vector<BundleInfo> bundles = ReadBundles(ContentFiles::ReadText(planFile).value_or("{}"), planFile);
    std::set<std::string> notInProgram = {planFile};
    if (!isDevelopmentBuild)
        for (const std::string& path : DevelopmentFiles()) notInProgram.insert(path);
    for (BundleInfo& bundle : bundles) {
        // Keyed by path, so a file that is listed both by itself and through its folder is packed
        // once. Two bundles that list the same file each get a copy.
        std::map<std::string, std::vector<std::uint8_t>> files;
        for (const std::string& path : bundle.Files)
            for (const std::string& one : ContentFiles::Exists(path) ? std::vector{path} : ContentFiles::Below(path))
                files[one] = ContentFiles::Read(one).value();
        // From here on the list has single files in sorted order and no folders, which is what the
        // catalogue receives.
        bundle.Files.clear();
        for (const auto& [path, bytes] : files) bundle.Files.push_back(path);
        notInProgram.insert(bundle.Files.begin(), bundle.Files.end());

        const std::vector<std::uint8_t> bytes = Bundle::Pack(files);
        Sha256 hash;
        hash.Add(bytes);
        bundle.Hash = hash.Finish();
        bundle.Size = std::ssize(bytes);
        // New content gives a new file name: bundle "shop" with a hash that starts with "1a2b3c4d"
        // becomes "shop-1a2b3c4d.bundle".
        const std::string name = bundle.Name + "-" + bundle.Hash.substr(0, 8) + ".bundle";
        bundle.Address = "{ContentAddress}/" + name;
        Write(folder + "/downloads/" + name, bytes);
    }
    for (const std::string& path : ContentFiles::Below(""))
        if (!notInProgram.contains(path)) Write(folder + "/program/" + path, ContentFiles::Read(path).value());
    Files::WriteText(folder + "/program/catalogue.json", Catalogue(bundles).ToJson());
}

}  // namespace engine
