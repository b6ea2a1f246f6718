#pragma once
#include <boost/describe/bases.hpp>
#include <boost/describe/members.hpp>
#include <boost/json/value.hpp>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

#include "game/core/EnumNames.h"
#include "game/core/ParseNumber.h"
#include "game/core/TypeName.h"
#include "game/net/DataBasis.h"

// Run-time type information for records: the types and offsets of their fields. It allows all record types to
// share one implementation of reading, writing, comparing and printing. This header is slow to compile, so
// include it only where it is needed.
namespace game {

// Options for reading a record from JSON, and the names to mention in error messages. By default, reading
// fails if any value has the wrong type. In lenient mode, numbers of the wrong type become 0, and strings
// become absent.
struct JsonReadContext {
    bool isLenient = false;
    std::string_view source = {}, field = {};  // request class and field being read, for logs
};

// Reads, writes, compares and prints the values of one field type. Values are passed as untyped pointers. If
// reading fails, lists and nested records may be incomplete.
class ValueType {
public:
    explicit ValueType(std::string_view name) : name(name) {}
    ValueType(const ValueType&) = delete;
    virtual ~ValueType() = default;

    virtual bool Read(void* value, const boost::json::value& json, const JsonReadContext& context) const = 0;
    virtual boost::json::value Write(const void* value) const = 0;
    virtual bool Equals(const void* left, const void* right) const = 0;
    virtual void Print(const void* value, std::string& text, bool isField) const = 0;

    // Called instead of Read if the JSON object has no key for the field. Numbers become 0. The entries of
    // dictionaries and the fields of nested records are expected in the enclosing object itself. For all
    // other types, a missing key is an error.
    virtual bool ReadMissing(void* value, const boost::json::value& enclosing,
                             const JsonReadContext& context) const {
        return Read(value, enclosing, context);
    }

    const std::string_view name;
};

// The run-time type information of a record type. Reads, writes, compares and prints records field by field.
class RecordType {
public:
    struct Field {
        std::string_view name;
        std::size_t offset;
        const ValueType* type;
    };

    RecordType(std::string_view name, std::vector<Field> fields, std::shared_ptr<void> (*New)())
        : name(name), fields(std::move(fields)), New(New) {}
    RecordType(const RecordType&) = delete;

    bool Read(void* record, const boost::json::value& json, const JsonReadContext& context) const;
    boost::json::object Write(const void* record) const;
    bool Equals(const void* left, const void* right) const;
    void Print(const void* record, std::string& text) const;

    const std::string_view name;
    const std::vector<Field> fields;  // fields of the record itself, then those of its base class
    std::shared_ptr<void> (*const New)();
};

template <class T>
const ValueType& ValueTypeOf();

namespace values {

// Read a number, boolean or enumeration from a JSON number or boolean. Null becomes 0.
bool ReadInteger(const boost::json::value& json, const JsonReadContext& context, std::string_view type,
                 std::int64_t lowest, std::int64_t highest, std::int64_t& result);
bool ReadFloat(const boost::json::value& json, const JsonReadContext& context, std::string_view type,
               double& result);
// Logs that a JSON value doesn't match the type of its field. Returns true if reading can continue, which is
// the case in lenient mode.
bool ToleratesMismatch(const boost::json::value& json, const JsonReadContext& context, std::string_view type);
void LogReadWarning(const JsonReadContext& context, std::string_view problem, std::string_view type,
                    std::string_view key = "");

template <class T>
class NumberType : public ValueType {
public:
    using ValueType::ValueType;

