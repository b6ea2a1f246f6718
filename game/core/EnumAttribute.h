#pragma once
#include <array>
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <variant>
#include <vector>

#include "game/core/EnumNames.h"
#include "game/core/GameRegion.h"

// Constants attached to enumerators, such as a label or a number. Each kind of constant has its own type,
// such as LabelAttribute. Define the table and the function that returns it next to the enumeration:
//
//   inline constexpr AttachedValues<DepthType> depthTypes[] = {
//       {DepthType::Background, NameAttribute("Background"), NumberAttribute(-1000)}, …};
//   constexpr std::span<const AttachedValues<DepthType>> GetAttachedValues(DepthType) { return depthTypes; }
namespace game {

template <class Data>
struct ValueAttributeBase {
    Data Value;

    // Returns the value of the enumerator's attribute of type T. If there is none, throws an exception or, if
    // isAllowUndefined is true, returns an empty value.
    template <class T, class E>
    static Data Get(E enumValue, bool isAllowUndefined = false);
};

struct IntValueAttributeBase : ValueAttributeBase<std::int32_t> {
    template <class V>
    constexpr explicit IntValueAttributeBase(V value)
        : ValueAttributeBase{static_cast<std::int32_t>(value)} {}
};
struct StringValueAttributeBase : ValueAttributeBase<const char*> {
    constexpr explicit StringValueAttributeBase(const char* value) : ValueAttributeBase{value} {}
};
struct BoolValueAttributeBase : ValueAttributeBase<bool> {
    constexpr explicit BoolValueAttributeBase(bool value) : ValueAttributeBase{value} {}
};

// Attributes with a separate value for each region, or for each region and client type. Search returns null
// if there is no value for the given region.
struct RegionValueAttributeBase {
    GameRegion Region;

    template <class T, class E>
    static const T* Search(E enumValue, GameRegion region);
};
struct RegionStringValueAttributeBase : RegionValueAttributeBase {
    const char* Value;
    constexpr RegionStringValueAttributeBase(GameRegion region, const char* value)
        : RegionValueAttributeBase{region}, Value(value) {}
};
struct RegionClientTypeValueAttributeBase {
    GameRegion Region;
    game::ClientType ClientType;

    template <class T, class E>
    static const T* Search(E enumValue, GameRegion region, game::ClientType clientType);
};
struct RegionClientTypeStringValueAttributeBase : RegionClientTypeValueAttributeBase {
    const char* Value;
    constexpr RegionClientTypeStringValueAttributeBase(GameRegion region, game::ClientType clientType,
                                                       const char* value)
        : RegionClientTypeValueAttributeBase{region, clientType}, Value(value) {}
};

// clang-format off
struct IntValueAttribute : IntValueAttributeBase { using IntValueAttributeBase::IntValueAttributeBase; };
struct NumberAttribute : IntValueAttributeBase { using IntValueAttributeBase::IntValueAttributeBase; };
struct CountAttribute : IntValueAttributeBase { using IntValueAttributeBase::IntValueAttributeBase; };
struct StringValueAttribute : StringValueAttributeBase { using StringValueAttributeBase::StringValueAttributeBase; };
struct NameAttribute : StringValueAttributeBase { using StringValueAttributeBase::StringValueAttributeBase; };
struct LabelAttribute : StringValueAttributeBase { using StringValueAttributeBase::StringValueAttributeBase; };
struct ResourcesPathAttribute : StringValueAttributeBase { using StringValueAttributeBase::StringValueAttributeBase; };
struct BoolValueAttribute : BoolValueAttributeBase { using BoolValueAttributeBase::BoolValueAttributeBase; };
struct FlagAttribute : BoolValueAttributeBase { using BoolValueAttributeBase::BoolValueAttributeBase; };
struct IsKeyAttribute : BoolValueAttributeBase { using BoolValueAttributeBase::BoolValueAttributeBase; };
struct RegionNameAttribute : RegionStringValueAttributeBase { using RegionStringValueAttributeBase::RegionStringValueAttributeBase; };
struct HostNameAttribute : RegionStringValueAttributeBase { using RegionStringValueAttributeBase::RegionStringValueAttributeBase; };
struct PackageNameAttribute : RegionStringValueAttributeBase { using RegionStringValueAttributeBase::RegionStringValueAttributeBase; };
struct RegionClientTypeNameAttribute : RegionClientTypeStringValueAttributeBase { using RegionClientTypeStringValueAttributeBase::RegionClientTypeStringValueAttributeBase; };
struct PackageIdentifierAttribute : RegionClientTypeStringValueAttributeBase { using RegionClientTypeStringValueAttributeBase::RegionClientTypeStringValueAttributeBase; };
// clang-format on

using EnumAttribute =
    std::variant<std::monostate, IntValueAttribute, NumberAttribute, CountAttribute, StringValueAttribute,
                 NameAttribute, LabelAttribute, ResourcesPathAttribute, BoolValueAttribute, FlagAttribute,
                 IsKeyAttribute, RegionNameAttribute, HostNameAttribute, PackageNameAttribute,
                 RegionClientTypeNameAttribute, PackageIdentifierAttribute>;

// An enumerator and its attributes (up to six).
template <class E>
struct AttachedValues {
    template <class... Attributes>
    constexpr AttachedValues(E member, Attributes... attributes)
        : member(member), attributes{attributes...} {}

