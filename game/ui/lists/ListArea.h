#pragma once
#include "engine/core/Action.h"
#include "engine/ui/Text.h"
#include "game/ui/lists/CustomScroll.h"

namespace game {

// Base class of all lists: a scroll view with rows, and a message that is displayed if there are no rows.
class ListArea : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using UpdateNode = engine::Action<int, ObjectPtr>;  // fills a row with the entry at the given index

    const ObjectPtr& GetContainer() const { return ScrollRect->Content; }
    const engine::Ptr<CustomScroll>& GetScrollRect() const { return ScrollRect; }
    const engine::Ptr<engine::Text>& GetNothingText() const { return NothingText; }

    void OnCreated() override;
    // Shows or hides the message for empty lists. Runs late in the frame, after other components have added
    // their rows.
    void OnLateFrame() override { UpdateNothingText(); }

protected:
    void RemoveRows();

    engine::Ptr<CustomScroll> ScrollRect;
    engine::Ptr<engine::Text> NothingText;
    ObjectPtr NothingView;  // optional; only displayed while the list is empty

private:
    void UpdateNothingText();

    BOOST_DESCRIBE_CLASS(ListArea, (engine::Component), (), (ScrollRect, NothingText, NothingView), ())
};

}  // namespace game