    bool Read(void* value, const boost::json::value& json, const JsonReadContext& context) const override {
        // A number is also accepted for a boolean. It is true unless it is 0.
        if constexpr (std::is_floating_point_v<T> || std::is_same_v<T, bool>) {
            double number = 0;
            if (!ReadFloat(json, context, name, number)) return false;
            *static_cast<T*>(value) = static_cast<T>(number);
        } else {
            std::int64_t number = 0;
            auto [lowest, highest] = Range();
            if (!ReadInteger(json, context, name, lowest, highest, number)) return false;
            *static_cast<T*>(value) = static_cast<T>(number);
        }
        return true;
    }
    bool ReadMissing(void* value, const boost::json::value&, const JsonReadContext&) const override {
        *static_cast<T*>(value) = T{};
        return true;
    }
    boost::json::value Write(const void* value) const override {
        T number = *static_cast<const T*>(value);
        if constexpr (std::is_enum_v<T>)
            return static_cast<std::int64_t>(number);
        else
            return number;
    }
    bool Equals(const void* left, const void* right) const override {
        return *static_cast<const T*>(left) == *static_cast<const T*>(right);
    }
    void Print(const void* value, std::string& text, bool) const override {
        T number = *static_cast<const T*>(value);
        if constexpr (boost::describe::has_describe_enumerators<T>::value)
            text += EnumName(number);
        else if constexpr (std::is_enum_v<T>)
            text += Join(static_cast<std::int64_t>(number));
        else
            text += Join(number);
    }

private:
    static constexpr std::pair<std::int64_t, std::int64_t> Range() {
        if constexpr (std::is_enum_v<T>) {
            using Limits = std::numeric_limits<std::underlying_type_t<T>>;
            return {Limits::min(), Limits::max()};
        } else {
            return {std::numeric_limits<T>::min(), std::numeric_limits<T>::max()};
        }
    }
};

class TextType : public ValueType {
public:
    using ValueType::ValueType;
    bool Read(void* value, const boost::json::value& json, const JsonReadContext& context) const override;
    boost::json::value Write(const void* value) const override;
    bool Equals(const void* left, const void* right) const override;
    void Print(const void* value, std::string& text, bool isField) const override;
};

template <class T>
class OptionalType : public ValueType {
public:
    using ValueType::ValueType;

    bool Read(void* value, const boost::json::value& json, const JsonReadContext& context) const override {
        auto& optional = *static_cast<std::optional<T>*>(value);
        if (json.is_null()) {
            optional.reset();
            return true;
        }

        // Read strictly even in lenient mode, so a value of the wrong type becomes absent instead of 0.
        const JsonReadContext strict{.isLenient = false, .source = context.source, .field = context.field};
        T element{};
        const bool isRead = ValueTypeOf<T>().Read(&element, json, strict);
        if (!isRead && !context.isLenient) return false;

        optional.reset();
        if (isRead) optional = element;
        return true;
    }
    boost::json::value Write(const void* value) const override {
        auto& optional = *static_cast<const std::optional<T>*>(value);
        return optional ? ValueTypeOf<T>().Write(&*optional) : nullptr;
    }
    bool Equals(const void* left, const void* right) const override {
        return *static_cast<const std::optional<T>*>(left) == *static_cast<const std::optional<T>*>(right);
    }
    void Print(const void* value, std::string& text, bool isField) const override {
        auto& optional = *static_cast<const std::optional<T>*>(value);
        if (optional)
            ValueTypeOf<T>().Print(&*optional, text, isField);
        else
            text += "(null)";
    }
};

// A nested record, which is written as null if it is absent. Copies of the outer record share it.
class NestedTypeBase : public ValueType {
public:
    using ValueType::ValueType;
    bool Read(void* value, const boost::json::value& json, const JsonReadContext& context) const override;
    boost::json::value Write(const void* value) const override;
    bool Equals(const void* left, const void* right) const override;
    void Print(const void* value, std::string& text, bool isField) const override;

    virtual const RecordType& Type() const = 0;

protected:
    // A value is a std::shared_ptr to the record. RecordIn returns null if the record is absent.
    virtual const void* RecordIn(const void* value) const = 0;
    virtual void* CreateRecord(void* value) const = 0;
    virtual void MakeAbsent(void* value) const = 0;
};

template <class T>
class NestedType final : public NestedTypeBase {
public:
    using NestedTypeBase::NestedTypeBase;

