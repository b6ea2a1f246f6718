#pragma once
#include <string>
#include <vector>

#include "engine/core/SceneObject.h"

namespace game {

// A ticker that scrolls messages from right to left in a loop.
class ScrollMessageController : public engine::Component {
public:
    // Replaces the messages. If isImage is true, also displays the background of the ticker.
    void Setup(const std::vector<std::string>& messages, bool isImage);
    void ClearFooterMessage();

    void OnFrame() override {
        if (MessageAnime) UpdateMessage();
    }

private:
    void UpdateMessage();
    void AddMessage(const std::string& message);
    void AddGap(float width);

    engine::Ptr<engine::SceneObject> MessageSize;  // visible area of the ticker
    // The parent of the messages. It scrolls from right to left, starting outside of the visible area.
    engine::Ptr<engine::SceneObject> MessageArea;
    engine::Ptr<engine::SceneObject> MessageTextTemplate;
    engine::Ptr<engine::SceneObject> MessageSpaceTemplate;
    engine::Ptr<engine::SceneObject> BaseImage;

    bool MessageAnime = false;
    std::vector<engine::Ptr<engine::SceneObject>> InstantiateObject;

    BOOST_DESCRIBE_CLASS(ScrollMessageController, (engine::Component), (), (),
                         (MessageSize, MessageArea, MessageTextTemplate, MessageSpaceTemplate, BaseImage))
};

}  // namespace game
