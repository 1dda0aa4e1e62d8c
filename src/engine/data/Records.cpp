/*
 * Writes and reads records whose type is known only at run time: the registry supplies the
 * RecordType, which works on the erased pointer.
 */
#include "engine/data/Records.h"

#include "engine/core/Errors.h"
#include "engine/data/Types.h"

namespace engine {

namespace {

const RecordType& TypeOf(const RecordAddress& record) {
    const TypeInfo& type = Types::Get(record.Type);
    // A type can be registered and still have no fields; an unregistered one already throws in
    // Get.
    if (!type.Record) throw InvalidOperation(type.FullName + " stores nothing: it lacks FIELDS.");
    return *type.Record;
}

}  // namespace

DataValue WriteRecord(const RecordAddress& record) {
    DataValue data;
    TypeOf(record).Write(record.Record, data);
    return data;
}

void ReadRecord(const RecordAddress& record, const DataValue& data, ReadMode mode, std::string_view source) {
    FieldReader reader(mode, std::string(source));
    // The shape is checked before the type's Read looks for members.
    if (!data.Is<DataValue::Object>()) reader.Fail("an object", data);
    TypeOf(record).Read(record.Record, data, reader);
}

}  // namespace engine
