/*
 * Turns the path text in an asset's field into the asset itself and stores it through the
 * reference; data that isn't text, a scene reference, an unknown path and a refused object all end
 * in Fail.
 */
#include "engine/assets/AssetReader.h"

#include "engine/assets/Resources.h"
#include "engine/core/TypeNames.h"

namespace engine {

const std::string& AssetReader::PathOf(const DataValue& data) const {
    const auto* path = data.As<std::string>();
    if (!path) Fail("a path", data);
    return *path;
}

void AssetReader::Resolve(const Reference& reference, const DataValue& data) {
    const std::string& path = PathOf(data);
    if (!reference.IsAsset) Fail("an asset can't refer to an object of a scene");
    Object* asset = Resources::Find(reference.Type, path);
    if (!asset || !reference.Set(reference.Member, asset))
        Fail("there is no " + SimpleTypeName(reference.Type) + " \"" + path + "\"");
}

}  // namespace engine