    const RecordType& Type() const override { return RecordTypeOf<T>(); }

protected:
    using Pointer = std::shared_ptr<T>;
    const void* RecordIn(const void* value) const override {
        return static_cast<const Pointer*>(value)->get();
    }
    void* CreateRecord(void* value) const override {
        auto& pointer = *static_cast<Pointer*>(value);
        pointer = std::static_pointer_cast<T>(RecordTypeOf<T>().New());
        return pointer.get();
    }
    void MakeAbsent(void* value) const override { static_cast<Pointer*>(value)->reset(); }
};

class ListTypeBase : public ValueType {
public:
    using ValueType::ValueType;
    bool Read(void* value, const boost::json::value& json, const JsonReadContext& context) const override;
    boost::json::value Write(const void* value) const override;
    bool Equals(const void* left, const void* right) const override;
    void Print(const void* value, std::string& text, bool isField) const override;

    virtual const ValueType& ElementType() const = 0;

protected:
    struct Elements {
        const char* first;
        std::size_t count;
        std::size_t elementSize;  // in bytes
        bool isPresent;

        const void* At(std::size_t index) const { return first + index * elementSize; }
    };
    virtual Elements ElementsOf(const void* value) const = 0;
    virtual void MakeAbsent(void* value) const = 0;
    virtual void MakeEmpty(void* value, std::size_t capacity) const = 0;
    virtual void* AddElement(void* value) const = 0;  // returns a pointer to the new element
};

template <class T>
class ListType final : public ListTypeBase {
public:
    using ListTypeBase::ListTypeBase;

    using Element = typename List<T>::Element;
    const ValueType& ElementType() const override { return ValueTypeOf<Element>(); }

protected:
    Elements ElementsOf(const void* value) const override {
        auto& list = *static_cast<const List<T>*>(value);
        return {reinterpret_cast<const char*>(list.data()), list.size(), sizeof(Element), list.HasValue()};
    }
    void MakeAbsent(void* value) const override { *static_cast<List<T>*>(value) = List<T>(); }
    void MakeEmpty(void* value, std::size_t capacity) const override {
        auto& list = *static_cast<List<T>*>(value);
        list = List<T>(Empty);
        list.reserve(capacity);
    }
    void* AddElement(void* value) const override { return &static_cast<List<T>*>(value)->emplace_back(); }
};

// A map with integer keys, which JSON stores as strings.
template <class Key, class T>
class DictionaryType : public ValueType {
public:
    using ValueType::ValueType;
    using Map = Dictionary<Key, T>;
    using Element = typename Map::mapped_type;

