#pragma once

#include <map>
#include <string>
#include <utility>

namespace home {

/// Names one entry of a record map, which may not exist yet: reading leaves the save as it is, writing creates the
/// entry. The map must outlive the reference.
template <class Record>
class DataRef {
public:
    DataRef(std::map<std::string, Record>& records, std::string id) : _records(&records), _id(std::move(id)) {}

    /// Null while there is no entry.
    const Record* Read() const {
        const auto found = _records->find(_id);
        return found == _records->end() ? nullptr : &found->second;
    }
    Record& Write() { return (*_records)[_id]; }
    bool IsNull() const { return !Read(); }  ///< unused
    void Clear() { _records->erase(_id); }

private:
    std::map<std::string, Record>* _records;
    std::string _id;
};

}  // namespace home
