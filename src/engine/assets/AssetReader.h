#pragma once

#include "engine/data/FieldReader.h"

#include <string>

namespace engine {

/// Reads the fields of assets, which may refer to other assets by their paths.
class AssetReader : public FieldReader {
public:
    explicit AssetReader(std::string file) : FieldReader(ReadMode::Content, std::move(file)) {}
    void Resolve(const Reference& reference, const DataValue& data) override;

protected:
    /// The path by which the data refers to an object; throws FormatError when the data is not a string.
    const std::string& PathOf(const DataValue& data) const;
};

}  // namespace engine