    E member;
    std::array<EnumAttribute, 6> attributes;
};

namespace Utility {

// Returns the enumerator's attributes, or nothing if its enumeration has no table (see GetAttachedValues
// above).
template <class E>
std::span<const EnumAttribute> AttributesOf(E enumValue) {
    if constexpr (requires { GetAttachedValues(enumValue); }) {
        for (const AttachedValues<E>& row : GetAttachedValues(enumValue))
            if (row.member == enumValue) return row.attributes;
    }
    return {};
}

// Returns all attributes of an enumerator that have type T, in declaration order.
template <class T, class E>
std::vector<const T*> GetAttributes(E enumValue) {
    std::vector<const T*> found;
    for (const EnumAttribute& attribute : AttributesOf(enumValue))
        if (const T* value = std::get_if<T>(&attribute)) found.push_back(value);
    return found;
}

// Returns the enumerator's first attribute of type T, or null if there is none.
template <class T, class E>
const T* GetAttribute(E enumValue) {
    for (const EnumAttribute& attribute : AttributesOf(enumValue))
        if (const T* value = std::get_if<T>(&attribute)) return value;
    return nullptr;
}

}  // namespace Utility

template <class Data>
template <class T, class E>
Data ValueAttributeBase<Data>::Get(E enumValue, bool isAllowUndefined) {
    if (const T* attribute = Utility::GetAttribute<T>(enumValue)) return attribute->Value;
    if (isAllowUndefined) return Data{};
    throw std::runtime_error(Join("attribute is not defined. attribute=[", TypeName<T>(), "] enumType=[",
                                  TypeName<E>(), "] enumValue=[", EnumName(enumValue), "]"));
}

template <class T, class E>
const T* RegionValueAttributeBase::Search(E enumValue, GameRegion region) {
    for (const T* attribute : Utility::GetAttributes<T>(enumValue))
        if (attribute->Region == region) return attribute;
    Debug::LogWarning("リージョンに一致した定義がありません. type=", FullTypeName<T>(), " enum=[",
                      FullTypeName<E>(), ".", EnumName(enumValue), "] region=[", EnumName(region), "]");
    return nullptr;
}

template <class T, class E>
const T* RegionClientTypeValueAttributeBase::Search(E enumValue, GameRegion region,
                                                    game::ClientType clientType) {
    for (const T* attribute : Utility::GetAttributes<T>(enumValue))
        if (attribute->Region == region && attribute->ClientType == clientType) return attribute;
    Debug::LogWarning("条件に一致した定義がありません. type=", FullTypeName<T>(), " enum=[",
                      FullTypeName<E>(), ".", EnumName(enumValue), "] region=[", EnumName(region),
                      "] clientType=[", EnumName(clientType), "]");
    return nullptr;
}

// Return the value of an enumerator's attribute. Throw if the enumerator has no attribute of this type.
// clang-format off
template <class E> std::int32_t GetIntValue(E e) { return IntValueAttributeBase::Get<IntValueAttribute>(e); }
template <class E> std::int32_t GetNumber(E e) { return IntValueAttributeBase::Get<NumberAttribute>(e); }
template <class E> std::int32_t GetCount(E e) { return IntValueAttributeBase::Get<CountAttribute>(e); }
template <class E> std::string GetStringValue(E e) { return StringValueAttributeBase::Get<StringValueAttribute>(e); }
template <class E> std::string GetName(E e) { return StringValueAttributeBase::Get<NameAttribute>(e); }
template <class E> std::string GetLabel(E e) { return StringValueAttributeBase::Get<LabelAttribute>(e); }
template <class E> std::string GetResourcesPath(E e) { return StringValueAttributeBase::Get<ResourcesPathAttribute>(e); }
template <class E> bool GetBoolValue(E e) { return BoolValueAttributeBase::Get<BoolValueAttribute>(e); }
template <class E> bool GetFlag(E e) { return BoolValueAttributeBase::Get<FlagAttribute>(e); }
// clang-format on

// Return the enumerator's name for the given region (and client type), or null if none is defined.
template <class E>
const char* GetRegionName(E enumValue, GameRegion region) {
    auto* found = RegionValueAttributeBase::Search<RegionNameAttribute>(enumValue, region);
    return found ? found->Value : nullptr;
}
template <class E>
const char* GetRegionClientTypeName(E enumValue, GameRegion region, ClientType clientType) {
    auto* found = RegionClientTypeValueAttributeBase::Search<RegionClientTypeNameAttribute>(enumValue, region,
                                                                                            clientType);
    return found ? found->Value : nullptr;
}

}  // namespace game
