#include "engine/core/Prefab.h"

#include <algorithm>
#include <array>
#include <unordered_map>

#include "engine/core/ContentNode.h"
#include "engine/core/FieldTraits.h"
#include "engine/core/Log.h"
#include "engine/core/RenderLayers.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"

namespace engine {
namespace {

// The loaded prefabs by path. Never destroyed, because the destructors of scene objects use other static
// variables, which might be destroyed earlier at program exit.
auto& originals = *new std::unordered_map<std::string, DetachedObjects>;
std::vector<std::string> prefabsBeingRead;  // nested prefabs, outermost first; detects cycles
Prefab::Source source;

// Lists a prefab in prefabsBeingRead during its lifetime.
struct PrefabReading {
    explicit PrefabReading(const std::string& path) { prefabsBeingRead.push_back(path); }
    ~PrefabReading() { prefabsBeingRead.pop_back(); }
};

struct AnchorPreset {
    std::string_view name;
    glm::vec2 min, max;
};
constexpr float half = 0.5f;
const AnchorPreset anchorPresets[] = {
    {"center", {half, half}, {half, half}},
    {"top", {half, 1}, {half, 1}},
    {"bottom", {half, 0}, {half, 0}},
    {"left", {0, half}, {0, half}},
    {"right", {1, half}, {1, half}},
    {"top-left", {0, 1}, {0, 1}},
    {"top-right", {1, 1}, {1, 1}},
    {"bottom-left", {0, 0}, {0, 0}},
    {"bottom-right", {1, 0}, {1, 0}},
    {"wide-top", {0, 1}, {1, 1}},
    {"wide-middle", {0, half}, {1, half}},
    {"wide-bottom", {0, 0}, {1, 0}},
    {"tall-left", {0, 0}, {0, 1}},
    {"tall-center", {half, 0}, {half, 1}},
    {"tall-right", {1, 0}, {1, 1}},
    {"stretch", {0, 0}, {1, 1}},
    {"box", {0, 1}, {0, 1}},
};

int ReadLayer(const ContentNode& content) {
    int layer = content.Is(ContentNode::Kind::Text) ? RenderLayers::Number(content.text) : content.Integer();
    if (layer < 0 || layer > 31) content.FailExpecting("a render layer's name or number");
    return layer;
}

glm::vec2 ReadVec2(const ContentNode& content) {
    glm::vec2 vector(0);
    ReadNumbers<glm::vec2, 2>(content, vector);
    return vector;
}

glm::vec3 ReadVec3(const ContentNode& content) {
    glm::vec3 vector(0);
    ReadNumbers<glm::vec3, 3>(content, vector);
    return vector;
}

glm::vec3 ReadScale(const ContentNode& content) {
    if (content.Is(ContentNode::Kind::Number)) return glm::vec3(static_cast<float>(content.number));
    return ReadVec3(content);
}

void ReadAnchors(const ContentNode& content, Transform& transform) {
    glm::vec4 anchors(0);
    ReadNumbers<glm::vec4, 4>(content, anchors);
    transform.MakeRect();
    transform.SetAnchors({anchors.x, anchors.y}, {anchors.z, anchors.w});
}

const AnchorPreset& FindAnchorPreset(const ContentNode& name) {
    for (const AnchorPreset& preset : anchorPresets)
        if (preset.name == name.Text()) return preset;
    name.FailExpecting(
        "an anchor preset such as \"center\", \"top-left\", \"wide-top\", \"stretch\" or \"box\"");
}

// Returns the four numbers after the anchor preset, or zeros if there is only a preset.
std::array<float, 4> ReadRectNumbers(const ContentNode& at) {
    std::array<float, 4> numbers{};
    if (at.items.size() <= 1) return numbers;
    if (at.items.size() != 1 + numbers.size()) at.FailExpecting("an anchor preset and four numbers");
    for (std::size_t i = 0; i < numbers.size(); ++i)
        numbers[i] = static_cast<float>(at.items[1 + i].Number());
    return numbers;
}

// Reads the property "at": an anchor preset, or a list of an anchor preset and four numbers.
void ReadRect(const ContentNode& at, Transform& transform) {
    const AnchorPreset& preset = FindAnchorPreset(at.items.empty() ? at : at.items[0]);
    const std::array<float, 4> numbers = ReadRectNumbers(at);

    transform.MakeRect();
    transform.SetAnchors(preset.min, preset.max);
    const glm::vec2 pivot = transform.Pivot();
    if (preset.name == "stretch") {
        const auto [left, top, right, bottom] = numbers;
        const glm::vec2 sizeDelta(-(left + right), -(top + bottom));
        transform.SetSizeDelta(sizeDelta);
        // Places the lower left corner at (left, bottom), whatever the pivot is.
        transform.SetAnchoredPosition(glm::vec2(left, bottom) + sizeDelta * pivot);
        return;
    }

    const auto [x, y, width, height] = numbers;
    transform.SetSizeDelta({width, height});
    if (preset.name == "box")
        transform.SetAnchoredPosition({x + width * pivot.x, -y - height * (1 - pivot.y)});
    else
        transform.SetAnchoredPosition({x, y});
}

// Creates the objects of one file. Fields are read after all nodes have been created, so fields can refer to
// any node.
class FileReader : public ReferenceResolver {
public:
    DetachedObjects roots;