    bool Read(void* value, const boost::json::value& json, const JsonReadContext& context) const override {
        auto& map = *static_cast<Map*>(value);
        if (json.is_null()) {
            map = Map();
            return true;
        }
        const boost::json::object* object = json.if_object();
        if (!object) {
            LogReadWarning(context, "class data is not IDictionary", name);
            return false;
        }

        Map entries = Empty;
        for (const auto& [text, entry] : *object) {
            const std::optional<Key> key = ParseNumber<Key>(text);
            if (!key || entries.contains(*key)) {
                LogReadWarning(context, "wrong dictionary key", name, text);
                if (context.isLenient) map = Map();
                return context.isLenient;
            }
            if (!ValueTypeOf<Element>().Read(&entries[*key], entry, context)) {
                LogReadWarning(context, "wrong dictionary value key", name, text);
                if (!context.isLenient) return false;
            }
        }
        map = std::move(entries);
        return true;
    }
    boost::json::value Write(const void* value) const override {
        auto& map = *static_cast<const Map*>(value);
        if (!map.HasValue()) return nullptr;

        boost::json::object object;
        for (const auto& [key, entry] : map)
            object.emplace(std::to_string(key), ValueTypeOf<Element>().Write(&entry));
        return object;
    }
    bool Equals(const void* left, const void* right) const override {
        const Map& a = *static_cast<const Map*>(left);
        const Map& b = *static_cast<const Map*>(right);
        if (a.HasValue() != b.HasValue() || a.size() != b.size()) return false;

        for (auto i = a.begin(), j = b.begin(); i != a.end(); ++i, ++j)
            if (i->first != j->first || !ValueTypeOf<Element>().Equals(&i->second, &j->second)) return false;
        return true;
    }
    void Print(const void* value, std::string& text, bool) const override {
        auto& map = *static_cast<const Map*>(value);
        if (!map.HasValue()) {
            text += "(null)";
            return;
        }

        text += "< ";
        const char* separator = "";
        for (const auto& [key, entry] : map) {
            text += separator;
            text += "[" + std::to_string(key) + "]=";
            ValueTypeOf<Element>().Print(&entry, text, false);
            separator = ", ";
        }
        text += " >";
    }
};

// A class that is serialized as a single number, such as UnixTime.
template <class T>
class ConvertibleType : public ValueType {
public:
    using ValueType::ValueType;
    bool Read(void* value, const boost::json::value& json, const JsonReadContext& context) const override {
        if (json.is_null())
            *static_cast<T*>(value) = T();
        else if (json.is_int64())
            *static_cast<T*>(value) = T(json.get_int64());
        else
            return ToleratesMismatch(json, context, name);
        return true;
    }
    boost::json::value Write(const void* value) const override {
        return static_cast<const T*>(value)->ConvertToJson();
    }
    bool Equals(const void* left, const void* right) const override {
        return *static_cast<const T*>(left) == *static_cast<const T*>(right);
    }
    void Print(const void* value, std::string& text, bool) const override {
        text += static_cast<const T*>(value)->ToString();
    }
};

// Maps the C++ type of a field to its ValueType.
template <class T>
struct ValueTypeFor : std::type_identity<NumberType<T>> {};
template <>
struct ValueTypeFor<Text> : std::type_identity<TextType> {};
template <class T>
struct ValueTypeFor<std::optional<T>> : std::type_identity<OptionalType<T>> {};
template <class T>
struct ValueTypeFor<std::shared_ptr<T>> : std::type_identity<NestedType<T>> {};
template <class T>
struct ValueTypeFor<List<T>> : std::type_identity<ListType<T>> {};
template <class Key, class T>
struct ValueTypeFor<Dictionary<Key, T>> : std::type_identity<DictionaryType<Key, T>> {};
template <class T>
requires requires(const T& value) { value.ConvertToJson(); }
struct ValueTypeFor<T> : std::type_identity<ConvertibleType<T>> {};

}  // namespace values

// Other files see only the declaration of this template. The attributes force the compiler to emit each
// instantiation, so those files can link to it.
template <class T>
[[gnu::used, gnu::noinline]] const ValueType& ValueTypeOf() {
    static const typename values::ValueTypeFor<T>::type type(TypeName<T>());
    return type;
}

namespace values {

template <class T>
std::shared_ptr<void> New() {
    return std::make_shared<T>();
}

// The fields of a record itself, followed by those of its base class.
template <class T>
struct MembersOf {
    using Bases = boost::describe::describe_bases<T, boost::describe::mod_public>;
    using type =
        boost::mp11::mp_append<boost::mp11::mp_list<>,
                               boost::describe::describe_members<T, boost::describe::mod_public>,
                               typename MembersOf<typename boost::mp11::mp_first<Bases>::type>::type>;
};
template <>
struct MembersOf<DataBasis> : std::type_identity<boost::mp11::mp_list<>> {};

// Returns the descriptions of all fields. Creates a record to find out their offsets.
template <class T, class... Members>
std::vector<RecordType::Field> FieldsOf(boost::mp11::mp_list<Members...>) {
    std::shared_ptr<void> defaultRecord = New<T>();
    const T& record = *static_cast<const T*>(defaultRecord.get());
    auto offset = [&](const void* field) {
        return static_cast<std::size_t>(static_cast<const char*>(field) -
                                        static_cast<const char*>(defaultRecord.get()));
    };
    return {RecordType::Field{
        .name = Members::name,
        .offset = offset(&(record.*Members::pointer)),
        .type = &ValueTypeOf<std::remove_cvref_t<decltype(record.*Members::pointer)>>()}...};
}

}  // namespace values

template <class T>
[[gnu::used, gnu::noinline]] const RecordType& RecordTypeOf() {
    static const RecordType type(TypeName<T>(), values::FieldsOf<T>(typename values::MembersOf<T>::type()),
                                 &values::New<T>);
    return type;
}

}  // namespace game
