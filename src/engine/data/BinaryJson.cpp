/*
 * Converts between BSON bytes and `DataValue` trees with libbson. Reading recurses from `Members`
 * and `Items` through `Value`, which calls them again one level deeper for nested data. Writing
 * visits each value with a `BsonWriter` that appends it to its parent under a name, opening a
 * child document for lists and objects. Broken input ends in a FormatError, and a failed append in
 * an OverflowError. Some values come back changed: a float returns as a double, and text that is
 * no valid UTF-8 returns repaired.
 */
#include "engine/core/Errors.h"
#include "engine/data/Json.h"
#include "engine/text/Text.h"

#include <bson/bson.h>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

/// The first three groups of a GUID are stored little-endian.
Guid Swapped(Guid guid) {
    // The bytes 00 11 22 33 44 55 66 77 become 33 22 11 00 55 44 77 66, and the last eight stay.
    // Swapping twice gives the first order again, so reading and writing share this function.
    auto& bytes = guid.Bytes;
    std::reverse(bytes.begin(), bytes.begin() + 4);
    std::swap(bytes[4], bytes[5]);
    std::swap(bytes[6], bytes[7]);
    return guid;
}

class Reader {
public:
    // Keeps a view, so the text of `source` must outlive the reader.
    explicit Reader(std::string_view source) : _source(source) {}

    DataValue Read(std::span<const std::uint8_t> bytes) const {
        // The length prefix must equal the size of the whole buffer.
        bson_t document;
        if (!bson_init_static(&document, bytes.data(), bytes.size())) Fail("is broken or cut off");
        return Members(bytes.data(), bytes.size(), 1);
    }

private:
    [[noreturn]] void Fail(std::string_view problem) const {
        std::string source = _source.empty() ? "A binary document" : std::string(_source);
        throw FormatError(source.append(" ").append(problem));
    }

    bson_iter_t Begin(const std::uint8_t* data, std::size_t length, int depth) const {
        bson_iter_t at;
        // Limits the recursion, so that deeply nested input can't exhaust the stack. The outermost
        // document has depth 1, and a depth equal to the limit is still read.
        if (depth > DeepestDocument) Fail("is nested deeper than " + std::to_string(DeepestDocument));
        if (!bson_iter_init_from_data(&at, data, length)) Fail("is broken or cut off");
        return at;
    }
    void CheckEnd(const bson_iter_t& at) const {
        // `bson_iter_next` returns false at the end as well as at broken data; only the error
        // offset tells them apart. Without this check a damaged document would pass as a shorter
        // one. The offset counts from the start of the document or list being read, not of the
        // whole buffer.
        if (at.err_off != 0) Fail("is broken at byte " + std::to_string(at.err_off));
    }

    DataValue Members(const std::uint8_t* data, std::size_t length, int depth) const {
        DataValue::Object members;
        bson_iter_t at = Begin(data, length, depth);
        while (bson_iter_next(&at)) {
            std::string name = Text(bson_iter_key(&at), bson_iter_key_len(&at));
            // A repeated name is kept as a further member; `DataValue::Find` then returns the
            // first.
            members.emplace_back(std::move(name), Value(at, depth));
        }
        CheckEnd(at);
        return members;
    }
    // The keys of the list are ignored: items take the order in which they are stored.
    DataValue Items(const std::uint8_t* data, std::size_t length, int depth) const {
        DataValue::Array items;
        bson_iter_t at = Begin(data, length, depth);
        while (bson_iter_next(&at)) items.push_back(Value(at, depth));
        CheckEnd(at);
        return items;
    }

    std::string Text(const char* text, std::size_t length) const {
        // `true` accepts zero characters inside the text, which the explicit length then
        // preserves.
        if (!bson_utf8_validate(text, length, true)) Fail("has a text that is no UTF-8");
        return {text, length};
    }

    DataValue Value(const bson_iter_t& at, int depth) const {
        std::uint32_t length = 0;
        const std::uint8_t* data = nullptr;
        switch (bson_iter_type(&at)) {
            case BSON_TYPE_NULL:
            case BSON_TYPE_UNDEFINED: return {};
            case BSON_TYPE_BOOL: return bson_iter_bool(&at);
            case BSON_TYPE_INT32: return bson_iter_int32(&at);
            case BSON_TYPE_INT64: return bson_iter_int64(&at);
            case BSON_TYPE_DOUBLE: return bson_iter_double(&at);
            case BSON_TYPE_DATE_TIME: return DateTime::FromUnixMilliseconds(bson_iter_date_time(&at));
            case BSON_TYPE_UTF8: {
                const char* text = bson_iter_utf8(&at, &length);
                return Text(text, length);
            }
            case BSON_TYPE_BINARY: {
                bson_subtype_t kind;
                bson_iter_binary(&at, &kind, &length, &data);
                // Binary data other than a 16-byte UUID becomes plain bytes. Its subtype is not
                // kept, so writing it again gives the generic subtype.
                if (kind != BSON_SUBTYPE_UUID || length != 16) return DataValue::Bytes(data, data + length);
                Guid guid;
                std::copy_n(data, length, guid.Bytes.begin());
                return Swapped(guid);
            }
            case BSON_TYPE_DOCUMENT: bson_iter_document(&at, &length, &data); return Members(data, length, depth + 1);
            case BSON_TYPE_ARRAY: bson_iter_array(&at, &length, &data); return Items(data, length, depth + 1);
            // One value of another BSON type, such as an ObjectId or a regular expression, makes
            // the whole read fail.
            default: Fail("has a value of an unknown kind");
        }
    }