    // Creates the object of a node and its children. Without a parent, the object is added to `roots`.
    void MakeNode(const ContentNode& node, const Ptr<SceneObject>& parent) {
        node.Object();  // throws an error if the node isn't an object
        const ContentNode* use = node.Find("use");
        Ptr<SceneObject> object = use ? Prefab::Copy(*FindPrefab(*use)) : Prefab::CreateEmpty();
        if (parent)
            object->SetParent(parent);
        else
            roots.Add(object);
        ApplyProperties(node, object);
    }

    // Reads the fields of all components. Call this after all nodes have been created.
    void ReadFields() {
        for (const auto& [component, fields] : unreadComponents) {
            objectBeingRead = component->Object();
            for (const auto& [name, value] : fields->Object()) {
                if (name == "enabled")
                    component->SetEnabled(value.Bool());
                else
                    ReadComponentField(*component, name, value);
            }
        }
    }

    Ptr<SceneObject> FindNode(const ContentNode& name) override {
        const std::string& path = name.Text();
        for (Ptr<SceneObject> object = objectBeingRead; object; object = object->Parent())
            if (Ptr<SceneObject> found = FindInTree(object, path)) return found;

        for (const auto& root : roots.All()) {
            if (Ptr<SceneObject> found = FindInTree(root, path)) return found;
            // A path may also begin with the name of a root node.
            if (!path.starts_with(root->name + "/")) continue;
            if (Ptr<SceneObject> found = root->Find(path.substr(root->name.size() + 1))) return found;
        }
        name.FailExpecting("the name of a node of this file instead of \"" + path + "\"");
    }

    Ptr<SceneObject> FindPrefab(const ContentNode& path) override {
        if (!Prefab::Exists(path.Text()))
            path.FailExpecting("the path of a prefab instead of \"" + path.text + "\"");
        if (std::ranges::find(prefabsBeingRead, path.text) != prefabsBeingRead.end())
            path.FailExpecting("a prefab other than \"" + path.text + "\", which would contain itself");
        return Prefab::Load(path.text);
    }

private:
    // Returns the root of the tree if it has this name, or else finds the descendant at this path.
    static Ptr<SceneObject> FindInTree(const Ptr<SceneObject>& root, const std::string& path) {
        return root->name == path ? root : root->Find(path);
    }

    void ReadComponentField(Component& component, const std::string& name, const ContentNode& value) {
        const TypeInfo& type = component.Type();
        const FieldInfo* field = type.Field(name);
        if (!field)
            value.FailExpecting("a field of " + type.name + " (" + type.FieldNames() + ") instead of \"" +
                                name + "\"");
        field->type->read(value, field->address(component), *this);
    }

    void ApplyProperties(const ContentNode& node, const Ptr<SceneObject>& object) {
        Transform& transform = object->transform;
        // The pivot is set first, because "at" specifies its position.
        if (const ContentNode* pivot = node.Find("pivot")) {
            transform.MakeRect();
            transform.SetPivot(ReadVec2(*pivot));
        }

        for (const auto& [key, value] : node.entries) {
            if (key == "use" || key == "pivot") continue;
            if (key == "name")
                object->name = value.Text();
            else if (key == "tag")
                object->tag = value.Text();
            else if (key == "layer")
                object->layer = ReadLayer(value);
            else if (key == "active")
                object->SetActive(value.Bool());
            else if (key == "at")
                ReadRect(value, transform);
            else if (key == "anchors")
                ReadAnchors(value, transform);
            else if (key == "position")
                transform.SetLocalPosition(ReadVec3(value));
            else if (key == "rotation")
                transform.SetLocalEulerAngles(ReadVec3(value));
            else if (key == "scale")
                transform.SetLocalScale(ReadScale(value));
            else if (key == "children")
                MakeChildren(value, object);
            else if (key == "set")
                ApplyPropertiesByName(value, object);
            else
                AddComponents(key, value, object);
        }
    }

    void MakeChildren(const ContentNode& list, const Ptr<SceneObject>& parent) {
        for (const ContentNode& child : list.List()) MakeNode(child, parent);
    }

    void ApplyPropertiesByName(const ContentNode& nodes, const Ptr<SceneObject>& object) {
        for (const auto& [path, properties] : nodes.Object()) {
            Ptr<SceneObject> target = object->Find(path);
            if (!target)
                properties.FailExpecting("the name of a node of the used prefab instead of \"" + path + "\"");
            ApplyProperties(properties, target);
        }
    }

