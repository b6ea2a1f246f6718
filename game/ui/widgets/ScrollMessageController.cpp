#include "game/ui/widgets/ScrollMessageController.h"

#include <utility>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/ui/Text.h"

namespace game {
namespace {

// Scroll speed in canvas units per second. The gap after a message is at least as wide as the distance
// scrolled in one second.
constexpr float MessageSpeed = 130;

}  // namespace

void ScrollMessageController::Setup(const std::vector<std::string>& messages, bool isImage) {
    ClearFooterMessage();
    for (std::size_t i = 0; i < messages.size(); ++i) {
        const bool isLast = i + 1 == messages.size();
        AddMessage(messages[i]);
        AddGap(isLast ? MessageSpeed : MessageSize->transform.Size().x + MessageSpeed);
    }
    if (BaseImage) BaseImage->SetActive(isImage);
    MessageAnime = true;
}

void ScrollMessageController::AddMessage(const std::string& message) {
    auto row = engine::Instantiate(MessageTextTemplate, MessageArea);
    row->SetActive(true);
    auto text = row->GetInChildren<engine::Text>();
    text->SetRichText(false);  // players write the messages, so markup must be ignored
    text->SetText(message);
    InstantiateObject.push_back(row);
}

void ScrollMessageController::AddGap(float width) {
    auto gap = engine::Instantiate(MessageSpaceTemplate, MessageArea);
    gap->SetActive(true);
    gap->transform.SetSize({width, gap->transform.Size().y});
    InstantiateObject.push_back(gap);
}

void ScrollMessageController::ClearFooterMessage() {
    for (const auto& row : std::exchange(InstantiateObject, {})) engine::DestroyNow(row);
    MessageArea->transform.SetAnchoredPosition({0, MessageArea->transform.AnchoredPosition().y});
    MessageAnime = false;
}

void ScrollMessageController::UpdateMessage() {
    glm::vec2 position = MessageArea->transform.AnchoredPosition();
    position.x -= MessageSpeed * engine::Time::UnscaledDelta();

    // Start again when the last message has left the visible area.
    const float scrollLength = MessageArea->transform.Size().x + MessageSize->transform.Size().x;
    if (position.x < -scrollLength) position.x = 0;
    MessageArea->transform.SetAnchoredPosition(position);
}

REGISTER_COMPONENT(ScrollMessageController)

}  // namespace game
