#pragma once
#include <string>
#include <vector>

#include "engine/core/SceneObject.h"

namespace game {

// A strip through which messages run from right to left, over and over.
class ScrollMessageController : public engine::Component {
public:
    void Setup(const std::vector<std::string>& messages,
               bool isImage);  // with the ground behind them or without
    void ClearFooterMessage();

    void OnFrame() override {
        if (MessageAnime) UpdateMessage();
    }

private:
    void UpdateMessage();
    void AddGap(float width);

    engine::Ptr<engine::SceneObject> MessageSize;  // what is seen
    engine::Ptr<engine::SceneObject> MessageArea;  // moves; begins at the right end of what is seen
    engine::Ptr<engine::SceneObject> MessageTextTemplate;
    engine::Ptr<engine::SceneObject> MessageSpaceTemplate;
    engine::Ptr<engine::SceneObject> BaseImage;

    bool MessageAnime = false;
    std::vector<engine::Ptr<engine::SceneObject>> InstantiateObject;

    BOOST_DESCRIBE_CLASS(ScrollMessageController, (engine::Component), (), (),
                         (MessageSize, MessageArea, MessageTextTemplate, MessageSpaceTemplate, BaseImage))
};

}  // namespace game
