#include "engine/assets/PackContent.h"

#include "engine/assets/Bundle.h"
#include "engine/assets/Catalogue.h"
#include "engine/assets/ContentFiles.h"
#include "engine/assets/Sha256.h"
#include "engine/data/Files.h"

#include <filesystem>
#include <fstream>
#include <set>

namespace engine {

/// The player's files are brought to the disk one by one, which takes seconds for so many. These can be made again.
static void Write(const std::filesystem::path& path, const std::vector<std::uint8_t>& bytes) {
    std::filesystem::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(bytes.data()), std::ssize(bytes));
    if (!file.flush()) throw FileError("can't be written", path.string());
}

void PackContent(const std::string& folder) {
    const std::string planFile = "bundles.json";
    std::vector<BundleInfo> bundles = ReadBundles(ContentFiles::ReadText(planFile).value_or("{}"), planFile);
    std::set<std::string> downloads = {planFile};
    for (BundleInfo& bundle : bundles) {
        std::map<std::string, std::vector<std::uint8_t>> files;
        for (const std::string& path : bundle.Files)
            for (const std::string& one : ContentFiles::Exists(path) ? std::vector{path} : ContentFiles::Below(path))
                files[one] = ContentFiles::Read(one).value();
        bundle.Files.clear();
        for (const auto& [path, bytes] : files) bundle.Files.push_back(path);
        downloads.insert(bundle.Files.begin(), bundle.Files.end());

        const std::vector<std::uint8_t> bytes = Bundle::Pack(files);
        Sha256 hash;
        hash.Add(bytes);
        bundle.Hash = hash.Finish();
        bundle.Size = std::ssize(bytes);
        const std::string name = bundle.Name + "-" + bundle.Hash.substr(0, 8) + ".bundle";
        bundle.Address = "{ContentAddress}/" + name;
        Write(folder + "/downloads/" + name, bytes);
    }
    for (const std::string& path : ContentFiles::Below(""))
        if (!downloads.contains(path)) Write(folder + "/program/" + path, ContentFiles::Read(path).value());
    Files::WriteText(folder + "/program/catalogue.json", Catalogue(bundles).ToJson());
}

}  // namespace engine
