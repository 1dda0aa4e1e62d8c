#pragma once

#include "engine/data/DataValue.h"

#include <cstddef>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>

namespace engine {

class FieldTable;
class Object;

enum class ReadMode {
    Load,    ///< into a record as its constructor left it: lists and maps are added to
    Merge,   ///< remote config over live settings: lists and maps are replaced
    Content  ///< scenes, templates and assets: like Merge, with references; an error skips only its member
};

/// A member that points to a scene object or an asset, as it is handed to a reader that can resolve it.
struct Reference {
    void* Member;
    const std::type_info& Type;  ///< what it points to
    bool IsAsset;
    bool (*Set)(void* member, Object* target);  ///< false when the target is of another type
};

/// One pass over a document. It holds the read mode and the current path, so that errors name their location.
class FieldReader {
public:
    /// `source` is the name of the file, for messages.
    explicit FieldReader(ReadMode mode, std::string source = {}) : _mode(mode), _source(std::move(source)) {}
    FieldReader(const FieldReader&) = delete;
    virtual ~FieldReader() = default;

    ReadMode Mode() const { return _mode; }
    /// Reads the members of a JSON object in document order. Unknown members are skipped, and missing ones keep their
    /// values.
    void ReadFields(const FieldTable& fields, void* record, const DataValue& data);
    /// Finds what a text in a content file refers to. Only the readers of such files can.
    virtual void Resolve(const Reference& reference, const DataValue& data);

    /// "level3.json, Panel/Play, Button._links[2]"
    std::string Place() const;
    /// Throws FormatError with the place: "expected a whole number, found the text "many"".
    [[noreturn]] void Fail(std::string_view expected, const DataValue& found) const;
    [[noreturn]] void Fail(std::string_view message) const;

    /// Adds a segment to the current path for the length of a scope.
    class Step {
    public:
        Step(FieldReader& reader, std::string_view member) : Step(reader, member, None) {}
        Step(FieldReader& reader, std::size_t index) : Step(reader, {}, index) {}
        Step(FieldReader& reader, std::string_view member, std::size_t index)
            : _reader(reader), _above(reader._last), _member(member), _index(index) {
            reader._last = this;
        }
        Step(const Step&) = delete;
        ~Step() { _reader._last = _above; }

    private:
        friend class FieldReader;
        static constexpr std::size_t None = ~std::size_t(0);

        FieldReader& _reader;
        const Step* _above;
        std::string_view _member;
        std::size_t _index;
    };

protected:
    /// Logs what is left out of a content file.
    void Skip(std::string_view message) const;
    /// Handles a member that the record lacks: in content it is a typo, elsewhere it comes from another version.
    virtual void ReadUnknown(void* record, std::string_view name, const DataValue& data);
    virtual std::string Source() const { return _source; }

private:
    ReadMode _mode;
    std::string _source;
    const Step* _last = nullptr;
};

/// Maps the originals to their copies while a tree is cloned.
class CopyMap {
public:
    void Add(const Object& original, Object& copy) { _copies[&original] = &copy; }
    /// None for what lies outside the cloned tree.
    Object* Find(const Object* original) const {
        auto found = _copies.find(original);
        return found == _copies.end() ? nullptr : found->second;
    }

private:
    std::unordered_map<const Object*, Object*> _copies;
};

}  // namespace engine
