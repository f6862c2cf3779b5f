/*
 * Moves data between JSON text and typed memory, guided by FieldType descriptions instead of code
 * for each type. For reading, the parser reports tokens to Reader: Next finds the address a value
 * belongs to, Behind opens optionals there, and Store or Enter fills it. Open containers sit on a
 * stack, while a counter stands in for that stack inside skipped values. A recorded problem ends
 * the parse. Writer goes the opposite way, recursing through the same descriptions and appending
 * to one string.
 */
#include "platform/data/Json.h"

#include <rapidjson/error/en.h>
#include <rapidjson/reader.h>

#include <array>
#include <charconv>
#include <cmath>
#include <cstring>

#include "platform/core/Format.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/core/Utf8.h"
#include "platform/data/JsonValue.h"

namespace Platform {

namespace {

// Numbers, whole ones also written as 3.0 or 1e3.
template <class T>
bool StoreNumber(void* place, std::string_view text) {
    std::optional<T> value = ParseNumber<T>(text);
    if (!value) {
        // The direct parse failed, but the text may spell its number differently: 1e3 becomes 1000
        // for an int32_t.
        double real = ParseNumber<double>(text).value_or(NAN);
        // Above 2^53 a double no longer holds every whole number, so larger values could be
        // altered unnoticed.
        double limit = std::is_integral_v<T> ? 9007199254740992.0 : static_cast<double>(std::numeric_limits<T>::max());
        // NaN fails the comparison, which rejects text that is no number. Without a point or
        // exponent a whole number was simply out of range, as 300 is for int8_t.
        if (!(std::abs(real) <= limit) || text.find_first_of(".eE") == text.npos) return false;
        value = std::is_integral_v<T> ? ToWhole<T>(real) : static_cast<T>(real);
        // Converting back exposes any loss: 3.5 is refused for whole types, and 3e2 for int8_t,
        // which cannot hold 300.
        if (std::is_integral_v<T> && static_cast<double>(*value) != real) return false;
    }
    // Reached only after every check, so a refused text leaves the destination untouched.
    std::memcpy(place, &*value, sizeof(T));
    return true;
}

}

// Turns the kind known at run time into a C++ type. The place needs room for that type, as exactly
// its size is written. Kinds that are not numbers return false.
bool StoreNumber(void* place, FieldKind kind, std::string_view text) {
    switch (kind) {
        case FieldKind::Int8: return StoreNumber<int8_t>(place, text);
        case FieldKind::Int16: return StoreNumber<int16_t>(place, text);
        case FieldKind::Int32: return StoreNumber<int32_t>(place, text);
        case FieldKind::Int64: return StoreNumber<int64_t>(place, text);
        case FieldKind::UInt8: return StoreNumber<uint8_t>(place, text);
        case FieldKind::UInt16: return StoreNumber<uint16_t>(place, text);
        case FieldKind::UInt32: return StoreNumber<uint32_t>(place, text);
        case FieldKind::UInt64: return StoreNumber<uint64_t>(place, text);
        case FieldKind::Single: return StoreNumber<float>(place, text);
        case FieldKind::Double: return StoreNumber<double>(place, text);
        default: return false;
    }
}

namespace {

// A SAX handler that stores each value in its field as the text is parsed.
class Reader {
public:
    Reader(void* value, const FieldType& type, const JsonReading& options) : root{&type, value}, options(options) {}

