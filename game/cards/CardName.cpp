#include "game/cards/CardName.h"

#include <algorithm>
#include <cmath>

#include "game/ui/design/TextSetter.h"

namespace game {

void CardName::Show(const engine::Ptr<engine::Text>& text, const std::string& name) {
    auto setter = text->Get<TextSetter>();
    if (setter && !text->GetFont()) setter->Setup();  // sets the font, which is needed to measure the name
    text->SetText(name);

    // Make the text field wide enough for the name, then compress it to the width available on the card.
    engine::Transform& transform = text->transform();
    const float availableWidth = transform.Size().x * transform.LocalScale().x;
    const float nameWidth = std::ceil(text->PreferredWidth());
    const float fieldWidth = std::clamp(nameWidth, availableWidth, availableWidth / MinScaleX);
    transform.SetSize({fieldWidth, transform.Size().y});
    transform.SetLocalScale({availableWidth / fieldWidth, 1, 1});
}

}  // namespace game
