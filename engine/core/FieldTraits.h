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
    void Add(const RefCounted* from, RefCounted* to) { copies.emplace(from, to); }
    // Returns the copy of `from`, or `from` itself if it isn't among the copied objects.
    RefCounted* Of(RefCounted* from) const {
        auto found = copies.find(from);
        return found == copies.end() ? from : found->second;
    }

private:
    std::unordered_map<const RefCounted*, RefCounted*> copies;
};

// Resolves references to nodes and prefabs when fields are read from a content file.
class PrefabReader {
public:
    // Returns the node with this name or path. If there are several, returns the one closest to the node
    // being read.
    virtual Ptr<SceneObject> FindNode(const ContentNode& name) = 0;
    virtual Ptr<SceneObject> FindPrefab(const ContentNode& path) = 0;
    virtual ~PrefabReader() = default;
};

// Specialise this class to support fields of type T. The function Read(const ContentNode&, T&, PrefabReader&)
// is required; Release(T&) and Copy(const T& from, T& to) are optional.
template <class T>
struct FieldTraits;

template <class T>
concept HasFieldTraits = requires {
    sizeof(FieldTraits<T>);
};

template <class T>
concept HasCopyTraits = requires(const T& from, T& to) {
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

template <class T>
using AllMembers =
    boost::describe::describe_members<T, boost::describe::mod_any_access | boost::describe::mod_inherited>;

template <class T>
void ReadField(const ContentNode& from, T& field, PrefabReader& reader);

template <class T>
void ReadPtr(const ContentNode& from, Ptr<T>& field, PrefabReader& reader) {
    if (from.Is(ContentNode::Kind::Null)) {
        field = nullptr;
        return;
    }
    const ContentNode* prefab = from.Find("prefab");
    Ptr<SceneObject> object = prefab ? reader.FindPrefab(*prefab) : reader.FindNode(from);
    if constexpr (std::is_same_v<T, SceneObject>) {
        field = object;
    } else {
        field = object->Get<T>();
        if (!field) from.FailExpecting("a node that has a component of the field's type");
    }
}

// Reads the handlers of an event: a single [node, operation] or [node, operation, argument], or a list of
// these (see Prefab.h).
void ReadHandlers(const ContentNode& from, BoundHandlers& field, PrefabReader& reader);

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
void ReadEnum(const ContentNode& from, T& field) {
    if constexpr (boost::describe::has_describe_enumerators<T>::value) {
        if (from.Is(ContentNode::Kind::Text)) {
            field = FindEnumerator<T>(from);
            return;
        }
    }
    field = static_cast<T>(from.Integer());
}

template <class T, int N>
void ReadNumbers(const ContentNode& from, T& field) {
    if (from.List().size() != N) from.FailExpecting("a list of " + std::to_string(N) + " numbers");
    for (int i = 0; i < N; ++i) field[i] = static_cast<float>(from.items[i].Number());
}

// Reads the members of a structure that are present in the content file.
template <class T>
void ReadMembers(const ContentNode& from, T& structure, PrefabReader& reader) {
    for (const auto& [key, value] : from.Object()) {
        bool found = false;
        boost::mp11::mp_for_each<AllMembers<T>>([&, &key = key, &value = value](auto member) {
            if (key != member.name) return;
            ReadField(value, structure.*member.pointer, reader);
            found = true;
        });
        if (!found) value.FailExpecting("an existing field instead of \"" + key + "\"");
    }
}

template <class T>
void ReadField(const ContentNode& from, T& field, PrefabReader& reader) {
    if constexpr (HasFieldTraits<T>) {
        FieldTraits<T>::Read(from, field, reader);
    } else if constexpr (std::is_same_v<T, bool>) {
        field = from.Bool();
    } else if constexpr (std::is_enum_v<T>) {
        ReadEnum(from, field);
    } else if constexpr (std::is_integral_v<T>) {
        field = static_cast<T>(from.Integer());
    } else if constexpr (std::is_floating_point_v<T>) {
        field = static_cast<T>(from.Number());
    } else if constexpr (std::is_same_v<T, std::string>) {
        field = from.Text();
    } else if constexpr (std::is_same_v<T, Color>) {
        auto color = Color::FromHex(from.Text());
        if (!color) from.FailExpecting("a colour like \"#RRGGBB\" or \"#RRGGBBAA\"");
        field = *color;
    } else if constexpr (std::is_same_v<T, glm::vec2>) {
        ReadNumbers<T, 2>(from, field);
    } else if constexpr (std::is_same_v<T, glm::vec3>) {
        ReadNumbers<T, 3>(from, field);
    } else if constexpr (std::is_same_v<T, glm::vec4>) {
        ReadNumbers<T, 4>(from, field);
    } else if constexpr (isPtr<T>) {
        ReadPtr(from, field, reader);
    } else if constexpr (isOptional<T>) {
        if (from.Is(ContentNode::Kind::Null))
            field.reset();
        else
            ReadField(from, field.emplace(), reader);
    } else if constexpr (isVector<T>) {
        field.clear();
        for (const ContentNode& item : from.List()) {
            typename T::value_type value{};
            ReadField(item, value, reader);
            field.push_back(std::move(value));
        }
    } else if constexpr (std::is_base_of_v<BoundHandlers, T>) {
        ReadHandlers(from, field, reader);
    } else if constexpr (boost::describe::has_describe_members<T>::value) {
        ReadMembers(from, field, reader);
    } else {
        from.FailExpecting("no value, because content files can't set this field");
    }
}

template <class T>
void CopyField(const T& from, T& to, const CopyMap& map) {
    if constexpr (isPtr<T>) {
        using Target = std::remove_reference_t<decltype(*from)>;
        to = dynamic_cast<Target*>(map.Of(from.Raw()));
    } else if constexpr (isVector<T> && !std::is_same_v<T, std::vector<bool>>) {
        to.resize(from.size());
        for (std::size_t i = 0; i < from.size(); ++i) CopyField(from[i], to[i], map);
    } else if constexpr (std::is_base_of_v<BoundHandlers, T>) {
        to.bindings = from.bindings;  // handlers added by code are not copied
        for (BoundHandlers::Binding& binding : to.bindings)
            binding.target = dynamic_cast<Component*>(map.Of(binding.target.Raw()));
    } else if constexpr (isAction<T>) {
        // Callbacks aren't copied, because the copies would still refer to the original objects.
    } else if constexpr (HasCopyTraits<T>) {
        FieldTraits<T>::Copy(from, to);
    } else if constexpr (!HasFieldTraits<T> && std::is_class_v<T> &&
                         boost::describe::has_describe_members<T>::value) {
        boost::mp11::mp_for_each<AllMembers<T>>(
            [&](auto member) { CopyField(from.*member.pointer, to.*member.pointer, map); });
    } else {
        to = from;
    }
}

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

template <class T>
constexpr int ChannelCount() {
    if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) return 1;
    if constexpr (std::is_base_of_v<glm::vec4, T>) return 4;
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
        *static_cast<T*>(field) = value >= 0.5;
    else if constexpr (ChannelCount<T>() == 1)
        *static_cast<T*>(field) = static_cast<T>(value);
    else if constexpr (ChannelCount<T>() > 1)
        (*static_cast<T*>(field))[channel] = static_cast<float>(value);
}

template <class T>
constexpr FieldType MakeFieldType() {
    FieldType type{};
    type.read = [](const ContentNode& from, void* field, PrefabReader& reader) {
        ReadField(from, *static_cast<T*>(field), reader);
    };
    type.copy = [](const void* from, void* to, const CopyMap& map) {
        CopyField(*static_cast<const T*>(from), *static_cast<T*>(to), map);
    };
    if constexpr (HoldsReferences<T>())
        type.release = [](void* field) { ReleaseField(*static_cast<T*>(field)); };
    type.channels = ChannelCount<T>();
    type.get = GetChannel<T>;
    type.set = SetChannel<T>;
    return type;
}

template <class T>
inline constexpr FieldType fieldTypeOf = MakeFieldType<T>();

}  // namespace engine