    // Parses in place, destroying the text.
    bool Read(std::string text) {
        // Skips a UTF-8 byte order mark. Adding `start` to the positions below keeps them relative
        // to the whole text.
        size_t start = text.starts_with("\xEF\xBB\xBF") ? 3 : 0;
        rapidjson::InsituStringStream stream(text.data() + start);
        rapidjson::Reader reader;
        auto result = reader.Parse<rapidjson::kParseInsituFlag | rapidjson::kParseNumbersAsStringsFlag>(stream, *this);
        // A callback that returns false also makes the parser report an error, but then the
        // precise reason is already recorded and must stay. A zero byte looks like the end of the
        // stream, so a successful parse must also have reached the real end.
        if (result.IsError() && problem.empty())
            Stop(Format("{0} at byte {1}", rapidjson::GetParseError_En(result.Code()), start + result.Offset()));
        else if (!result.IsError() && start + stream.Tell() != text.size())
            Stop("a zero byte");
        return problem.empty();
    }
    const std::string& Problem() const { return problem; }
    void LogProblem() const {
        Log::Error("[json] {0}: {1}", options.source.empty() ? "a text" : options.source, problem);
    }

    // Parser callbacks.
    bool Null() {
        // Called for its side effect: in a list, null still takes up an entry with a default
        // value. Behind is not called, so an empty optional stays empty.
        Next();
        return problem.empty();
    }
    // Bools, numbers and strings all reach Store as text, so one set of conversions serves quoted
    // and unquoted values.
    bool Bool(bool value) { return Store(value ? "true" : "false", JsonValue::Kind::Bool); }
    bool RawNumber(const char* text, size_t size, bool) { return Store({text, size}, JsonValue::Kind::Number); }
    bool String(const char* text, size_t size, bool) { return Store({text, size}, JsonValue::Kind::Text); }
    bool StartObject() { return Enter(FieldKind::Record, FieldKind::Map, JsonValue::Kind::Object); }
    bool StartArray() { return Enter(FieldKind::List, FieldKind::List, JsonValue::Kind::List); }
    bool Key(const char* text, size_t size, bool) {
        // The innermost level is the container around the skipped value, so keys inside that value
        // must not touch it.
        if (passedOver) return true;
        Level& level = levels.back();
        // The view points into the buffer owned by Read, where strings are decoded in place, and
        // holds until Read returns.
        level.key = {text, size};
        if (level.fields) level.field = level.fields->Find(level.key, options.anyCase, level.next);
        return true;
    }
    bool EndObject(size_t) { return Leave(); }
    bool EndArray(size_t) { return Leave(); }
    // Never called: numbers come as text.
    bool Int(int) { return false; }
    bool Uint(unsigned) { return false; }
    bool Int64(int64_t) { return false; }
    bool Uint64(uint64_t) { return false; }
    bool Double(double) { return false; }

private:
    struct Place {
        const FieldType* type = nullptr;  // null while a value is skipped
        void* at = nullptr;
    };
    // An open container. Its address stays valid while inner levels are open, because the
    // container around it gets another entry only after they are closed.
    struct Level {
        Place place;
        const FieldList* fields = nullptr;  // of a record
        const FieldInfo* field = nullptr;   // its field that comes next
        size_t next = 0;
        std::string_view key;
    };
    // RapidJSON's default parser recurses for each nesting level, as does Writer for a tree, so
    // the depth needs a bound.
    static constexpr size_t deepest = 200;

    // Returns the destination of the next value, adding an entry to a list or map.
    Place Next() {
        if (passedOver) return {};
        if (levels.empty()) return root;
        Level& level = levels.back();
        const FieldType& type = *level.place.type;
        switch (type.kind) {
            case FieldKind::Record:
                // An unknown key has no field; the empty Place makes the caller skip its value.
                return level.field ? Place{level.field->type, level.field->In(level.place.at)} : Place{};
            case FieldKind::List: return {type.element, type.append(level.place.at)};
            case FieldKind::Json: {
                auto& tree = *static_cast<JsonValue*>(level.place.at);
                // Children of a tree are trees too, so the type stays the same. Set replaces a
                // member with the same key, so the last duplicate wins.
                return {&type, tree.IsList() ? &tree.Add({}) : &tree.Set(level.key, {})};
            }
            default: break;
        }
        if (type.key->kind == FieldKind::Text) {
            // The map reads the key through a pointer to its own key type, so the view must first
            // become a std::string.
            std::string key(level.key);
            return {type.element, type.place(level.place.at, &key)};
        }
        // Has room for every number kind. StoreNumber fills the leading bytes, and the map reads
        // its key type from the same address.
        uint64_t key = 0;
        if (StoreNumber(&key, type.key->kind, level.key)) return {type.element, type.place(level.place.at, &key)};
        Fail("the key is no number");
        return {};
    }

