#pragma once
#include <boost/json/value.hpp>
#include <string>
#include <string_view>

#include "game/core/Debug.h"
#include "game/net/DataBasis.h"

namespace game {

class ValueType;
template <class T>
const ValueType& ValueTypeOf();

// Converts records to and from JSON objects. The keys are the names of the fields. Logs values that don't
// match the type of their field.
namespace JsonUtility {

boost::json::object ToJson(const RecordType& type, const void* record);
bool JsonToObject(const RecordType& type, void* record, const boost::json::value& json, bool isLenient);
bool ReadMember(const ValueType& type, void* value, const boost::json::value& json, std::string_view key);

// Converts a record to a JSON object. Absent strings, lists and nested records are written as null.
template <Record T>
boost::json::object ToJson(const T& record) {
    return ToJson(RecordTypeOf<T>(), &record);
}

// Reads a record from an object. Returns false if a value doesn't match the type of its field, unless
// `isLenient` is true (see JsonReadContext).
template <Record T>
bool JsonToObject(const boost::json::value& json, T& record, bool isLenient = false) {
    record = T();
    return JsonToObject(RecordTypeOf<T>(), &record, json, isLenient);
}

// Reads the value of a single key. T is int, Text, List or any other type of a record's field.
template <class T>
bool JsonToObject(const boost::json::value& json, std::string_view key, T& value) {
    value = T();
    return ReadMember(ValueTypeOf<T>(), &value, json, key);
}

// Returns true for keys whose values must not be logged: session IDs, account identifiers, passwords, tokens
// and receipts.
bool IsSecret(std::string_view key);

// Returns JSON text for logs, with all secrets replaced by "***".
std::string ToLogText(const boost::json::value& json);

// Logs a JSON tree as a single entry with one line per value.
void DumpJson(const boost::json::value& json);

template <class... Parts>
void LogWarning(const Parts&... parts) {
    Debug::LogWarning("<color=green>", parts..., "</color>");
}

}  // namespace JsonUtility
}  // namespace game
