#include "engine/assets/PackContent.h"

#include "engine/assets/Bundle.h"
#include "engine/assets/Catalogue.h"
#include "engine/assets/ContentFiles.h"
#include "engine/assets/Sha256.h"
#include "engine/data/Files.h"

#include <set>

namespace engine {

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
        Files::WriteAll(folder + "/downloads/" + name, bytes);
    }
    for (const std::string& path : ContentFiles::Below(""))
        if (!downloads.contains(path)) Files::WriteAll(folder + "/program/" + path, ContentFiles::Read(path).value());
    Files::WriteText(folder + "/program/catalogue.json", Catalogue(bundles).ToJson());
}

}  // namespace engine
