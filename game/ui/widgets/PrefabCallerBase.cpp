/*
 * Swaps a placeholder object for an instance of a prefab. Play gets the instance from the subclass
 * through OnCreatePrefab; the CreatePrefab overloads do the swap itself and set isReplaced, which
 * tells Play to destroy the placeholder once the event has been raised. If the prefab is a
 * placeholder too, CreatePrefab plays it in turn and returns the result of that inner Play.
 */
#include "game/ui/widgets/PrefabCallerBase.h"

#include "engine/core/Register.h"
#include "game/core/Debug.h"

namespace game {
namespace {

// Compares the addresses of the type descriptions, so only a component of exactly this type is
// reused, not one of a derived class.
engine::Ptr<engine::Component> GetOrAddComponent(const engine::Ptr<engine::SceneObject>& object,
                                                 const engine::TypeInfo& type) {
    for (const auto& component : object->Components())
        if (&component->Type() == &type) return component;
    return object->AddComponent(type);
}

}  // namespace

// Replaces the placeholder with its prefab. A placeholder without a parent is the root of another
// placeholder's prefab, and is replaced by CreatePrefab.
void PrefabCallerBase::OnCreated() {
    if (IsEnabled() && PlayOnAwake && Object()->Parent()) Play();
}

PrefabCallerBase::ObjectPtr PrefabCallerBase::Play() {
    if (!IsEnabled() || !Object()->ActiveInHierarchy()) return nullptr;
    // Event handlers and DestroyNow can release other references to this component while Play is
    // still running.
    engine::Ptr<PrefabCallerBase> keepAlive(this);
    ObjectPtr instance = OnCreatePrefab();
    OnCreatedPrefab(Object()->name, instance);
    // Stays false if no prefab was found. The event then passes a null instance and the
    // placeholder remains in the scene.
    if (isReplaced) engine::DestroyNow(Object());
    return instance;
}

PrefabCallerBase::ObjectPtr PrefabCallerBase::CreatePrefab(const std::string& prefabPath) {
    if (prefabPath.empty()) return nullptr;
    if (!engine::Prefab::Exists(prefabPath)) {
        Debug::LogError("not found prefab=[", prefabPath, "]");
        return nullptr;
    }
    return CreatePrefab(engine::Prefab::Find(prefabPath));
}

PrefabCallerBase::ObjectPtr PrefabCallerBase::CreatePrefab(const ObjectPtr& prefab) {
    if (!prefab) return nullptr;
    ObjectPtr instance = engine::Instantiate(prefab);
    if (MigrateName) instance->name = Object()->name;
    MigratePlacement(instance);
    MigrateChildren(instance);

    // Read the index before the hierarchy changes. With the children A, placeholder, C it is 1:
    // the instance goes in at 1, and detaching the placeholder leaves A, instance, C.
    const int index = Object()->SiblingIndex();
    instance->SetParent(Object()->Parent());
    instance->SetSiblingIndex(index);
    // Detach the placeholder immediately, so layouts ignore it. Play destroys it after invoking
    // OnCreatedPrefab.
    Object()->SetParent(nullptr);
    isReplaced = true;

    // The prefab can itself be a placeholder.
    if (auto nested = instance->Get<PrefabCallerBase>(); nested && nested->PlayOnAwake)
        instance = nested->Play();
    // Runs after the nested Play, so the components reach the final widget. For a type that both
    // placeholders have, the values of this outer one are copied last and win.
    if (instance) MigrateComponents(instance);
    return instance;
}

void PrefabCallerBase::MigratePlacement(const ObjectPtr& instance) const {
    const engine::Transform& from = transform();
    engine::Transform& to = instance->transform;
    if (!MigrateTransform || !from.IsRect() || !to.IsRect()) return;
    to.SetAnchors(from.AnchorMin(), from.AnchorMax());
    to.SetPivot(from.Pivot());
    to.SetAnchoredPosition(from.AnchoredPosition());
    if (canResize) to.SetSizeDelta(from.SizeDelta());
}

void PrefabCallerBase::MigrateChildren(const ObjectPtr& instance) const {
    auto helper = instance->Get<PrefabCallerHelper>();
    const ObjectPtr& target = helper && helper->ChildrenContainer ? helper->ChildrenContainer : instance;
    // Iterates over a copy, because SetParent removes the child from the list being read.
    for (const ObjectPtr& child : std::vector(Object()->Children())) child->SetParent(target);
}

void PrefabCallerBase::MigrateComponents(const ObjectPtr& instance) const {
    for (const auto& component : Object()->Components()) {
        const bool isCopied = dynamic_cast<CopiedToWidget*>(component.Raw()) != nullptr;
        if (!isCopied) continue;
        const auto copy = GetOrAddComponent(instance, component->Type());
        dynamic_cast<CopiedToWidget&>(*copy).CopyFrom(*component);
    }
}

void PrefabCallerHelper::CopyFrom(const engine::Component& source) {
    ChildrenContainer = dynamic_cast<const PrefabCallerHelper&>(source).ChildrenContainer;
}

REGISTER_COMPONENT(PrefabCallerHelper)

}  // namespace game
