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

// Records exchanged with the server. A record is a plain struct whose fields are named like the JSON keys and
// are listed once, by RECORD; that list serves JSON, comparing and printing:
//
//   struct UserItem : DataBasis {
//       int user_id = 0;
//       Text name;                          // Text, List, Dictionary, std::optional and std::shared_ptr
//       List<UserPoint> points;             // can be absent, which is not the same as empty
//       RECORD(UserItem, user_id, name, points)
//   };
//
// A reply without the key of a text, list or record fails as a whole: a new field first has to be sent by the
// servers.
// Copying is shallow: nested records and the records in lists are shared between the copies.
namespace game {

class RecordType;

struct DataBasis {
    BOOST_DESCRIBE_CLASS(DataBasis, (), (), (), ())
};

#define RECORD(Type, ...) DERIVED_RECORD(Type, DataBasis, __VA_ARGS__)
#define DERIVED_RECORD(Type, Base, ...) BOOST_DESCRIBE_CLASS(Type, (Base), (__VA_ARGS__), (), ())

template <class T>
concept Record = std::is_base_of_v<DataBasis, T>;

// The record's description at run time. It is there for every record of the server's requests; for others
// include RecordType.h where they are used.
template <class T>
const RecordType& RecordTypeOf();

namespace Utility {
bool AllFieldsEquals(const RecordType& type, const void* left, const void* right);
std::string ToDefaultString(const RecordType& type, const void* record);
}  // namespace Utility

// Equal when all fields are, through lists and nested records.
template <Record T>
bool operator==(const T& left, const T& right) {
    return &left == &right || Utility::AllFieldsEquals(RecordTypeOf<T>(), &left, &right);
}

// A block of lines, one a field, for logs. Secrets are left out.
template <Record T>
std::string ToString(const T& record) {
    return Utility::ToDefaultString(RecordTypeOf<T>(), &record);
}

template <Record T>
std::shared_ptr<T> Clone(const T& record) {
    return std::make_shared<T>(record);
}

// A vector that can be absent; it holds records by std::shared_ptr, everything else by value.
template <class T>
class List
    : public std::vector<
          typename std::conditional_t<std::is_base_of_v<DataBasis, T>, std::type_identity<std::shared_ptr<T>>,
                                      std::type_identity<T>>::type> {
public:
    using Base = typename List::vector;
    using Element = typename Base::value_type;

    List() = default;
    List(EmptyValue) : isThere(true) {}
    List(Base elements) : Base(std::move(elements)), isThere(true) {}
    List(std::initializer_list<Element> elements) : Base(elements), isThere(true) {}

    bool HasValue() const { return isThere || !this->empty(); }

private:
    bool isThere = false;
};

// A map that can be absent; records are held as in a List.
template <class Key, class T>
class Dictionary : public std::map<Key, typename List<T>::Element> {
public:
    using Base = typename Dictionary::map;

    Dictionary() = default;
    Dictionary(EmptyValue) : isThere(true) {}
    Dictionary(Base entries) : Base(std::move(entries)), isThere(true) {}

    bool HasValue() const { return isThere || !this->empty(); }

private:
    bool isThere = false;
};

}  // namespace game