    // Unwraps optionals and pointers, creating their target if needed.
    static Place Behind(Place place) {
        // Loops because optionals can be nested. An existing target is reused, so members absent
        // from the text keep their values there too.
        while (place.type && place.type->kind == FieldKind::Maybe) {
            void* target = place.type->target(place.at);
            place = {place.type->element, target ? target : place.type->make(place.at)};
        }
        return place;
    }

    bool Store(std::string_view text, JsonValue::Kind given) {
        Place place = Behind(Next());
        // No type means a skipped value or a refused map key. In both cases parsing goes on
        // exactly if no problem is left.
        if (!place.type) return problem.empty();
        switch (place.type->kind) {
            case FieldKind::Text: static_cast<std::string*>(place.at)->assign(text); return true;
            case FieldKind::Json: *static_cast<JsonValue*>(place.at) = JsonValue(given, std::string(text)); return true;
            case FieldKind::Bool: {
                bool yes = text == "true" || text == "True" || text == "1";
                // Leaves the switch for the Fail below, so 2 or "yes" is refused instead of
                // counting as false.
                if (!yes && text != "false" && text != "False" && text != "0") break;
                *static_cast<bool*>(place.at) = yes;
                return true;
            }
            case FieldKind::Record:
            case FieldKind::List:
            case FieldKind::Map: {
                // Only a string can contain a quoted record, list or map; a bare number or bool is
                // refused.
                if (given != JsonValue::Kind::Text) break;
                if (text.empty()) return true;
                // For example, "[1,2]" in quotes fills a list. A second reader parses a copy of
                // the text, and its problem becomes part of this reader's reason, which adds the
                // outer path.
                Reader inner(place.at, *place.type, options);
                return inner.Read(std::string(text)) || Fail("in the text: " + inner.Problem());
            }
            default:
                if (StoreNumber(place.at, place.type->kind, text)) return true;
        }
        // The excerpt is cut to 40 bytes to keep the message short when a long string is refused.
        return Fail(Format("\"{0}\" does not fit", text.substr(0, 40)));
    }

    bool Enter(FieldKind kind, FieldKind otherKind, JsonValue::Kind given) {
        // Counts stored and skipped levels together, so deep nesting inside an ignored value is
        // stopped as well.
        if (levels.size() + passedOver >= deepest) return Stop("nested too deeply");
        Place place = Behind(Next());
        // The skipped container counts as one level itself, which its closing bracket takes off
        // again in Leave.
        if (!place.type) return ++passedOver, problem.empty();
        FieldKind wanted = place.type->kind;
        if (wanted == FieldKind::Json)
            *static_cast<JsonValue*>(place.at) = JsonValue(given);
        else if (wanted != kind && wanted != otherKind) {
            // If Fail drops the record, it counts the levels that were already open. The refused
            // container is not among them and is added here.
            bool goesOn = Fail(given == JsonValue::Kind::List ? "no list is wanted" : "no object is wanted");
            ++passedOver;
            return goesOn;
        } else if (wanted != FieldKind::Record && !options.append)
            place.type->clear(place.at);
        // Lists and maps were emptied above unless appending; a record is not, so its absent
        // members keep their values.
        levels.push_back({place, wanted == FieldKind::Record ? &place.type->fields() : nullptr});
        return true;
    }

    bool Leave() {
        // Skipped levels are always the innermost ones, so a closing bracket belongs to them until
        // the counter is back at zero.
        if (passedOver)
            --passedOver;
        else
            levels.pop_back();
        return true;
    }

