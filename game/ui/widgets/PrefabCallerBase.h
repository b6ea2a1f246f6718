#pragma once
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Prefab.h"

namespace game {

// Base class of placeholders for shared widgets. When the screen is created, each placeholder is replaced by
// an instance of the widget's prefab. The instance takes over the placeholder's name, rectangle, sibling
// index, children, and all components that implement CopiedToWidget. The event OnCreatedPrefab
// passes the name and the instance to the screen.
class PrefabCallerBase : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    bool MigrateName = true;
    bool MigrateTransform = true;
    bool PlayOnAwake = true;  // if false, the placeholder isn't replaced until Play is called
    engine::Event<std::string, ObjectPtr> OnCreatedPrefab;

    // Replaces this placeholder with an instance of the prefab, and returns the instance. Returns null if the
    // placeholder is inactive or disabled.
    ObjectPtr Play();
    bool CanResize() const { return canResize; }
    void SetCanResize(bool value) { canResize = value; }  // if true, the instance gets the placeholder's size

    void OnCreated() override;

protected:
    virtual ObjectPtr OnCreatePrefab() = 0;
    ObjectPtr CreatePrefab(const std::string& prefabPath);
    ObjectPtr CreatePrefab(const ObjectPtr& prefab);

private:
    void MigratePlacement(const ObjectPtr& instance) const;
    void MigrateChildren(const ObjectPtr& instance) const;
    void MigrateComponents(const ObjectPtr& instance) const;

    bool canResize = true;
    bool isReplaced = false;

    BOOST_DESCRIBE_CLASS(PrefabCallerBase, (engine::Component),
                         (MigrateName, MigrateTransform, PlayOnAwake, OnCreatedPrefab), (), ())
};

// Interface for components that are copied from a placeholder to the widget that replaces it.
struct CopiedToWidget {
    virtual void CopyFrom(const engine::Component& source) = 0;
};

// Specifies the node of a widget's prefab that receives the placeholder's children.
class PrefabCallerHelper : public engine::Component, public CopiedToWidget {
public:
    engine::Ptr<engine::SceneObject> ChildrenContainer;

    void CopyFrom(const engine::Component& source) override;

    BOOST_DESCRIBE_CLASS(PrefabCallerHelper, (engine::Component), (ChildrenContainer), (), ())
};

}  // namespace game
