/*
 * Keeps the registry of component types, which TypeRegistration fills and the static functions of
 * TypeInfo search by name or by C++ type. The map by name owns each TypeInfo; the map by type
 * points into it.
 */
#include "engine/core/TypeInfo.h"

#include <map>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

namespace engine {
namespace {

struct Types {
    // A std::map doesn't move its entries, so pointers to them stay valid while more types are
    // added. std::less<> allows a search by string_view without creating a string.
    std::map<std::string, TypeInfo, std::less<>> byName;
    std::unordered_map<std::type_index, const TypeInfo*> byType;
};

// Created on first use, because static objects in other source files may register types before
// those of this file are initialized.
Types& AllTypes() {
    static Types types;
    return types;
}

template <class List>
std::string JoinNames(const List& list) {
    std::string names;
    for (const auto& entry : list) names += (names.empty() ? "" : ", ") + std::string(entry.name);
    return names.empty() ? "none" : names;
}

// decltype doesn't evaluate `&list[0]`, so the list may be empty.
template <class List>
auto FindNamed(const List& list, std::string_view name) -> decltype(&list[0]) {
    for (const auto& entry : list)
        if (entry.name == name) return &entry;
    return nullptr;
}

}  // namespace

const FieldInfo* TypeInfo::Field(std::string_view fieldName) const { return FindNamed(fields, fieldName); }
const OperationInfo* TypeInfo::Operation(std::string_view operationName) const {
    return FindNamed(operations, operationName);
}
std::string TypeInfo::FieldNames() const { return JoinNames(fields); }
std::string TypeInfo::OperationNames() const { return JoinNames(operations); }

const TypeInfo* TypeInfo::Named(std::string_view name) {
    auto found = AllTypes().byName.find(name);
    return found == AllTypes().byName.end() ? nullptr : &found->second;
}

const TypeInfo& TypeInfo::Of(const std::type_info& type) {
    auto found = AllTypes().byType.find(type);
    if (found == AllTypes().byType.end())
        throw std::logic_error(std::string("component type not registered: ") + type.name());
    return *found->second;
}

std::vector<const TypeInfo*> TypeInfo::All() {
    std::vector<const TypeInfo*> all;
    // The map is sorted, so the order doesn't depend on the order of registration.
    for (const auto& [name, info] : AllTypes().byName) all.push_back(&info);
    return all;
}

TypeRegistration::TypeRegistration(TypeInfo info) {
    auto [entry, isNew] = AllTypes().byName.emplace(info.name, std::move(info));
    if (!isNew) throw std::logic_error("two component types named " + entry->first);
    AllTypes().byType[*entry->second.cppType] = &entry->second;
}

}  // namespace engine