    // Handles a value of the wrong type. Returns true if parsing continues without its record.
    bool Fail(std::string_view reason) {
        // Must come first, as the path in the message is built from levels that are removed below.
        Stop(reason);
        if (!options.dropBroken) return false;
        for (size_t i = levels.size(); i-- > 0;) {
            const Place& list = levels[i].place;
            // Searches outwards for the nearest list whose elements are records. Without one there
            // is nothing to drop, and the read ends.
            if (list.type->kind != FieldKind::List || list.type->element->kind != FieldKind::Record) continue;
            LogProblem();
            problem.clear();
            // Next appended the broken record, so it is the last entry.
            list.type->dropLast(list.at);
            // The dropped levels still have closing brackets to come. With a list, a record and an
            // inner record open, a bad number in the inner one leaves 3 - 0 - 1 = 2 levels to
            // skip, after which the list takes its next entry.
            passedOver += levels.size() - i - 1;
            levels.resize(i + 1);
            return true;
        }
        return false;
    }

    bool Stop(std::string_view reason) {
        // Builds the path to the problem: a bad "name" in the third row gives "2.name: " and the
        // reason. Returns false so that callers can pass it straight on to the parser.
        for (const Level& level : levels) {
            if (!problem.empty()) problem += '.';
            if (level.place.type->kind == FieldKind::List)
                problem += std::to_string(level.place.type->count(level.place.at) - 1);
            else
                problem += level.key;
        }
        if (!problem.empty()) problem += ": ";
        problem += reason;
        return false;
    }

    Place root;
    const JsonReading& options;
    std::vector<Level> levels;
    size_t passedOver = 0;  // nesting depth inside a skipped value
    // Empty means that parsing may go on, hence Fail clears it after dropping a record.
    std::string problem;
};

// Characters that need a backslash: the letter behind it, or 'u' for a number.
constexpr std::array<char, 256> escapes = [] {
    std::array<char, 256> table{};
    // Marks all control characters first; the next line then gives five of them their short forms.
    // Zero means no escape, which also holds for the bytes of multi-byte UTF-8 characters.
    for (int i = 0; i < 32; ++i) table[i] = 'u';
    table['\b'] = 'b', table['\f'] = 'f', table['\n'] = 'n', table['\r'] = 'r', table['\t'] = 't';
    table['"'] = '"', table['\\'] = '\\';
    return table;
}();

// Appends to the caller's string and keeps references to it and to the options, so both must
// outlive the writer.
class Writer {
public:
    Writer(std::string& out, const JsonWriting& options) : out(out), options(options) {}

