#include "game/cards/CardName.h"

#include <algorithm>
#include <cmath>

#include "game/ui/design/TextSetter.h"

namespace game {

void CardName::Show(const engine::Ptr<engine::Text>& text, const std::string& name) {
    auto setter = text->Get<TextSetter>();
    if (setter && !text->GetFont()) setter->Setup();  // sets the font, which is needed to measure the name
    text->SetText(name);
    engine::Transform& transform = text->transform();
    const float availableWidth = transform.Size().x * transform.LocalScale().x;
    const float width =
        std::clamp(std::ceil(text->PreferredWidth()), availableWidth, availableWidth / MinScaleX);
    transform.SetSize({width, transform.Size().y});
    transform.SetLocalScale({availableWidth / width, 1, 1});
}

}  // namespace game
