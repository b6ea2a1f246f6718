#pragma once
#include <boost/describe/enumerators.hpp>
#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <functional>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/ContentNode.h"
#include "engine/core/Event.h"
#include "engine/core/TypeInfo.h"

// Functions that read a component's fields from content files, copy them when the component is copied, and
// clear their references when it is destroyed. Fields must be listed in BOOST_DESCRIBE_CLASS. Standard C++
// types are supported here; a module that adds a field type, such as a sprite or a font, specialises
// FieldTraits for it.
namespace engine {

// Maps the original objects and components to their copies while an object is being copied.
class CopyMap {
public:
    void Add(const RefCounted* original, RefCounted* copy) { copies.emplace(original, copy); }
    // Returns the copy of this object or component, or the original itself if it isn't being copied.
    RefCounted* CopyOf(RefCounted* original) const {
        auto found = copies.find(original);
        return found == copies.end() ? original : found->second;
    }

private:
    std::unordered_map<const RefCounted*, RefCounted*> copies;
};

// Resolves references to nodes and prefabs when fields are read from a content file.
class ReferenceResolver {
public:
    // Returns the node with this name or path. If there are several, returns the one closest to the node
    // being read.
    virtual Ptr<SceneObject> FindNode(const ContentNode& name) = 0;
    virtual Ptr<SceneObject> FindPrefab(const ContentNode& path) = 0;
    virtual ~ReferenceResolver() = default;
};

// Specialise this class to support fields of type T. The function Read(const ContentNode&, T&,
// ReferenceResolver&) is required; Release(T&) and Copy(const T& from, T& to) are optional.
template <class T>
struct FieldTraits;

template <class T>
concept HasFieldTraits = requires {
    sizeof(FieldTraits<T>);
};

template <class T>
concept HasCustomCopy = requires(const T& from, T& to) {
    FieldTraits<T>::Copy(from, to);
};

template <class T>
inline constexpr bool isVector = false;
template <class T>
inline constexpr bool isVector<std::vector<T>> = true;
template <class T>
inline constexpr bool isOptional = false;
template <class T>
inline constexpr bool isOptional<std::optional<T>> = true;
template <class T>
inline constexpr bool isAction = false;
template <class... A>
inline constexpr bool isAction<Action<A...>> = true;

// The fields that BOOST_DESCRIBE_CLASS lists for T and its base classes.
template <class T>
using AllMembers =
    boost::describe::describe_members<T, boost::describe::mod_any_access | boost::describe::mod_inherited>;

template <class T>
void ReadField(const ContentNode& content, T& field, ReferenceResolver& resolver);

template <class T>
void ReadPtr(const ContentNode& content, Ptr<T>& field, ReferenceResolver& resolver) {
    if (content.Is(ContentNode::Kind::Null)) {
        field = nullptr;
        return;
    }
    const ContentNode* prefab = content.Find("prefab");
    Ptr<SceneObject> object = prefab ? resolver.FindPrefab(*prefab) : resolver.FindNode(content);
    if constexpr (std::is_same_v<T, SceneObject>) {
        field = object;
    } else {
        field = object->Get<T>();
        if (!field) content.FailExpecting("a node that has a component of the field's type");
    }
}

// Reads the handlers of an event: a single [node, operation] or [node, operation, argument], or a list of
// these (see Prefab.h).
void ReadHandlers(const ContentNode& content, BoundHandlers& field, ReferenceResolver& resolver);

// Returns the enumerator of T that has this name.
template <class T>
T FindEnumerator(const ContentNode& name) {
    std::optional<T> found;
    std::string availableNames;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<T>>([&](auto enumerator) {
        if (name.Text() == enumerator.name) found = enumerator.value;
        availableNames += std::string(availableNames.empty() ? "" : ", ") + enumerator.name;
    });
    if (!found) name.FailExpecting("one of " + availableNames);
    return *found;
}

// Reads an enumerator by number or, if Boost.Describe knows the names, by name.
template <class T>
void ReadEnum(const ContentNode& content, T& field) {
    if constexpr (boost::describe::has_describe_enumerators<T>::value) {
        if (content.Is(ContentNode::Kind::Text)) {
            field = FindEnumerator<T>(content);
            return;
        }
    }
    field = static_cast<T>(content.Integer());
}

template <class T, int N>
void ReadNumbers(const ContentNode& content, T& field) {
    if (content.List().size() != N) content.FailExpecting("a list of " + std::to_string(N) + " numbers");
    for (int i = 0; i < N; ++i) field[i] = static_cast<float>(content.items[i].Number());
}

// Reads the members of a structure that are present in the content file.
template <class T>
void ReadMembers(const ContentNode& content, T& structure, ReferenceResolver& resolver) {
    for (const ContentNode::Entry& entry : content.Object()) {
        bool isFound = false;
        boost::mp11::mp_for_each<AllMembers<T>>([&](auto member) {
            if (entry.key != member.name) return;
            ReadField(entry.value, structure.*member.pointer, resolver);
            isFound = true;
        });
        if (!isFound) entry.value.FailExpecting("an existing field instead of \"" + entry.key + "\"");
    }
}

template <class T>
void ReadField(const ContentNode& content, T& field, ReferenceResolver& resolver) {
    if constexpr (HasFieldTraits<T>) {
        FieldTraits<T>::Read(content, field, resolver);
    } else if constexpr (std::is_same_v<T, bool>) {
        field = content.Bool();
    } else if constexpr (std::is_enum_v<T>) {
        ReadEnum(content, field);
    } else if constexpr (std::is_integral_v<T>) {
        field = static_cast<T>(content.Integer());
    } else if constexpr (std::is_floating_point_v<T>) {
        field = static_cast<T>(content.Number());
    } else if constexpr (std::is_same_v<T, std::string>) {
        field = content.Text();
    } else if constexpr (std::is_same_v<T, Color>) {
        auto color = Color::FromHex(content.Text());
        if (!color) content.FailExpecting("a colour like \"#RRGGBB\" or \"#RRGGBBAA\"");
        field = *color;
    } else if constexpr (std::is_same_v<T, glm::vec2>) {
        ReadNumbers<T, 2>(content, field);
    } else if constexpr (std::is_same_v<T, glm::vec3>) {
        ReadNumbers<T, 3>(content, field);
    } else if constexpr (std::is_same_v<T, glm::vec4>) {
        ReadNumbers<T, 4>(content, field);
    } else if constexpr (isPtr<T>) {
        ReadPtr(content, field, resolver);
    } else if constexpr (isOptional<T>) {
        if (content.Is(ContentNode::Kind::Null))
            field.reset();
        else
            ReadField(content, field.emplace(), resolver);
    } else if constexpr (isVector<T>) {
        field.clear();
        for (const ContentNode& item : content.List()) {
            typename T::value_type element{};
            ReadField(item, element, resolver);
            field.push_back(std::move(element));
        }
    } else if constexpr (std::is_base_of_v<BoundHandlers, T>) {
        ReadHandlers(content, field, resolver);
    } else if constexpr (boost::describe::has_describe_members<T>::value) {
        ReadMembers(content, field, resolver);
    } else {
        content.FailExpecting("no value, because content files can't set this field");
    }
}

// Copies a field when its component is copied. References to copied objects then refer to their copies.
template <class T>
void CopyField(const T& from, T& to, const CopyMap& map) {
    if constexpr (isPtr<T>) {
        using Target = std::remove_reference_t<decltype(*from)>;
        to = dynamic_cast<Target*>(map.CopyOf(from.Raw()));
    } else if constexpr (isVector<T> && !std::is_same_v<T, std::vector<bool>>) {
        to.resize(from.size());
        for (std::size_t i = 0; i < from.size(); ++i) CopyField(from[i], to[i], map);
    } else if constexpr (std::is_base_of_v<BoundHandlers, T>) {
        to.bindings = from.bindings;  // handlers added by code are not copied
        for (BoundHandlers::Binding& binding : to.bindings)
            binding.target = dynamic_cast<Component*>(map.CopyOf(binding.target.Raw()));
    } else if constexpr (isAction<T>) {
        // Callbacks aren't copied, because the copies would still refer to the original objects.
    } else if constexpr (HasCustomCopy<T>) {
        FieldTraits<T>::Copy(from, to);
    } else if constexpr (!HasFieldTraits<T> && std::is_class_v<T> &&
                         boost::describe::has_describe_members<T>::value) {
        boost::mp11::mp_for_each<AllMembers<T>>(
            [&](auto member) { CopyField(from.*member.pointer, to.*member.pointer, map); });
    } else {
        to = from;
    }
}

// Returns true if the field must be cleared when its component is destroyed, to break reference cycles. This
// includes all structures, because their members may be references.
template <class T>
constexpr bool HoldsReferences() {
    if constexpr (isPtr<T> || isAction<T> || std::is_base_of_v<BoundHandlers, T>)
        return true;
    else if constexpr (isVector<T> || isOptional<T>)
        return HoldsReferences<typename T::value_type>();
    else if constexpr (HasFieldTraits<T>)
        return requires(T & t) { FieldTraits<T>::Release(t); };
    else if constexpr (std::is_class_v<T> && boost::describe::has_describe_members<T>::value)
        return true;
    else
        return false;
}

template <class T>
void ReleaseField(T& field) {
    if constexpr (HasFieldTraits<T>) {
        if constexpr (requires { FieldTraits<T>::Release(field); }) FieldTraits<T>::Release(field);
    } else if constexpr (std::is_class_v<T> && boost::describe::has_describe_members<T>::value) {
        boost::mp11::mp_for_each<AllMembers<T>>([&](auto member) { ReleaseField(field.*member.pointer); });
    } else if constexpr (HoldsReferences<T>()) {
        // Empties the field first, because destroying its old value may run code that accesses the field.
        T empty{};
        std::swap(field, empty);
    }
}

// Returns how many numbers of a field animation clips can control (see FieldType).
template <class T>
constexpr int ChannelCount() {
    if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) return 1;
    if constexpr (std::is_base_of_v<glm::vec4, T>) return 4;  // also for Color
    if constexpr (std::is_same_v<T, glm::vec3>) return 3;
    if constexpr (std::is_same_v<T, glm::vec2>) return 2;
    return 0;
}

