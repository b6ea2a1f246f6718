#pragma once
#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "game/core/Text.h"

// Records that are exchanged with the server. A record is a plain struct whose fields have the names of the
// JSON keys. Its RECORD macro lists the fields that are serialized, compared and printed:
//
//   struct UserItem : DataBasis {
//       int user_id = 0;
//       Text name;
//       List<UserPoint> points;
//       RECORD(UserItem, user_id, name, points)
//   };
//
// Fields of type Text, List, Dictionary, std::optional and std::shared_ptr can be absent, which JSON
// represents as null. A reply is rejected if the key of a Text, List, Dictionary or std::optional is missing.
// Copies of a record share its nested records.
namespace game {

class RecordType;

struct DataBasis {
    BOOST_DESCRIBE_CLASS(DataBasis, (), (), (), ())
};

#define RECORD(Type, ...) DERIVED_RECORD(Type, DataBasis, __VA_ARGS__)
#define DERIVED_RECORD(Type, Base, ...) BOOST_DESCRIBE_CLASS(Type, (Base), (__VA_ARGS__), (), ())

template <class T>
concept Record = std::is_base_of_v<DataBasis, T>;

// Returns the run-time type information of a record. For records that aren't part of a request, include
// RecordType.h.
template <class T>
const RecordType& RecordTypeOf();

namespace Utility {
bool AllFieldsEquals(const RecordType& type, const void* left, const void* right);
std::string ToDefaultString(const RecordType& type, const void* record);
}  // namespace Utility

// Compares the values of all fields, including those of list elements and nested records.
template <Record T>
bool operator==(const T& left, const T& right) {
    return &left == &right || Utility::AllFieldsEquals(RecordTypeOf<T>(), &left, &right);
}

// Returns the record as text for logs, with one line per field. Secrets are masked.
template <Record T>
std::string ToString(const T& record) {
    return Utility::ToDefaultString(RecordTypeOf<T>(), &record);
}

template <Record T>
std::shared_ptr<T> Clone(const T& record) {
    return std::make_shared<T>(record);
}

// A vector that can be absent, which differs from being empty. Records are stored as std::shared_ptr, other
// elements by value.
template <class T>
class List
    : public std::vector<
          typename std::conditional_t<std::is_base_of_v<DataBasis, T>, std::type_identity<std::shared_ptr<T>>,
                                      std::type_identity<T>>::type> {
public:
    using Base = typename List::vector;
    using Element = typename Base::value_type;

    List() = default;
    List(EmptyValue) : isPresent(true) {}
    List(Base elements) : Base(std::move(elements)), isPresent(true) {}
    List(std::initializer_list<Element> elements) : Base(elements), isPresent(true) {}

    bool HasValue() const { return isPresent || !this->empty(); }

private:
    bool isPresent = false;
};

// A map that can be absent, which differs from being empty. Like a List, it stores records as
// std::shared_ptr.
template <class Key, class T>
class Dictionary : public std::map<Key, typename List<T>::Element> {
public:
    using Base = typename Dictionary::map;

    Dictionary() = default;
    Dictionary(EmptyValue) : isPresent(true) {}
    Dictionary(Base entries) : Base(std::move(entries)), isPresent(true) {}

    bool HasValue() const { return isPresent || !this->empty(); }

private:
    bool isPresent = false;
};

}  // namespace game
