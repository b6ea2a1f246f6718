#pragma once
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"

namespace game {

// A plain list: its owner puts a row for each entry into the container.
class RowListSet : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    static constexpr int ListItemCount = 25;  // of a page

    ObjectPtr GetContainer() const;
    const engine::Ptr<engine::ScrollView>& GetScrollRect() const { return ScrollRect; }
    const engine::Ptr<engine::Text>& GetNothingText() const { return NothingText; }
    void UpdateNothingText();

    void OnCreated() override { UpdateNothingText(); }
    void OnFrame() override { UpdateNothingText(); }

private:
    engine::Ptr<engine::ScrollView> ScrollRect;
    engine::Ptr<engine::Text> NothingText;
    ObjectPtr NothingView;  // what is shown together with that text

    BOOST_DESCRIBE_CLASS(RowListSet, (engine::Component), (), (), (ScrollRect, NothingText, NothingView))
};

}  // namespace game
