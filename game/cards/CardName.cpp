#include "game/cards/CardName.h"

#include <algorithm>
#include <cmath>

#include "game/ui/design/TextSetter.h"

namespace game {

void CardName::Show(const engine::Ptr<engine::Text>& text, const std::string& name) {
    auto setter = text->Get<TextSetter>();
    if (setter && !text->GetFont()) setter->Setup();  // a new card: its letters decide how wide it is
    text->SetText(name);
    engine::Transform& place = text->transform();
    const float room = place.Size().x * place.LocalScale().x;
    const float width = std::clamp(std::ceil(text->PreferredWidth()), room, room / Narrowest);
    place.SetSize({width, place.Size().y});
    place.SetLocalScale({room / width, 1, 1});
}

}  // namespace game