    // Adds components of one type to the object. `fields` is an object with the component's fields, or a list
    // of such objects for several components.
    void AddComponents(const std::string& typeName, const ContentNode& fields,
                       const Ptr<SceneObject>& object) {
        const TypeInfo* type = TypeInfo::Named(typeName);
        if (!type)
            fields.FailExpecting("a component type or a node property instead of \"" + typeName + "\"");
        if (fields.Is(ContentNode::Kind::List)) {
            for (const ContentNode& item : fields.items)
                unreadComponents.emplace_back(object->AddComponent(*type), &item);
            return;
        }

        fields.Object();  // throws an error if the value isn't an object
        // If the copied prefab already has a component of this type, override its fields.
        Ptr<Component> component;
        for (const auto& existing : object->Components())
            if (&existing->Type() == type) component = existing;
        if (!component) component = object->AddComponent(*type);
        unreadComponents.emplace_back(component, &fields);
    }

    // Components whose fields haven't been read yet, and the content of these fields.
    std::vector<std::pair<Ptr<Component>, const ContentNode*>> unreadComponents;
    Ptr<SceneObject> objectBeingRead;
};

// Copies the object and its descendants with all components, but leaves the fields of the components at their
// default values.
void CopyStructure(const SceneObject& from, SceneObject& to, CopyMap& map) {
    map.Add(&from, &to);
    to.name = from.name;
    to.tag = from.tag;
    to.layer = from.layer;
    to.SetActive(from.ActiveSelf());
    to.transform.CopyFrom(from.transform);

    for (const auto& component : from.Components()) {
        Ptr<Component> copy = to.AddComponent(component->Type());
        copy->SetEnabled(component->IsEnabled());
        map.Add(component.Raw(), copy.Raw());
    }

    for (const auto& child : from.Children()) {
        Ptr<SceneObject> copy = Prefab::CreateEmpty();
        copy->SetParent(Ptr<SceneObject>(&to));
        CopyStructure(*child, *copy, map);
    }
}

void CopyFields(const SceneObject& from, const CopyMap& map) {
    for (const auto& component : from.Components()) {
        auto* copy = static_cast<Component*>(map.CopyOf(component.Raw()));
        for (const FieldInfo& field : component->Type().fields)
            field.type->copy(field.address(*component), field.address(*copy), map);
    }
    for (const auto& child : from.Children()) CopyFields(*child, map);
}

}  // namespace

void Prefab::SetSource(Source value) { source = std::move(value); }
std::optional<std::string> Prefab::ReadSource(const std::string& path) {
    return source ? source(path) : Resources::Text(path, {".json"});
}
void Prefab::ClearCache() { originals.clear(); }
bool Prefab::Exists(const std::string& path) {
    if (originals.contains(path)) return true;
    return source ? source(path).has_value() : !Resources::FindFile(path, {".json"}).empty();
}

DetachedObjects::~DetachedObjects() {
    for (const auto& object : objects)
        if (!object->IsInWorld()) DestroyNow(object);
}

DetachedObjects Prefab::Read(std::string_view text, const std::string& file) {
    ContentNode content = ContentNode::Parse(text, file);
    FileReader reader;
    if (content.Is(ContentNode::Kind::List)) {
        for (const ContentNode& node : content.items) reader.MakeNode(node, nullptr);
    } else {
        reader.MakeNode(content, nullptr);
    }
    reader.ReadFields();
    return std::move(reader.roots);
}

Ptr<SceneObject> Prefab::Load(const std::string& path) {
    const auto cached = originals.find(path);
    if (cached != originals.end()) return cached->second[0];

    const std::optional<std::string> text = ReadSource(path);
    if (!text) throw ContentError(path + ": expected a prefab at this path");
    const PrefabReading reading(path);
    DetachedObjects roots = Read(*text, path);
    if (roots.All().size() != 1) throw ContentError(path + ": expected one node at the top of a prefab");

    const Ptr<SceneObject> original = roots[0];
    if (original->name.empty()) original->name = path.substr(path.find_last_of('/') + 1);
    originals[path] = std::move(roots);
    return original;
}

Ptr<SceneObject> Prefab::Find(const std::string& path) {
    try {
        return Load(path);
    } catch (const ContentError& e) {
        LogError(e.what());
        return nullptr;
    }
}

Ptr<SceneObject> Prefab::CreateEmpty() { return Ptr<SceneObject>(new SceneObject); }

Ptr<SceneObject> Prefab::Copy(const SceneObject& original) {
    CopyMap map;
    Ptr<SceneObject> copy = CreateEmpty();
    CopyStructure(original, *copy, map);
    CopyFields(original, map);
    return copy;
}

Ptr<SceneObject> Instantiate(const Ptr<SceneObject>& original, const Ptr<SceneObject>& parent) {
    if (!original) return nullptr;
    Ptr<SceneObject> copy = Prefab::Copy(*original);
    copy->SetParent(parent);
    return copy;
}

Ptr<SceneObject> Instantiate(const std::string& path, const Ptr<SceneObject>& parent) {
    return Instantiate(Prefab::Find(path), parent);
}

}  // namespace engine
