#pragma once
#include "engine/core/Component.h"

namespace game {

// Base of every row and cell of a list that recycles them.
class ListNodeBase : public engine::Component {
public:
    static constexpr const char* FootballerItemTextFormat = "FootballerItem{0}";  // names of nodes
    static constexpr const char* ItemTextFormat = "Item{0}";

    void Initialize(int listIndex) {
        ListIndex = listIndex;
        OnInitialize();
    }
    bool IsActiveNodeRoot() const { return NodeRoot->ActiveSelf(); }
    void SetActiveNodeRoot(bool active) { NodeRoot->SetActive(active); }

    engine::Ptr<engine::SceneObject> NodeRoot;  // its visible part
    int ListIndex = 0;                          // for which it was made; recycling doesn't change it
    int ID = 0;                                 // of what it shows; for the list's user

protected:
    virtual void OnInitialize() {}

private:
    BOOST_DESCRIBE_CLASS(ListNodeBase, (engine::Component), (NodeRoot), (), ())
};

}  // namespace game
