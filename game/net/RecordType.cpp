/*
 * Converts records to and from JSON, compares them and prints them, guided by tables of fields
 * instead of code for each record type. RecordType goes through its fields, adds each offset to
 * the address of the record and passes the resulting pointer to the ValueType of the field. Nested
 * records and lists call back into the same functions for their contents, so the recursion follows
 * the structure of the data. JsonReadContext is handed down along the way, and its isLenient flag
 * decides whether a mismatch ends the reading.
 */
#include "game/net/RecordType.h"

#include <boost/json/serialize.hpp>
#include <cmath>

#include "game/net/JsonUtility.h"

namespace game {
namespace {

// Names only the innermost field, because the source stays the same at all depths. A bad type in a
// home banner is thus reported as " at MessageGetHomeInfo.type", without home_banners.
std::string LocationOf(const JsonReadContext& context) {
    return context.source.empty() ? "" : Join(" at ", context.source, ".", context.field);
}

}  // namespace

namespace values {

// Doesn't touch the value, so callers must set the default themselves before or after this call.
// The result is the same whether or not logging is on.
bool ToleratesMismatch(const boost::json::value& json, const JsonReadContext& context,
                       std::string_view type) {
    if (Debug::isOutputLog) {
        const bool isSecret = JsonUtility::IsSecret(context.field);
        // Secrets are recognized by the name of the field and masked before the text is built.
        // Other values are cut to 200 characters to keep the log short.
        const std::string data = isSecret ? "***" : JsonUtility::ToLogText(json).substr(0, 200);
        JsonUtility::LogWarning("JsonToObject not match primitive type. needType=", type, " data=[", data,
                                "]", LocationOf(context));
    }
    return context.isLenient;
}

void LogReadWarning(const JsonReadContext& context, std::string_view problem, std::string_view type,
                    std::string_view key) {
    if (!Debug::isOutputLog) return;
    JsonUtility::LogWarning("JsonToObject: ", problem, key.empty() ? "" : "=", key, " type=", type,
                            LocationOf(context));
}

// Rounds fractions to the nearest integer, and halves to the nearest even integer.
bool ReadInteger(const boost::json::value& json, const JsonReadContext& context, std::string_view type,
                 std::int64_t lowest, std::int64_t highest, std::int64_t& result) {
    result = 0;
    // Boost.JSON parses integers above the 64-bit signed maximum as uint64. They match none of the
    // accepted kinds and end in the last branch as a mismatch.
    if (json.is_int64()) {
        result = json.get_int64();
    } else if (json.is_double()) {
        constexpr double limit = 9.2e18;  // slightly less than the largest 64-bit integer
        // With the default rounding mode, 2.5 becomes 2 and 3.5 becomes 4.
        const double rounded = std::nearbyint(json.get_double());
        // Must precede the cast, which is undefined for values that don't fit. NaN also fails this
        // comparison.
        const bool fits = std::abs(rounded) < limit;
        if (!fits) return ToleratesMismatch(json, context, type);
        result = static_cast<std::int64_t>(rounded);
    } else if (json.is_bool()) {
        result = json.get_bool();
    } else if (json.is_null()) {
        LogReadWarning(context, "value-type json is null", type);
    } else {
        return ToleratesMismatch(json, context, type);
    }

    // The limits are those of the field's type. For a 32-bit field, 3000000000 is above
    // 2147483647, so strict reading fails and lenient reading stores 0. Without the reset, the
    // lenient caller would cast the number that is too large.
    if (result >= lowest && result <= highest) return true;
    result = 0;
    return ToleratesMismatch(json, context, type);
}

// Leaves result unchanged for null and for mismatches, so the caller must initialize it to 0, as
// NumberType::Read does.
bool ReadFloat(const boost::json::value& json, const JsonReadContext& context, std::string_view type,
               double& result) {
    if (json.is_null())
        LogReadWarning(context, "value-type json is null", type);
    else if (json.is_bool())
        result = json.get_bool();
    else if (json.is_number())
        result = json.to_number<double>();
    else
        return ToleratesMismatch(json, context, type);
    return true;
}

bool TextType::Read(void* value, const boost::json::value& json, const JsonReadContext& context) const {
    auto& text = *static_cast<Text*>(value);
    if (const boost::json::string* content = json.if_string()) {
        text = std::string_view(*content);
        return true;
    }

    // Null is accepted without a warning in both modes. In lenient mode, a number such as 12 makes
    // the text absent and isn't converted to "12". In strict mode, the old text remains.
    const bool isAccepted = json.is_null() || ToleratesMismatch(json, context, name);
    if (isAccepted) text = Text();
    return isAccepted;
}

boost::json::value TextType::Write(const void* value) const {
    auto& text = *static_cast<const Text*>(value);
    if (!text.HasValue()) return nullptr;
    return boost::json::string(text);
}

bool TextType::Equals(const void* left, const void* right) const {
    auto &a = *static_cast<const Text*>(left), &b = *static_cast<const Text*>(right);
    // Checks HasValue too, so that an absent text, which is written as null, never equals an empty
    // one.
    return a == b && a.HasValue() == b.HasValue();
}

// Prints the elements of lists and maps in quotes, but the fields of records without quotes.
void TextType::Print(const void* value, std::string& text, bool isField) const {
    auto& content = *static_cast<const Text*>(value);
    if (!content.HasValue())
        text += "(null)";
    else
        text += isField ? std::string(content) : '"' + content + '"';
}

bool NestedTypeBase::Read(void* value, const boost::json::value& json, const JsonReadContext& context) const {
    if (json.is_null()) {
        MakeAbsent(value);
        return true;
    }
    // CreateRecord puts a new record into the pointer, so copies that share the old record don't
    // change. If reading then fails, the pointer keeps the partly filled record.
    if (json.is_object()) return Type().Read(CreateRecord(value), json, context);
    // Fails even in lenient mode and leaves the old value. The enclosing record or list decides
    // whether to go on.
    LogReadWarning(context, "class data is not IDictionary", name);
    return false;
}

boost::json::value NestedTypeBase::Write(const void* value) const {
    if (const void* record = RecordIn(value)) return Type().Write(record);
    return nullptr;
}

bool NestedTypeBase::Equals(const void* left, const void* right) const {
    const void *a = RecordIn(left), *b = RecordIn(right);
    // Equal pointers cover a shared record and two absent ones. Otherwise both must be present,
    // and their contents are compared.
    return a == b || (a && b && Type().Equals(a, b));
}

void NestedTypeBase::Print(const void* value, std::string& text, bool) const {
    if (const void* record = RecordIn(value))
        Type().Print(record, text);
    else
        text += "(null)";
}

bool ListTypeBase::Read(void* value, const boost::json::value& json, const JsonReadContext& context) const {
    if (json.is_null()) {
        MakeAbsent(value);
        return true;
    }
    const boost::json::array* array = json.if_array();
    if (!array) {
        LogReadWarning(context, "array data is not IList", name);
        return false;
    }

    const ValueType& type = ElementType();
    const bool holdsRecords = dynamic_cast<const NestedTypeBase*>(&type);
    // Discards old elements, so reading into a used list replaces its contents instead of
    // appending to them.
    MakeEmpty(value, array->size());
    for (std::size_t index = 0; index < array->size(); ++index) {
        const boost::json::value& item = (*array)[index];
        // Skip null items, because code that iterates over records doesn't expect them.
        const bool isSkipped = holdsRecords && (item.is_null() || (context.isLenient && !item.is_object()));
        // Skipped items leave no gap: a record, null and another record give two elements, the
        // second from index 2 of the JSON array. The index in the warning is that of the JSON
        // array.
        if (!isSkipped) {
            // The element is added before it is read, so in lenient mode it stays in the list even
            // if reading fails. In a list of lists, a wrong item thus becomes an absent list, and
            // the later ones keep their positions.
            void* element = AddElement(value);
            if (type.Read(element, item, context)) continue;
            if (!context.isLenient) return false;
        }
        LogReadWarning(context, "wrong list item index", name, std::to_string(index));
    }
    return true;
}

boost::json::value ListTypeBase::Write(const void* value) const {
    Elements elements = ElementsOf(value);
    // An absent list becomes null and an empty one [], so Read can restore the difference.
    if (!elements.isPresent) return nullptr;

    boost::json::array array;
    array.reserve(elements.count);
    for (std::size_t i = 0; i < elements.count; ++i) array.push_back(ElementType().Write(elements.At(i)));
    return array;
}

bool ListTypeBase::Equals(const void* left, const void* right) const {
    const Elements a = ElementsOf(left);
    const Elements b = ElementsOf(right);
    // Equal counts are required before the loop, which uses the same index for both lists.
    if (a.isPresent != b.isPresent || a.count != b.count) return false;

    for (std::size_t i = 0; i < a.count; ++i)
        if (!ElementType().Equals(a.At(i), b.At(i))) return false;
    return true;
}

// A list of 7 and 9 is printed as "< [0]=7, [1]=9 >".
void ListTypeBase::Print(const void* value, std::string& text, bool) const {
    Elements elements = ElementsOf(value);
    if (!elements.isPresent) {
        text += "(null)";
        return;
    }

    text += "< ";
    for (std::size_t i = 0; i < elements.count; ++i) {
        text += (i > 0 ? ", [" : "[") + std::to_string(i) + "]=";
        ElementType().Print(elements.At(i), text, false);
    }
    text += " >";
}

}  // namespace values

bool RecordType::Read(void* record, const boost::json::value& json, const JsonReadContext& context) const {
    const boost::json::object* object = json.if_object();
    if (!object) {
        values::LogReadWarning(context, "class data is not IDictionary", name);
        return false;
    }

    auto next = object->begin();
    for (const Field& field : fields) {
        // Replies usually contain the keys in the order of the fields, so the next key is checked first.
        const bool isNextKey = next != object->end() && next->key() == field.name;
        const auto found = isNextKey ? next : object->find(field.name);

        void* value = static_cast<char*>(record) + field.offset;
        const JsonReadContext fieldContext{context.isLenient, context.source, field.name};
        bool isRead = false;
        if (found != object->end()) {
            isRead = field.type->Read(value, found->value(), fieldContext);
            // Continues after the key just found, so one key out of order doesn't spoil the quick
            // check for those that follow it. If a key is missing, next stays: with fields a, b, c
            // and keys a, c, the search for b fails, and c still matches at once.
            next = found + 1;
        } else {
            values::LogReadWarning(fieldContext, "not found key", field.type->name, field.name);
            // Passes the whole enclosing object, because some types look for their contents there.
            isRead = field.type->ReadMissing(value, json, fieldContext);
        }
        if (isRead) continue;

        JsonUtility::LogWarning("JsonToObject: wrong class field value name=", name, ".", field.name,
                                " type=", field.type->name, LocationOf(fieldContext));
        // Strict reading stops here, and the remaining fields keep their previous values. Lenient
        // reading goes on and still returns true at the end.
        if (!context.isLenient) return false;
    }
    return true;
}

boost::json::object RecordType::Write(const void* record) const {
    boost::json::object object;
    object.reserve(fields.size());
    // Writes the keys in the order of the fields, which is the order that Read checks first.
    for (const Field& field : fields)
        object.emplace(field.name, field.type->Write(static_cast<const char*>(record) + field.offset));
    return object;
}

bool RecordType::Equals(const void* left, const void* right) const {
    for (const Field& field : fields)
        if (!field.type->Equals(static_cast<const char*>(left) + field.offset,
                                static_cast<const char*>(right) + field.offset))
            return false;
    return true;
}

void RecordType::Print(const void* record, std::string& text) const {
    text += std::string(name) + "{\n";
    for (const Field& field : fields) {
        // Compares addresses, so the loop variable must remain a reference to the element in
        // fields.
        const bool isFirst = &field == &fields.front();
        if (!isFirst) text += ",\n";
        text += "    " + std::string(field.name) + "=";
        // Hides the whole value, including a nested record or list, if the name of its field is
        // secret.
        if (JsonUtility::IsSecret(field.name))
            text += "***";
        else
            field.type->Print(static_cast<const char*>(record) + field.offset, text, true);
    }
    text += "\n}";
}

}  // namespace game
