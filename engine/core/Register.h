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
    static const Argument nothing;
    const Argument& a = index < arguments.size() ? arguments[index] : nothing;
    if constexpr (std::is_same_v<T, bool>) {
        if (auto* b = std::get_if<bool>(&a)) return *b;
        if (auto* n = std::get_if<double>(&a)) return *n != 0;
        return false;
    } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
        if (auto* n = std::get_if<double>(&a)) return static_cast<T>(*n);
        if (auto* b = std::get_if<bool>(&a)) return static_cast<T>(*b);
        return T{};
    } else if constexpr (std::is_same_v<T, std::string>) {
        if (auto* s = std::get_if<std::string>(&a)) return *s;
        return {};
    } else if constexpr (std::is_same_v<T, glm::vec2>) {
        if (auto* v = std::get_if<glm::vec2>(&a)) return *v;
        return glm::vec2(0);
    } else if constexpr (isPtr<T>) {
        if (auto* p = std::get_if<Ptr<RefCounted>>(&a))
            return T(dynamic_cast<std::remove_reference_t<decltype(*std::declval<T>())>*>(p->Raw()));
        return nullptr;
    } else {
        static_assert(sizeof(T) == 0, "no handler can take this type");
    }
}

template <class C, class Owner, class R, class... Parameters>
void InvokeHandler(C& component, R (Owner::*operation)(Parameters...), std::span<const Argument> arguments) {
    [&]<std::size_t... I>(std::index_sequence<I...>) {
        (component.*operation)(FromArgument<std::decay_t<Parameters>>(arguments, I)...);
    }
    (std::index_sequence_for<Parameters...>());
}

template <class Hook>
inline constexpr bool isOverridden = !std::is_same_v<Hook, void (Component::*)()>;

template <class T>
TypeInfo MakeTypeInfo(std::string name) {
    TypeInfo info{std::move(name),
                  &typeid(T),
                  []() -> Component* { return new T; },
                  isOverridden<decltype(&T::OnFrame)>,
                  isOverridden<decltype(&T::OnLateFrame)>,
                  isOverridden<decltype(&T::OnFirstFrame)>,
                  {},
                  {}};
    if constexpr (boost::describe::has_describe_members<T>::value) {
        boost::mp11::mp_for_each<AllMembers<T>>([&](auto member) {
            using M = decltype(member);
            using Field = std::remove_reference_t<decltype(std::declval<T&>().*M::pointer)>;
            info.fields.push_back({M::name, &fieldTypeOf<Field>,
                                   [](Component& c) -> void* { return &(static_cast<T&>(c).*M::pointer); }});
        });
        using Operations = boost::describe::describe_members<T, boost::describe::mod_any_access |
                                                                    boost::describe::mod_inherited |
                                                                    boost::describe::mod_function>;
        boost::mp11::mp_for_each<Operations>([&](auto member) {
            using M = decltype(member);
            info.handlers.push_back({M::name, [](Component& c, std::span<const Argument> arguments) {
                                         InvokeHandler(static_cast<T&>(c), M::pointer, arguments);
                                     }});
        });
    }
    return info;
}

}  // namespace engine

#define ENGINE_JOIN2(a, b) a##b
#define ENGINE_JOIN(a, b) ENGINE_JOIN2(a, b)
#define REGISTER_COMPONENT(Type)                                      \
    static const ::engine::TypeRegistration ENGINE_JOIN(registration, \
                                                        __COUNTER__)(::engine::MakeTypeInfo<Type>(#Type));
