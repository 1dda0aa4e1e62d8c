/*
 * Converts stored members between memory and DataValue, and copies them between objects, with one
 * type-erased class for each kind of type. Simple values go through a pair of functions, while
 * records, holders, collections and arrays handle their own shape and pass every part on to the
 * ValueType of that part, so nesting is plain recursion. The reader travels along to supply the
 * mode, which decides between adding, replacing and keeping, and the path for errors. The CopyMap
 * travels the same way through Copy, down to the references that need it.
 */
#include "engine/data/FieldTypes.h"

#include "engine/core/Errors.h"
#include "engine/maths/Color.h"
#include "engine/maths/Curve.h"
#include "engine/maths/Quaternion.h"
#include "engine/maths/Vector.h"
#include "engine/models/Palette.h"
#include "engine/text/Text.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <limits>

namespace engine {

namespace {

// Accepts every stored form of a number: true counts as 1, and text is parsed. Integers of 64 bits
// may lose their last digits beyond 2^53, which is why IntegerOf looks at them before it comes
// here.
std::optional<double> NumberOf(const DataValue& data) {
    if (auto value = data.As<double>()) return *value;
    if (auto value = data.As<float>()) return *value;
    if (auto value = data.As<std::int32_t>()) return *value;
    if (auto value = data.As<std::int64_t>()) return static_cast<double>(*value);
    if (auto value = data.As<bool>()) return *value;
    if (auto value = data.As<std::string>()) return ParseDouble(*value);
    return std::nullopt;
}

std::optional<std::int64_t> IntegerOf(const DataValue& data) {
    if (auto value = data.As<std::int32_t>()) return *value;
    if (auto value = data.As<std::int64_t>()) return *value;
    if (auto value = data.As<std::string>()) return ParseInt64(*value);
    auto number = NumberOf(data);
    // This is 2^63, one more than the largest std::int64_t, so it is excluded while -2^63 is
    // allowed. Testing before the cast matters, because converting a double outside the range is
    // undefined. 3.0 gives 3; 3.5 and NaN give nothing.
    constexpr double end = 9223372036854775808.0;
    bool fits = number && *number >= -end && *number < end && *number == std::trunc(*number);
    return fits ? std::optional(static_cast<std::int64_t>(*number)) : std::nullopt;
}

std::int64_t ReadInteger(const DataValue& data, FieldReader& reader, std::int64_t min, std::int64_t max) {
    auto value = IntegerOf(data);
    if (!value) reader.Fail("a whole number", data);
    // Callers narrow the result with a plain cast and rely on this test: 300 for a std::uint8_t
    // fails here instead of turning into 44.
    if (*value < min || *value > max)
        reader.Fail("a whole number from " + std::to_string(min) + " to " + std::to_string(max), data);
    return *value;
}

double ReadNumber(const DataValue& data, FieldReader& reader) {
    auto value = NumberOf(data);
    // NaN and infinities are refused as well, so a stored double or float that was read is finite.
    if (!value || !std::isfinite(*value)) reader.Fail("a number", data);
    return *value;
}

/// Values that copy by assignment, read and written by two functions.
template <class T, T (*ReadValue)(const DataValue&, FieldReader&), DataValue (*WriteValue)(const T&)>
class SimpleType final : public ValueType {
public:
    // A failing ReadValue throws before the assignment, so the member keeps its old value.
    void Read(void* value, const DataValue& data, FieldReader& reader) const override {
        *static_cast<T*>(value) = ReadValue(data, reader);
    }
    void Write(const void* value, DataValue& data) const override { data = WriteValue(*static_cast<const T*>(value)); }
    void Copy(void* to, const void* from, const CopyMap&) const override {
        *static_cast<T*>(to) = *static_cast<const T*>(from);
    }
};

template <class T, class Stored>
DataValue WriteAs(const T& value) {
    return static_cast<Stored>(value);
}

template <class T>
T ReadIntegerAs(const DataValue& data, FieldReader& reader) {
    // The limits of each type used here fit into std::int64_t, including 4294967295 for
    // std::uint32_t.
    return static_cast<T>(ReadInteger(data, reader, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
}

bool ReadFlag(const DataValue& data, FieldReader& reader) {
    const auto* text = data.As<std::string>();
    if (text && EqualsIgnoringCase(*text, "true")) return true;
    if (text && EqualsIgnoringCase(*text, "false")) return false;
    // Other values count as numbers, text included: "1" and 0.5 are true, 0 is false.
    auto number = NumberOf(data);
    if (!number) reader.Fail("true or false", data);
    return *number != 0;
}

float ReadFloat(const DataValue& data, FieldReader& reader) {
    double value = ReadNumber(data, reader);
    // Must come before the cast, since 1e39 is a finite double but has no finite float.
    if (std::abs(value) > std::numeric_limits<float>::max()) reader.Fail("a number of 32 bits", data);
    return static_cast<float>(value);
}

std::string ReadText(const DataValue& data, FieldReader& reader) {
    // Null is an empty text, whereas the numeric readers fail on it.
    if (data.IsNull()) return {};
    auto text = data.ToText();
    if (!text) reader.Fail("a text", data);
    return *std::move(text);
}

Guid ReadGuid(const DataValue& data, FieldReader& reader) {
    if (auto value = data.As<Guid>()) return *value;
    Guid guid;
    // The test for text comes first, so that TryParse is not given a null pointer.
    if (auto text = data.As<std::string>(); !text || !Guid::TryParse(*text, guid)) reader.Fail("an identifier", data);
    return guid;
}

DateTime ReadDate(const DataValue& data, FieldReader& reader) {
    if (auto value = data.As<DateTime>()) return *value;
    DateTime date;
    if (auto text = data.As<std::string>(); !text || !DateTime::TryParse(*text, date)) reader.Fail("a date", data);
    return date;
}

DataValue ReadAny(const DataValue& data, FieldReader&) { return data; }

/// Numbers named by one letter each, written as {"x":1,"y":2}. A person may also write [1, 2], or one number for all.
template <class Number>
class NumbersType : public ValueType {
public:
    explicit constexpr NumbersType(std::string_view letters) : _letters(letters) {}

    // Components are gathered in a local array and stored together at the end. If the second item
    // of [1, "x"] fails, the first has not changed the value either.
    void Read(void* value, const DataValue& data, FieldReader& reader) const override {
        auto* numbers = static_cast<Number*>(value);
        // Four is the limit for the number of letters; a longer set would run past this array.
        std::array<Number, 4> fresh{};
        // In content, omitted components keep their values; in a save they were 0.
        if (reader.Mode() == ReadMode::Content) std::copy_n(numbers, _letters.size(), fresh.begin());
        // A shorter list fills the leading components: [5] for "xyz" gives 5, 0, 0 in Load and
        // Merge, and in Content changes only x. A longer list matches no branch and fails.
        if (auto items = data.As<DataValue::Array>(); items && items->size() <= _letters.size()) {
            for (std::size_t i = 0; i < items->size(); ++i) ReadOne(fresh[i], (*items)[i], reader);
        } else if (auto members = data.As<DataValue::Object>()) {
            for (const auto& [name, item] : *members) {
                // The length test is needed because find() searches for substrings: "xy" or an
                // empty name would otherwise be found at index 0. Names that match no letter are
                // passed over without a message.
                std::size_t index = name.size() == 1 ? _letters.find(name) : std::string_view::npos;
                if (index != std::string_view::npos) ReadOne(fresh[index], item, reader);
            }
        } else if (reader.Mode() == ReadMode::Content && data.IsNumber()) {
            ReadOne(fresh[0], data, reader);
            // One number fills all components, so 2 becomes 2, 2, 2. For a colour this includes
            // alpha.
            fresh.fill(fresh[0]);
        } else {
            reader.Fail(std::to_string(_letters.size()) + " numbers", data);
        }
        // Only as many numbers as there are letters are stored, or a Vector2 would be written past
        // its end.
        std::copy_n(fresh.begin(), _letters.size(), numbers);
    }
    void Write(const void* value, DataValue& data) const override {
        DataValue::Object members;
        for (std::size_t i = 0; i < _letters.size(); ++i)
            members.emplace_back(std::string(1, _letters[i]), DataValue(static_cast<const Number*>(value)[i]));
        data = std::move(members);
    }
    void Copy(void* to, const void* from, const CopyMap&) const override {
        std::copy_n(static_cast<const Number*>(from), _letters.size(), static_cast<Number*>(to));
    }

protected:
    ~NumbersType() = default;

private:
    // Going through the component's own type brings its checks along: 1.5 is refused for a
    // Vector2Int.
    static void ReadOne(Number& number, const DataValue& data, FieldReader& reader) {
        ValueTypeOf<Number>().Read(&number, data, reader);
    }
    std::string_view _letters;
};

template <class Number>
class VectorType final : public NumbersType<Number> {
    using NumbersType<Number>::NumbersType;
};

/// Also "#RRGGBB" and "#RRGGBBAA".
class ColorType final : public NumbersType<float> {
public:
    constexpr ColorType() : NumbersType("rgba") {}
    void Read(void* value, const DataValue& data, FieldReader& reader) const override {
        const auto* text = data.As<std::string>();
        if (!text) return NumbersType::Read(value, data, reader);
        // Content looks text up with FindColor, while the other modes accept only what
        // Color::FromHex does. Data that is not text is read as components.
        auto color = reader.Mode() == ReadMode::Content ? FindColor(*text) : Color::FromHex(*text);
        if (!color) reader.Fail("a colour", data);
        *static_cast<Color*>(value) = *color;
    }
};

/// Also three angles in degrees.
class QuaternionType final : public NumbersType<float> {
public:
    constexpr QuaternionType() : NumbersType("xyzw") {}
    void Read(void* value, const DataValue& data, FieldReader& reader) const override {
        const auto* items = data.As<DataValue::Array>();
        // Exactly three items mean angles, so [0, 90, 0] is a rotation and not x, y and z with w
        // left out. Objects and lists of other lengths are read as components.
        if (!items || items->size() != 3) return NumbersType::Read(value, data, reader);
        Vector3 degrees;
        ValueTypeOf<Vector3>().Read(&degrees, data, reader);
        *static_cast<Quaternion*>(value) = Quaternion::Euler(degrees);
    }
};

/// A list of keys, each [time, value, slope in, slope out]; slopes may be left out.
Curve ReadCurve(const DataValue& data, FieldReader& reader) {
    std::vector<Curve::Key> keys;
    // Null yields a curve without keys, because ItemsOf treats it as an empty list.
    for (const DataValue& item : ItemsOf(data, reader)) {
        Vector4 key;
        ValueTypeOf<Vector4>().Read(&key, item, reader);
        // The four components stand for time, value, slope in and slope out. In Load and Merge,
        // [0, 1] therefore gets slopes of 0.
        keys.push_back({key.x, key.y, key.z, key.w});
    }
    return Curve(std::move(keys));
}

DataValue WriteCurve(const Curve& curve) {
    DataValue::Array keys;
    for (const Curve::Key& key : curve.Keys()) keys.push_back(DataValue::Array{key.Time, key.Value, key.In, key.Out});
    return keys;
}

}  // namespace

// The components are contiguous in memory.
static_assert(sizeof(Vector2) == 8 && sizeof(Vector2Int) == 8 && sizeof(Vector3) == 12 && sizeof(Vector4) == 16);
// NumbersType casts the address of such a value to its first number and indexes from there, so an
// added member or padding must stop the build.
static_assert(sizeof(Quaternion) == 16 && sizeof(Color) == 16);

// The variable has to be called `type`, as the body returns it. The declaration is variadic
// because its template arguments contain commas. Being constexpr, the object is ready before any
// dynamic initialisation that may ask for it.
#define VALUE_TYPE(Type, ...)              \
    template <>                            \
    const ValueType& ValueTypeOf<Type>() { \
        static constexpr __VA_ARGS__;      \
        return type;                       \
    }
// The second argument of WriteAs is the form handed to DataValue. std::uint32_t goes out as 64
// bits because its upper half does not fit std::int32_t; the reference forms avoid an extra copy
// before the DataValue is made.
VALUE_TYPE(bool, SimpleType<bool, ReadFlag, WriteAs<bool, bool>> type)
VALUE_TYPE(std::uint8_t, SimpleType<std::uint8_t, ReadIntegerAs, WriteAs<std::uint8_t, std::int32_t>> type)
VALUE_TYPE(std::int32_t, SimpleType<std::int32_t, ReadIntegerAs, WriteAs<std::int32_t, std::int32_t>> type)
VALUE_TYPE(std::uint32_t, SimpleType<std::uint32_t, ReadIntegerAs, WriteAs<std::uint32_t, std::int64_t>> type)
VALUE_TYPE(std::int64_t, SimpleType<std::int64_t, ReadIntegerAs, WriteAs<std::int64_t, std::int64_t>> type)
VALUE_TYPE(float, SimpleType<float, ReadFloat, WriteAs<float, float>> type)
VALUE_TYPE(double, SimpleType<double, ReadNumber, WriteAs<double, double>> type)
VALUE_TYPE(std::string, SimpleType<std::string, ReadText, WriteAs<std::string, const std::string&>> type)
VALUE_TYPE(Guid, SimpleType<Guid, ReadGuid, WriteAs<Guid, Guid>> type)
VALUE_TYPE(DateTime, SimpleType<DateTime, ReadDate, WriteAs<DateTime, DateTime>> type)
VALUE_TYPE(Curve, SimpleType<Curve, ReadCurve, WriteCurve> type)
VALUE_TYPE(DataValue, SimpleType<DataValue, ReadAny, WriteAs<DataValue, const DataValue&>> type)
VALUE_TYPE(Vector2, VectorType<float> type{"xy"})
VALUE_TYPE(Vector2Int, VectorType<std::int32_t> type{"xy"})
VALUE_TYPE(Vector3, VectorType<float> type{"xyz"})
VALUE_TYPE(Vector4, VectorType<float> type{"xyzw"})
VALUE_TYPE(Quaternion, QuaternionType type)
VALUE_TYPE(Color, ColorType type)
#undef VALUE_TYPE

const DataValue::Array& ItemsOf(const DataValue& data, FieldReader& reader) {
    // Static because a reference to it is returned and must outlive the call.
    static const DataValue::Array none;
    const auto* items = data.As<DataValue::Array>();
    if (!items && !data.IsNull()) reader.Fail("a list", data);
    return items ? *items : none;
}

const DataValue::Object& MembersOf(const DataValue& data, FieldReader& reader) {
    static const DataValue::Object none;
    const auto* members = data.As<DataValue::Object>();
    if (!members && !data.IsNull()) reader.Fail("an object", data);
    return members ? *members : none;
}

// Records.

void RecordType::Read(void* value, const DataValue& data, FieldReader& reader) const {
    // A value record starts from its defaults outside Content, so members that the document omits
    // do not keep old values.
    bool isWhole = _facts.IsValue && reader.Mode() != ReadMode::Content;
    // Null resets an ordinary record to its defaults. It is an error for value records and for
    // types that cannot be reset, such as components and assets.
    if (data.IsNull() && (_facts.IsValue || !_facts.Reset)) reader.Fail("an object", data);
    // The reset waits for a real object: data of a wrong kind fails in ReadFields with the record
    // still intact.
    if (data.IsNull() || (isWhole && data.Is<DataValue::Object>())) _facts.Reset(value);
    // The first use of a type builds its table from the record at hand, and later records share
    // that table, so `value` must be a live object of the type.
    if (!data.IsNull()) reader.ReadFields(Fields(value), value, data);
    // Runs after a null reset too, and in Content even when some members were skipped, so it can't
    // count on every member having been read. An error that leaves ReadFields prevents it.
    if (_facts.AfterRead) _facts.AfterRead(value);
}

void RecordType::Write(const void* value, DataValue& data) const {
    // The hook may change the record although it came in as const, so the record must not be a
    // constant object.
    if (_facts.BeforeWrite) _facts.BeforeWrite(const_cast<void*>(value));
    const auto& fields = Fields(value).All();
    DataValue::Object members;
    members.reserve(fields.size());
    for (const Field& field : fields) {
        if (field.IsAssetOnly) continue;
        DataValue& member = members.emplace_back(field.Name, DataValue()).second;
        // Fields without a type have no stored member behind them, and their value is worked out
        // now.
        if (field.Type)
            field.Type->Write(field.In(value), member);
        else
            member = field.Compute(field.In(value));
        // An empty holder leaves the member null, and the member just added is the last one, so
        // pop_back() removes exactly that.
        if (field.IsOmittedWhenNone && member.IsNull()) members.pop_back();
    }
    data = std::move(members);
}

void RecordType::Copy(void* to, const void* from, const CopyMap& copies) const {
    // Computed fields are passed over, but asset-only fields are copied although Write leaves them
    // out. Neither BeforeWrite nor AfterRead is called.
    for (const Field& field : Fields(from).All())
        if (field.Type) field.Type->Copy(field.In(to), field.In(from), copies);
}

// Enumerations.

void EnumType::Read(void* value, const DataValue& data, FieldReader& reader) const {
    const auto* text = data.As<std::string>();
    const EnumNames* names = _names();
    // Names come first; text that is no name may still be a number, such as "2". A number needs no
    // name to be accepted.
    auto number = text && names ? names->ValueOf(*text) : std::nullopt;
    if (!number) number = IntegerOf(data);
    // Write stores 32 bits, so a number like 5000000000 is refused here.
    if (!number || *number != static_cast<std::int32_t>(*number)) reader.Fail("a member of the enumeration", data);
    std::memcpy(value, &*number, _size);  // all supported devices are little-endian
}

void EnumType::Write(const void* value, DataValue& data) const {
    // Must start at 0, because a smaller enumeration fills only the low bytes. A one-byte member
    // of -1 is written as 255, and reading 255 restores the same byte.
    std::int32_t number = 0;
    std::memcpy(&number, value, std::min(_size, sizeof(number)));
    data = number;
}

void EnumType::Copy(void* to, const void* from, const CopyMap&) const { std::memcpy(to, from, _size); }

// Nullable values.

void HolderType::Read(void* value, const DataValue& data, FieldReader& reader) const {
    if (data.IsNull()) return _facts.Clear(value);
    // An item that exists is read in place, so a record can keep the members a document omits.
    // Make would replace it by a new one and is called only for an empty holder.
    void* item = _facts.Get(value);
    _facts.Item().Read(item ? item : _facts.Make(value), data, reader);
}

void HolderType::Write(const void* value, DataValue& data) const {
    // An empty holder leaves `data` untouched, which RecordType::Write relies on to recognise a
    // null member.
    if (const void* item = _facts.Get(const_cast<void*>(value))) _facts.Item().Write(item, data);
}

void HolderType::Copy(void* to, const void* from, const CopyMap& copies) const {
    // The record is copied, not shared.
    _facts.Clear(to);
    // The two holders must be different ones: if they were the same, clearing the target would
    // already have emptied the source.
    if (const void* item = _facts.Get(const_cast<void*>(from))) _facts.Item().Copy(_facts.Make(to), item, copies);
}

// Lists, sets and maps.

void CollectionType::Read(void* value, const DataValue& data, FieldReader& reader) const {
    // Load adds to what the constructor put there, but null goes on to the replacement below and
    // empties the collection.
    if (reader.Mode() == ReadMode::Load && !data.IsNull()) return AddAll(value, data, reader);
    auto fill = [&](void* fresh) { AddAll(fresh, data, reader); };
    // The new collection takes the old one's place only after it was filled, so an error in an
    // item leaves the old one as it was. std::ref keeps std::function from copying the lambda,
    // which outlives the call.
    _facts.Replace(value, std::ref(fill));
}

void CollectionType::AddAll(void* collection, const DataValue& data, FieldReader& reader) const {
    if (_facts.Key)
        for (const auto& [name, value] : MembersOf(data, reader)) {
            FieldReader::Step step(reader, name);
            auto fill = [&, &name = name, &value = value](void* key, void* item) {
                // Document keys are text, so the key's type converts them: "7" becomes 7 for a map
                // with whole-number keys. When two names give the same key, the later item wins.
                _facts.Key().Read(key, DataValue(name), reader);
                _facts.Item().Read(item, value, reader);
            };
            _facts.Add(collection, std::ref(fill));
        }
    else
        for (std::size_t index = 0; const DataValue& value : ItemsOf(data, reader)) {
            FieldReader::Step step(reader, index++);
            // Add decides where the item lives while it is read: a list offers its new last
            // element, a set a temporary that is inserted afterwards, so duplicates disappear
            // there.
            auto fill = [&](void*, void* item) { _facts.Item().Read(item, value, reader); };
            _facts.Add(collection, std::ref(fill));
        }
}

void CollectionType::Write(const void* value, DataValue& data) const {
    const ValueType& type = _facts.Item();
    DataValue::Array items;
    DataValue::Object members;
    auto write = [&](const void* key, const void* item) {
        // Lists and sets visit with a null key, and their items go to the array instead of the
        // object.
        if (!key) return type.Write(item, items.emplace_back());
        DataValue name;
        _facts.Key().Write(key, name);
        // A key is first written by its own type and then turned into text, so 7 becomes the name
        // "7".
        type.Write(item, members.emplace_back(name.ToText().value_or(""), DataValue()).second);
    };
    _facts.ForEach(value, std::ref(write));
    // The kind depends on the type and not on the contents: an empty map is written as an object
    // and an empty list as an array, never as null.
    data = _facts.Key ? DataValue(std::move(members)) : DataValue(std::move(items));
}

void CollectionType::Copy(void* to, const void* from, const CopyMap& copies) const {
    // Three callbacks work together: Replace supplies a fresh collection, ForEach walks the
    // source, and Add makes room for each item. Items are copied by their own type rather than
    // assigned, so that references inside them can be redirected to the copies.
    auto fill = [&](void* fresh) {
        auto copy = [&](const void* key, const void* item) {
            auto add = [&](void* newKey, void* newItem) {
                if (key) _facts.Key().Copy(newKey, key, copies);
                _facts.Item().Copy(newItem, item, copies);
            };
            _facts.Add(fresh, std::ref(add));
        };
        _facts.ForEach(from, std::ref(copy));
    };
    _facts.Replace(to, std::ref(fill));
}

// Arrays.

void ArrayType::Read(void* value, const DataValue& data, FieldReader& reader) const {
    const auto& items = ItemsOf(data, reader);
    // Comes after ItemsOf, so data that is not a list fails before anything is lost. It applies in
    // every mode, and null therefore leaves an array of defaults.
    _facts.Reset(value);
    for (std::size_t i = 0; i < items.size(); ++i) {
        FieldReader::Step step(reader, i);
        // Tested inside the loop so that the error names the first surplus item. With room for
        // three, [1, 2, 3, 4] stores three items and then fails at [3].
        if (i == _facts.Count) reader.Fail("there are more items than the array has room for");
        _facts.Item().Read(static_cast<char*>(value) + i * _facts.ItemSize, items[i], reader);
    }
}

void ArrayType::Write(const void* value, DataValue& data) const {
    // All items are written, whether or not they differ from their defaults.
    DataValue::Array items(_facts.Count);
    for (std::size_t i = 0; i < _facts.Count; ++i)
        _facts.Item().Write(static_cast<const char*>(value) + i * _facts.ItemSize, items[i]);
    data = std::move(items);
}

void ArrayType::Copy(void* to, const void* from, const CopyMap& copies) const {
    for (std::size_t i = 0; i < _facts.Count; ++i)
        _facts.Item().Copy(static_cast<char*>(to) + i * _facts.ItemSize,
                           static_cast<const char*>(from) + i * _facts.ItemSize, copies);
}

// References.

void ReferenceType::Read(void* value, const DataValue& data, FieldReader& reader) const {
    // The result of Set is of no use here: it stores the null but returns false, as no target was
    // found. Anything else is left to the reader, and the basic FieldReader refuses it.
    if (data.IsNull())
        _facts.Set(value, nullptr);
    else
        reader.Resolve({value, *_facts.Type, _facts.IsAsset, _facts.Set}, data);
}

// References are not written, so the value stays as the caller prepared it: null for a member of a
// record or an item of a list.
void ReferenceType::Write(const void*, DataValue&) const {}

void ReferenceType::Copy(void* to, const void* from, const CopyMap& copies) const {
    Object* original = _facts.Get(from);
    // A target within the cloned tree is exchanged for its copy, and one outside stays shared. The
    // map must hold the whole tree before members are copied, or a missing object would pass for
    // an outside one. A null reference is not found either and stays null.
    Object* copy = copies.Find(original);
    _facts.Set(to, copy ? copy : original);
}

}  // namespace engine
