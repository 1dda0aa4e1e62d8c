#pragma once

#include "engine/core/Hash.h"
#include "engine/data/FieldMacros.h"

#include <string>

namespace framework {

/// A string with a cached hash, for frequent comparisons such as of mesh names. Empty strings are never equal, not even
/// to themselves.
class HashedString {
public:
    HashedString() = default;
    explicit HashedString(std::string text) : value(std::move(text)) {}

    const std::string& Value() const { return value; }
    /// 0 for an empty name only.
    std::int32_t HashCode() const {
        if (_hashCode == 0) _hashCode = engine::StableHash(value);
        return _hashCode;
    }
    friend bool operator==(const HashedString& a, const HashedString& b) {
        return a.HashCode() == b.HashCode() && a.HashCode() != 0;
    }

private:
    std::string value;
    mutable std::int32_t _hashCode = 0;

    FIELDS(HashedString, value)
};

}  // namespace framework
