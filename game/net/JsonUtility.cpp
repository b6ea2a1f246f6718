/*
 * Carries records to and from JSON and turns JSON trees into log text. The conversion functions
 * only forward to the RecordType or ValueType they are given, which does the reading, writing,
 * comparing and printing. ToLogText and DumpJson first pass the tree through WithoutSecrets, which
 * masks a copy, so the caller's tree keeps its values. Dump and DumpEntry then call each other to
 * walk that copy level by level.
 */
#include "game/net/JsonUtility.h"

#include <algorithm>
#include <boost/json.hpp>

#include "game/core/DumpLog.h"
#include "game/net/RecordType.h"

namespace game {

// Both pointers must refer to records of the type that `type` describes, because a void pointer
// carries no type to check.
bool Utility::AllFieldsEquals(const RecordType& type, const void* left, const void* right) {
    return type.Equals(left, right);
}

std::string Utility::ToDefaultString(const RecordType& type, const void* record) {
    std::string text;
    type.Print(record, text);
    return text;
}

namespace JsonUtility {

boost::json::object ToJson(const RecordType& type, const void* record) { return type.Write(record); }

bool JsonToObject(const RecordType& type, void* record, const boost::json::value& json, bool isLenient) {
    return type.Read(record, json, JsonReadContext{isLenient});
}

// If `json` isn't an object, `value` is left untouched. If the key is missing, ReadMissing decides
// both the value and the result.
bool ReadMember(const ValueType& type, void* value, const boost::json::value& json, std::string_view key) {
    const boost::json::object* object = json.if_object();
    if (!object) {
        LogWarning("JsonToObject: data is not IDictionary key=", key, " type=", type.name);
        return false;
    }
    // A key that is present with the value null also takes this path, not the one for missing
    // keys.
    if (auto found = object->find(key); found != object->end())
        return type.Read(value, found->value(), JsonReadContext());

    LogWarning("JsonToObject: not found key=", key, " type=", type.name);
    return type.ReadMissing(value, json, JsonReadContext());
}

// The match is exact and case-sensitive, so a key must be listed here in the spelling used in the
// JSON.
bool IsSecret(std::string_view key) {
    static constexpr std::string_view secretKeys[] = {
        "session_id",   "uuid",           "change_id", "change_password", "facebook_account",
        "device_token", "transaction_id", "receipt",   "signature"};
    return std::ranges::find(secretKeys, key) != std::end(secretKeys);
}

namespace {

// Masks by key at any depth: {"user":{"uuid":"a1","level":3}} becomes
// {"user":{"uuid":"***","level":3}}. An object or list under a secret key is replaced as a whole.
boost::json::value WithoutSecrets(const boost::json::value& json) {
    if (auto* list = json.if_array()) {
        boost::json::array copy;
        for (const auto& element : *list) copy.push_back(WithoutSecrets(element));
        return copy;
    }
    if (auto* object = json.if_object()) {
        boost::json::object copy;
        for (const auto& [key, value] : *object)
            copy[key] = IsSecret(key) ? boost::json::value("***") : WithoutSecrets(value);
        return copy;
    }
    return json;
}

void Dump(const boost::json::value& json, const std::string& indent, DumpLog& log);

// A scalar fits on one line: the key level with the value 3 gives "key[level] = [3] int64". An
// object or list shows empty brackets and its kind, followed by its own indented block.
void DumpEntry(const std::string& label, const boost::json::value& value, const std::string& indent,
               DumpLog& log) {
    const std::string text = value.is_structured() ? "" : serialize(value);
    const std::string kind(to_string(value.kind()));
    log.Append(indent + "  " + label + " = [" + text + "] " + kind);
    if (value.is_structured()) Dump(value, indent + "    ", log);
}

// An empty indent marks the outermost call. Nested calls add four spaces, so they get the other
// frame lines.
void Dump(const boost::json::value& json, const std::string& indent, DumpLog& log) {
    const bool isOutermost = indent.empty();
    log.Append(indent + (isOutermost ? "===== START ========================="
                                     : "----- start -------------------------"));
    if (auto* object = json.if_object()) {
        for (const auto& [key, value] : *object)
            DumpEntry("key[" + std::string(key) + "]", value, indent, log);
    } else if (auto* list = json.if_array()) {
        for (std::size_t i = 0; i < list->size(); ++i) DumpEntry(std::to_string(i), (*list)[i], indent, log);
    } else if (!json.is_null()) {
        log.Append(serialize(json));
    }
    log.Append(indent +
               (isOutermost ? "====== END ========================" : "----- end -------------------------"));
}

}  // namespace

std::string ToLogText(const boost::json::value& json) { return serialize(WithoutSecrets(json)); }

void DumpJson(const boost::json::value& json) {
    // Tested first, so that no masked copy is built when log output is off.
    if (!Debug::isOutputLog) return;
    DumpLog log;
    Dump(WithoutSecrets(json), "", log);
    log.Flush();
}

}  // namespace JsonUtility
}  // namespace game
