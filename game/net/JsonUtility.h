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

// Turns records into JSON and back, by the names of their fields. What doesn't fit is logged.
namespace JsonUtility {

boost::json::object ToJson(const RecordType& type, const void* record);
bool JsonToObject(const RecordType& type, void* record, const boost::json::value& json, bool isLenient);
bool ReadMember(const ValueType& type, void* value, const boost::json::value& json, std::string_view key);

// Absent texts, lists and records are written as null.
template <Record T>
boost::json::object ToJson(const T& record) {
    return ToJson(RecordTypeOf<T>(), &record);
}

// Fills a new record from an object; false when a value doesn't fit. Lenient reading leaves such values at
// their defaults instead.
template <Record T>
bool JsonToObject(const boost::json::value& json, T& record, bool isLenient = false) {
    record = T();
    return JsonToObject(RecordTypeOf<T>(), &record, json, isLenient);
}

// Reads one value of an object: an int, Text, List…
template <class T>
bool JsonToObject(const boost::json::value& json, std::string_view key, T& value) {
    value = T();
    return ReadMember(ValueTypeOf<T>(), &value, json, key);
}

// Keys whose values never reach a log: session, identifiers, passwords, tokens, receipts.
bool IsSecret(std::string_view key);

// JSON text for logs, without secrets.
std::string ToLogText(const boost::json::value& json);

void DumpJson(const boost::json::value& json);  // the tree, a line a value, as one entry of the log

template <class... Parts>
void LogWarning(const Parts&... parts) {
    Debug::LogWarning("<color=green>", parts..., "</color>");
}

}  // namespace JsonUtility
}  // namespace game
