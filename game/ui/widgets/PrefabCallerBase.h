#pragma once
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Prefab.h"

namespace game {

// A placeholder for a shared piece of UI: when its screen is created it makes the piece from its prefab and
// gives way to it. The piece takes the placeholder's name, rectangle, place among its neighbours, children
// and movable components. The screen learns of it through OnCreatedPrefab(name, object).
class PrefabCallerBase : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    bool MigrateName = true;
    bool MigrateTransform = true;
    bool PlayOnAwake = true;  // otherwise its owner plays it
    engine::Event<std::string, ObjectPtr> OnCreatedPrefab;

    ObjectPtr Play();  // what was made, if anything; only while active and enabled
    bool CanResize() const { return canResize; }
    void SetCanResize(bool value) { canResize = value; }  // whether the piece takes the size, too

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

// Components of a placeholder that go over to what it makes.
struct IPrefabCallerMovingTarget {
    virtual void CopyFrom(const engine::Component& target) = 0;
};

// Marks, inside a prefab, where the placeholder's children go.
class PrefabCallerHelper : public engine::Component, public IPrefabCallerMovingTarget {
public:
    engine::Ptr<engine::SceneObject> ChildrenContainer;

    void CopyFrom(const engine::Component& target) override;

    BOOST_DESCRIBE_CLASS(PrefabCallerHelper, (engine::Component), (ChildrenContainer), (), ())
};

}  // namespace game