    std::string_view _source;
};

/// Appends one value under a name.
class BsonWriter {
public:
    // Keeps a reference and a view, so a writer should last no longer than the visit it is made
    // for.
    BsonWriter(bson_t& to, std::string_view name) : _to(to), _name(name) {}

    void operator()(std::monostate) { Check(bson_append_null(&_to, _name.data(), NameLength())); }
    void operator()(bool value) { Check(bson_append_bool(&_to, _name.data(), NameLength(), value)); }
    void operator()(std::int32_t value) { Check(bson_append_int32(&_to, _name.data(), NameLength(), value)); }
    void operator()(std::int64_t value) { Check(bson_append_int64(&_to, _name.data(), NameLength(), value)); }
    // NaN and infinity are written as 0. Floats arrive here too, by promotion: 0.1f is stored as
    // the double nearest to 0.100000001, not as 0.1.
    void operator()(double value) {
        Check(bson_append_double(&_to, _name.data(), NameLength(), std::isfinite(value) ? value : 0));
    }
    void operator()(const std::string& value) {
        std::string repaired;
        std::string_view text = Repaired(value, repaired);
        Check(bson_append_utf8(&_to, _name.data(), NameLength(), text.data(), static_cast<int>(text.size())));
    }
    void operator()(const DataValue::Bytes& value) {
        Check(bson_append_binary(&_to, _name.data(), NameLength(), BSON_SUBTYPE_BINARY, value.data(),
                                 static_cast<std::uint32_t>(value.size())));
    }
    void operator()(const Guid& value) {
        Check(bson_append_binary(&_to, _name.data(), NameLength(), BSON_SUBTYPE_UUID, Swapped(value).Bytes.data(), 16));
    }
    void operator()(const DateTime& value) {
        // BSON dates are milliseconds in UTC, hence the conversion first.
        Check(bson_append_date_time(&_to, _name.data(), NameLength(), value.ToUtc().ToUnixMilliseconds()));
    }
    void operator()(const DataValue::Array& items) {
        // `list` is built inside the parent's buffer, so nothing may be appended to `_to` until
        // the matching end call.
        bson_t list;
        Check(bson_append_array_begin(&_to, _name.data(), NameLength(), &list));
        std::size_t index = 0;
        // BSON names list items by their index: "0", "1", "2". The temporary string lives until
        // the visit has returned, as long as the writer's view needs it.
        for (const DataValue& item : items) item.Visit(BsonWriter(list, std::to_string(index++)));
        Check(bson_append_array_end(&_to, &list));
    }
    void operator()(const DataValue::Object& members) {
        bson_t object;
        Check(bson_append_document_begin(&_to, _name.data(), NameLength(), &object));
        WriteMembers(object, members);
        Check(bson_append_document_end(&_to, &object));
    }

    static void WriteMembers(bson_t& to, const DataValue::Object& members) {
        // One buffer serves all members in turn, as each name is needed only while its value is
        // written. Nested objects use the buffer of their own call.
        std::string repaired;
        // Names are stored as zero-terminated strings, so a zero inside one would cut it short;
        // `false` has it replaced.
        for (const auto& [name, value] : members) value.Visit(BsonWriter(to, Repaired(name, repaired, false)));
    }

private:
    static void Check(bool isWritten) {
        if (!isWritten) throw OverflowError("The document is too large to be written.");
    }
    /// Repairs invalid UTF-8, such as a text cut inside a character, so that the file can be read again.
    static std::string_view Repaired(std::string_view text, std::string& repaired, bool allowZero = true) {
        if (bson_utf8_validate(text.data(), text.size(), allowZero)) return text;
        repaired.clear();
        while (!text.empty()) {
            char32_t character = TakeCharacter(text);
            // A zero that is not allowed becomes U+FFFD, the replacement character: "a", zero, "b"
            // gives a name of three characters.
            Append(repaired, character == 0 && !allowZero ? 0xfffd : character);
        }
        return repaired;
    }
    int NameLength() const { return static_cast<int>(_name.size()); }

    bson_t& _to;
    std::string_view _name;
};

}  // namespace

DataValue ReadBinaryJson(std::span<const std::uint8_t> bytes, std::string_view source) {
    // No bytes at all read as null instead of failing. Even an empty object takes five bytes when
    // written: a four-byte length and the closing zero.
    if (bytes.empty()) return {};
    return Reader(source).Read(bytes);
}

std::vector<std::uint8_t> WriteBinaryJson(const DataValue& document) {
    const auto* members = document.As<DataValue::Object>();
    // Null is refused too, as the root of a BSON document has to have members.
    if (!members)
        throw InvalidOperation("A binary document is an object, not " + std::string(document.KindName()) + ".");
    // Frees the buffer on every way out, also when an append throws halfway.
    struct Output {
        bson_t Bytes;
        Output() { bson_init(&Bytes); }
        ~Output() { bson_destroy(&Bytes); }
    } out;
    BsonWriter::WriteMembers(out.Bytes, *members);
    const std::uint8_t* bytes = bson_get_data(&out.Bytes);
    // The bytes are copied into the result before `out` is destroyed.
    return {bytes, bytes + out.Bytes.len};
}

}  // namespace engine
