#include "game/ui/lists/ListArea.h"

#include <algorithm>

#include "game/core/TextManager.h"
#include "game/ui/design/TextSetter.h"

namespace game {

// Sets the default message for empty lists, unless the screen has provided its own message or text key.
void ListArea::OnCreated() {
    if (NothingText->GetText().empty() && NothingText->Get<TextSetter>()->TextID.empty())
        NothingText->SetText(TextOf("NOTHING_EXISIT_GRID_LIST_ITEM"));
    UpdateNothingText();
}

// Removes all rows. Detaches them first, because destroyed objects remain children of the content until the
// end of the frame.
void ListArea::RemoveRows() {
    for (const auto& row : std::vector(GetContainer()->Children())) {
        row->SetActive(false);
        row->SetParent(nullptr);
        engine::Destroy(row);
    }
}

void ListArea::UpdateNothingText() {
    const bool isEmpty = std::ranges::none_of(GetContainer()->Children(),
                                              [](const ObjectPtr& row) { return row->ActiveSelf(); });
    NothingText->SetEnabled(isEmpty);
    if (NothingView) NothingView->SetActive(isEmpty);
}

}  // namespace game
