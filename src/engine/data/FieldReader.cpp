/*
 * Matches the members of a document's object to a type's fields by name and lets each field's type
 * convert the value, which for nested records leads back into ReadFields. The Steps alive on the
 * stack form a chain from the innermost outward, and Place() turns it into the path that errors
 * and warnings carry. Outside Content mode an error leaves the whole pass; in Content mode it is
 * logged and the loop goes on.
 */
#include "engine/data/FieldReader.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/data/Fields.h"

#include <algorithm>
#include <vector>

namespace engine {

void FieldReader::ReadFields(const FieldTable& fields, void* record, const DataValue& data) {
    const auto* members = data.As<DataValue::Object>();
    if (!members) Fail("an object", data);
    const Field* last = nullptr;
    for (const auto& [name, value] : *members) {
        Step step(*this, name);
        const Field* field = fields.Find(name, last);
        if (!field) field = _mode == ReadMode::Content ? fields.FindPrivate(name) : fields.FindSimilar(name);
        if (!field) {
            ReadUnknown(record, name, value);
            continue;
        }
        last = field;
        // A field without a type is computed when written, so there is nowhere to read it into.
        if (!field->Type) continue;
        if (field->IsAssetOnly && _mode != ReadMode::Content) continue;
        if (field->IsFillOnly && value.IsNull()) continue;
        if (_mode != ReadMode::Content) {
            field->Type->Read(field->In(record), value, *this);
            continue;
        }
        // Nested records catch their own errors here, so only the innermost faulty member is lost.
        // The message already holds its place, since Fail built it before the inner Steps ended.
        try {
            field->Type->Read(field->In(record), value, *this);
        } catch (const Error& error) {
            Log::Warning(error.Message());
        }
    }
}

void FieldReader::Resolve(const Reference&, const DataValue&) { Fail("only scenes and assets can refer to objects"); }

std::string FieldReader::Place() const {
    std::vector<const Step*> steps;
    for (const Step* step = _last; step; step = step->_above) steps.push_back(step);
    std::string way;
    // An index step has no member and so adds no dot: "Button", "_links" and 2 give
    // "Button._links[2]".
    for (auto step = steps.rbegin(); step != steps.rend(); ++step) {
        if (!way.empty() && !(*step)->_member.empty()) way += '.';
        way += (*step)->_member;
        if ((*step)->_index != Step::None) way += "[" + std::to_string((*step)->_index) + "]";
    }
    std::string source = Source();
    return source.empty() || way.empty() ? source + way : source + ", " + way;
}

void FieldReader::Fail(std::string_view message) const {
    std::string place = Place();
    throw FormatError(place.empty() ? std::string(message) : place + ": " + std::string(message));
}

void FieldReader::Fail(std::string_view expected, const DataValue& found) const {
    Fail(std::string("expected ").append(expected).append(", found ").append(found.Describe()));
}

void FieldReader::ReadUnknown(void*, std::string_view, const DataValue&) {
    if (_mode == ReadMode::Content) Skip("there is no such member");
}

void FieldReader::Skip(std::string_view message) const { Log::Warning(Place() + ": " + std::string(message)); }

}  // namespace engine