    void Write(void* place, const FieldType& type) {
        switch (type.kind) {
            case FieldKind::Bool: out += *static_cast<bool*>(place) ? "true" : "false"; break;
            case FieldKind::Int8: Whole<int8_t>(place); break;
            case FieldKind::Int16: Whole<int16_t>(place); break;
            case FieldKind::Int32: Whole<int32_t>(place); break;
            case FieldKind::Int64: Whole<int64_t>(place); break;
            case FieldKind::UInt8: Whole<uint8_t>(place); break;
            case FieldKind::UInt16: Whole<uint16_t>(place); break;
            case FieldKind::UInt32: Whole<uint32_t>(place); break;
            case FieldKind::UInt64: Whole<uint64_t>(place); break;
            case FieldKind::Single: Real<float>(place); break;
            case FieldKind::Double: Real<double>(place); break;
            case FieldKind::Text: Text(*static_cast<std::string*>(place)); break;
            case FieldKind::Json: Tree(*static_cast<JsonValue*>(place)); break;
            case FieldKind::Record: {
                // Stays '{' until a member is written, so omitted members leave no stray comma and
                // an empty record still gets its opening brace.
                char before = '{';
                for (const FieldInfo& field : type.fields()) {
                    void* value = field.In(place);
                    if (options.omitNull && field.type->kind == FieldKind::Maybe && !field.type->target(value))
                        continue;
                    out += before;
                    // The stored key must already include its quotes and colon, since none are
                    // added here.
                    out += field.jsonKey;
                    Write(value, *field.type);
                    before = ',';
                }
                if (before == '{') out += before;
                out += '}';
                break;
            }
            case FieldKind::List: {
                out += '[';
                for (size_t i = 0, count = type.count(place); i < count; ++i) {
                    if (i) out += ',';
                    Write(type.at(place, i), *type.element);
                }
                out += ']';
                break;
            }
            case FieldKind::Map: {
                out += '{';
                for (size_t i = 0, count = type.count(place); i < count; ++i) {
                    if (i) out += ',';
                    // JSON keys must be strings. Text keys get their quotes from Text, numbers
                    // need them here.
                    bool quote = type.key->kind != FieldKind::Text;
                    if (quote) out += '"';
                    Write(const_cast<void*>(type.keyAt(place, i)), *type.key);
                    if (quote) out += '"';
                    out += ':';
                    Write(type.at(place, i), *type.element);
                }
                out += '}';
                break;
            }
            case FieldKind::Maybe:
                if (void* target = type.target(place))
                    Write(target, *type.element);
                else
                    out += "null";
        }
    }

private:
    template <class T>
    void Whole(const void* place) {
        // The longest 64-bit values take 20 characters, sign included, so the conversion cannot
        // run out of room.
        char digits[24];
        out.append(digits, std::to_chars(digits, digits + sizeof digits, *static_cast<const T*>(place)).ptr);
    }
    template <class T>
    void Real(const void* place) {
        T value = *static_cast<const T*>(place);
        size_t start = out.size();
        out += std::isfinite(value) ? NumberText(value) : "0";  // JSON cannot represent NaN or infinity
        // Searches only the part just added: 3 becomes 3.0, while 0.5 stays as it is.
        if (!options.shortFloats && out.find_first_of(".e", start) == out.npos) out += ".0";
    }
    void Text(std::string_view text) {
        // Relies on the converted text passing IsUtf8; otherwise this call would repeat itself.
        if (!IsUtf8(text)) return Text(ToUtf8(text));
        out += '"';
        // Everything before `done` is already written, so plain runs are copied in one piece. For
        // a"b, the quote at 1 writes a and \", sets `done` to 2, and the final append adds b.
        size_t done = 0;
        for (size_t i = 0; i < text.size(); ++i) {
            unsigned char c = static_cast<unsigned char>(text[i]);
            char escape = escapes[c];
            if (!escape) continue;
            out.append(text, done, i - done);
            done = i + 1;
            out += '\\';
            out += escape;
            if (escape == 'u') (out += "00") += {"0123456789abcdef"[c >> 4], "0123456789abcdef"[c & 15]};
        }
        out.append(text, done);
        out += '"';
    }
    void Tree(const JsonValue& value) {
        if (value.IsNull())
            out += "null";
        else if (value.GetKind() == JsonValue::Kind::Text)
            Text(value.As<std::string>());
        else if (value.GetKind() < JsonValue::Kind::Text)
            out += value.As<std::string>();
        else {
            out += value.IsList() ? '[' : '{';
            size_t start = out.size();
            for (const JsonValue::Member& member : value) {
                if (out.size() != start) out += ',';
                if (value.IsObject()) Text(member.key), out += ':';
                Tree(member.value);
            }
            out += value.IsList() ? ']' : '}';
        }
    }

    std::string& out;
    const JsonWriting& options;
};

}

bool ReadJson(std::string_view text, void* value, const FieldType& type, const JsonReading& options) {
    Reader reader(value, type, options);
    // Works on a copy, because parsing in place overwrites the text.
    if (reader.Read(std::string(text))) return true;
    reader.LogProblem();
    return false;
}

void AppendJson(std::string& out, const void* value, const FieldType& type, const JsonWriting& options) {
    // Write takes a mutable pointer to suit the type's accessors, but only reads the value.
    Writer(out, options).Write(const_cast<void*>(value), type);
}

}
