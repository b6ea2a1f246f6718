/*
 * Keeps the current page between MinPage and the last page computed from the row total, and
 * refreshes label and buttons after each change. A listener can call SetRowListPage without being
 * called again.
 */
#include "game/ui/lists/PagerSet.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/ui/lists/RowListSet.h"

namespace game {

int PagerSet::CalcMaxPage(int total) {
    // Rounds up: 25 rows end at page 1, 26 at page 2. An empty list still has page 1.
    int pages = (total + RowListSet::ListItemCount - 1) / RowListSet::ListItemCount;
    return std::max(pages - 1, 0) + MinPage;
}

void PagerSet::SetRowListPage(int current, int total) {
    MaxPage = CalcMaxPage(total);
    CurrentPage = std::clamp(current, MinPage, MaxPage);
    UpdateComponent();
}

void PagerSet::SetChanged(engine::Action<engine::Ptr<PagerSet>> listener) {
    OnValueChanged.Clear();
    OnValueChanged.Add(std::move(listener));
}

void PagerSet::UpdatePage(int current) {
    const int previousPage = CurrentPage;
    CurrentPage = std::clamp(current, MinPage, MaxPage);
    UpdateComponent();
    // On page 1, OnDecButton asks for page 0, which is clamped back to 1, so the listener isn't
    // called.
    if (CurrentPage != previousPage) OnValueChanged(this);
}

void PagerSet::UpdateComponent() {
    for (const auto& button : {MinButton, DecButton}) button->SetInteractable(CurrentPage > MinPage);
    for (const auto& button : {MaxButton, IncButton}) button->SetInteractable(CurrentPage < MaxPage);

    // Caps only the displayed numbers: page 120 of 150 is shown with 99 for both, while
    // CurrentPage stays 120.
    auto displayedPage = [](int page) { return std::min(page + ViewMinPage - MinPage, ViewMaxPage); };
    PageText->SetText(
        TextManager::Instance().GetString("COMMON_PAGE", displayedPage(CurrentPage), displayedPage(MaxPage)));
}

REGISTER_COMPONENT(PagerSet)

}  // namespace game
