#pragma once
#include <string>
#include <vector>

#include "engine/core/SceneObject.h"

namespace game {

// A ticker that scrolls messages from right to left in a loop.
class ScrollMessageController : public engine::Component {
public:
    void Setup(const std::vector<std::string>& messages, bool isImage);  // isImage: displays the background
    void ClearFooterMessage();

    void OnFrame() override {
        if (MessageAnime) UpdateMessage();
    }

private:
    void UpdateMessage();
    void AddGap(float width);

    engine::Ptr<engine::SceneObject> MessageSize;  // the visible area
    engine::Ptr<engine::SceneObject> MessageArea;  // scrolls; starts at the right edge of the visible area
    engine::Ptr<engine::SceneObject> MessageTextTemplate;
    engine::Ptr<engine::SceneObject> MessageSpaceTemplate;
    engine::Ptr<engine::SceneObject> BaseImage;

    bool MessageAnime = false;
    std::vector<engine::Ptr<engine::SceneObject>> InstantiateObject;

    BOOST_DESCRIBE_CLASS(ScrollMessageController, (engine::Component), (), (),
                         (MessageSize, MessageArea, MessageTextTemplate, MessageSpaceTemplate, BaseImage))
};

}  // namespace game
