#pragma once
#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>

#include "engine/core/FieldTraits.h"
#include "engine/core/TypeInfo.h"

// REGISTER_COMPONENT(Door) in Door.cpp registers the component type Door by name, with the fields and member
// functions listed in its BOOST_DESCRIBE_CLASS. Only the .cpp files of components need this header.
namespace engine {

// Returns the argument at this index, converted to the type T of the handler's parameter. If the argument is
// missing or has an incompatible type, returns the zero value of T.
template <class T>
T FromArgument(std::span<const Argument> arguments, std::size_t index) {
    static const Argument missing;
    const Argument& argument = index < arguments.size() ? arguments[index] : missing;
    if constexpr (std::is_same_v<T, bool>) {
        if (auto* boolean = std::get_if<bool>(&argument)) return *boolean;
        if (auto* number = std::get_if<double>(&argument)) return *number != 0;
        return false;
    } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
        if (auto* number = std::get_if<double>(&argument)) return static_cast<T>(*number);
        if (auto* boolean = std::get_if<bool>(&argument)) return static_cast<T>(*boolean);
        return T{};
    } else if constexpr (std::is_same_v<T, std::string>) {
        if (auto* text = std::get_if<std::string>(&argument)) return *text;
        return {};
    } else if constexpr (std::is_same_v<T, glm::vec2>) {
        if (auto* position = std::get_if<glm::vec2>(&argument)) return *position;
        return glm::vec2(0);
    } else if constexpr (isPtr<T>) {
        using Target = std::remove_reference_t<decltype(*std::declval<T>())>;
        if (auto* object = std::get_if<Ptr<RefCounted>>(&argument))
            return T(dynamic_cast<Target*>(object->Raw()));
        return nullptr;
    } else {
        static_assert(sizeof(T) == 0, "no handler can take this type");
    }
}

// Calls a member function with the arguments of an event, converted to the types of its parameters.
template <class C, class Owner, class R, class... Parameters>
void InvokeOperation(C& component, R (Owner::*operation)(Parameters...),
                     std::span<const Argument> arguments) {
    auto invoke = [&]<std::size_t... Index>(std::index_sequence<Index...>) {
        (component.*operation)(FromArgument<std::decay_t<Parameters>>(arguments, Index)...);
    };
    invoke(std::index_sequence_for<Parameters...>());
}

// Hook is the type of a pointer such as &Door::OnFrame. Unless the function is overridden, this is a pointer
// to a member of Component.
template <class Hook>
inline constexpr bool isOverridden = !std::is_same_v<Hook, void (Component::*)()>;

// Returns the fields that BOOST_DESCRIBE_CLASS lists for T and its base classes.
template <class T>
std::vector<FieldInfo> DescribedFields() {
    std::vector<FieldInfo> fields;
    boost::mp11::mp_for_each<AllMembers<T>>([&](auto member) {
        using Member = decltype(member);
        using Field = std::remove_reference_t<decltype(std::declval<T&>().*Member::pointer)>;
        auto address = [](Component& component) -> void* {
            return &(static_cast<T&>(component).*Member::pointer);
        };
        fields.push_back({.name = Member::name, .type = &fieldTypeOf<Field>, .address = address});
    });
    return fields;
}

// Returns the member functions that BOOST_DESCRIBE_CLASS lists for T and its base classes.
template <class T>
std::vector<OperationInfo> DescribedOperations() {
    using boost::describe::mod_any_access, boost::describe::mod_inherited, boost::describe::mod_function;
    using Members = boost::describe::describe_members<T, mod_any_access | mod_inherited | mod_function>;
    std::vector<OperationInfo> operations;
    boost::mp11::mp_for_each<Members>([&](auto member) {
        using Member = decltype(member);
        auto invoke = [](Component& component, std::span<const Argument> arguments) {
            InvokeOperation(static_cast<T&>(component), Member::pointer, arguments);
        };
        operations.push_back({.name = Member::name, .invoke = invoke});
    });
    return operations;
}

template <class T>
TypeInfo MakeTypeInfo(std::string name) {
    TypeInfo info{
        .name = std::move(name),
        .cppType = &typeid(T),
        .create = []() -> Component* { return new T; },
        .overridesOnFrame = isOverridden<decltype(&T::OnFrame)>,
        .overridesOnLateFrame = isOverridden<decltype(&T::OnLateFrame)>,
        .overridesOnFirstFrame = isOverridden<decltype(&T::OnFirstFrame)>,
    };
    if constexpr (boost::describe::has_describe_members<T>::value) {
        info.fields = DescribedFields<T>();
        info.operations = DescribedOperations<T>();
    }
    return info;
}

}  // namespace engine

// Joining takes two steps, because ## doesn't expand __COUNTER__.
#define ENGINE_JOIN2(a, b) a##b
#define ENGINE_JOIN(a, b) ENGINE_JOIN2(a, b)
#define REGISTER_COMPONENT(Type)                                      \
    static const ::engine::TypeRegistration ENGINE_JOIN(registration, \
                                                        __COUNTER__)(::engine::MakeTypeInfo<Type>(#Type));
