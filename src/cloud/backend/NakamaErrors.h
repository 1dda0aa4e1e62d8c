/*
 * Gives the backend's failures their own types, so that callers can catch a missing session,
 * object or block apart from other engine errors.
 */
#pragma once

#include "engine/core/Errors.h"

#include <string>

namespace cloud {

/// The operation needs a signed-in player.
struct InvalidSessionException : engine::Error {
    explicit InvalidSessionException(Place place = Place::current()) : Error("No active session.", place) {}
};

struct StorageObjectNotFoundException : engine::Error {
    StorageObjectNotFoundException(const std::string& collection, const std::string& key,
                                   Place place = Place::current())
        : Error("There is no object with key '" + key + "' in collection '" + collection + "'.", place) {}
};

/// A save's blocks don't match its header.
struct StorageObjectConsistencyException : engine::FormatError {
    // Handlers of FormatError catch this too, so a handler that treats broken saves differently
    // has to come before them.
    explicit StorageObjectConsistencyException(const std::string& saveId, Place place = Place::current())
        : FormatError("Save '" + saveId + "' is missing or broken.", place) {}
};

}  // namespace cloud
