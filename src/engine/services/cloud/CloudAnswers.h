#pragma once

#include "engine/data/DataValue.h"
#include "engine/services/cloud/CloudServer.h"

#include <string_view>

/// Reads the game backend's answers. They are outside bytes: whatever has the wrong shape throws WebError, so that it
/// is never taken for "nothing there". The server leaves out empty and zero members, and writes 64-bit numbers as
/// texts.
namespace engine::CloudAnswers {

/// The JSON object of a successful answer. Throws CloudRefusal for a status from 400 to 499, and WebError for any
/// other.
DataValue Open(int status, std::string_view body);

CloudSession ToSession(const DataValue& answer);
CloudAccount ToAccount(const DataValue& answer);
/// Throws unless the server acknowledges a written object.
void CheckWritten(const DataValue& answer);
CloudObjectPage ToObjects(const DataValue& answer);
CloudScorePage ToScores(const DataValue& answer);

}  // namespace engine::CloudAnswers