template <class T>
double GetChannel(const void* field, int channel) {
    if constexpr (ChannelCount<T>() == 1)
        return static_cast<double>(*static_cast<const T*>(field));
    else if constexpr (ChannelCount<T>() > 1)
        return (*static_cast<const T*>(field))[channel];
    else
        return 0;
}

template <class T>
void SetChannel(void* field, int channel, double value) {
    if constexpr (std::is_same_v<T, bool>)
        *static_cast<T*>(field) = value >= 0.5;  // animated values may lie between false and true
    else if constexpr (ChannelCount<T>() == 1)
        *static_cast<T*>(field) = static_cast<T>(value);
    else if constexpr (ChannelCount<T>() > 1)
        (*static_cast<T*>(field))[channel] = static_cast<float>(value);
}

template <class T>
constexpr FieldType MakeFieldType() {
    FieldType type{};
    type.read = [](const ContentNode& content, void* field, ReferenceResolver& resolver) {
        ReadField(content, *static_cast<T*>(field), resolver);
    };
    type.copy = [](const void* from, void* to, const CopyMap& map) {
        CopyField(*static_cast<const T*>(from), *static_cast<T*>(to), map);
    };
    if constexpr (HoldsReferences<T>())
        type.release = [](void* field) { ReleaseField(*static_cast<T*>(field)); };
    type.channelCount = ChannelCount<T>();
    type.get = GetChannel<T>;
    type.set = SetChannel<T>;
    return type;
}

template <class T>
inline constexpr FieldType fieldTypeOf = MakeFieldType<T>();

}  // namespace engine
