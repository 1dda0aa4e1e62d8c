#pragma once

#include "engine/data/DataValue.h"
#include "engine/data/FieldReader.h"

#include <string_view>
#include <type_traits>
#include <typeinfo>

namespace engine {

/// A type-erased pointer to a record of a registered type, so that storage code needs only the record's header.
struct RecordAddress {
    void* Record;
    const std::type_info& Type;

    template <class T>
    explicit RecordAddress(T& record) : Record(const_cast<std::remove_const_t<T>*>(&record)), Type(typeid(record)) {
        // The most derived object is stored, not the base through which it is passed.
        if constexpr (std::is_polymorphic_v<T>) Record = const_cast<void*>(dynamic_cast<const void*>(&record));
    }
};

DataValue WriteRecord(const RecordAddress& record);
void ReadRecord(const RecordAddress& record, const DataValue& data, ReadMode mode, std::string_view source);

/// The record's stored members as a document.
template <class T>
DataValue WriteRecord(const T& record) {
    return WriteRecord(RecordAddress(record));
}

/// Fills a new record from a save. Throws FormatError, which names `source` and the member; what came before it is
/// filled.
template <class T>
void LoadRecord(T& record, const DataValue& data, std::string_view source = {}) {
    ReadRecord(RecordAddress(record), data, ReadMode::Load, source);
}

/// Overwrites the members that the document names and keeps the rest. Throws as LoadRecord does.
template <class T>
void MergeRecord(T& record, const DataValue& data, std::string_view source = {}) {
    ReadRecord(RecordAddress(record), data, ReadMode::Merge, source);
}

}  // namespace engine
