#pragma once
#include "engine/core/Action.h"
#include "engine/ui/Text.h"
#include "game/ui/lists/CustomScroll.h"

namespace game {

// What all lists have in common: a scroll view that holds the rows, and what is shown while there are none.
class ListArea : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using UpdateNode = engine::Action<int, ObjectPtr>;  // fills a row with the entry of that index

    const ObjectPtr& GetContainer() const { return ScrollRect->Content; }
    const engine::Ptr<CustomScroll>& GetScrollRect() const { return ScrollRect; }
    const engine::Ptr<engine::Text>& GetNothingText() const { return NothingText; }

    void OnCreated() override;
    void OnLateFrame() override { UpdateNothingText(); }  // what has come in this frame counts

protected:
    void RemoveRows();

    engine::Ptr<CustomScroll> ScrollRect;
    engine::Ptr<engine::Text> NothingText;
    ObjectPtr NothingView;  // what is shown together with that text

private:
    void UpdateNothingText();

    BOOST_DESCRIBE_CLASS(ListArea, (engine::Component), (), (ScrollRect, NothingText, NothingView), ())
};

}  // namespace game
