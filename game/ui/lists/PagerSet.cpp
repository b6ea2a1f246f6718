#include "game/ui/lists/PagerSet.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/Debug.h"
#include "game/core/TextManager.h"
#include "game/ui/lists/RowListSet.h"

namespace game {

int PagerSet::CalcMaxPage(int total) {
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
    int before = std::exchange(CurrentPage, std::clamp(current, MinPage, MaxPage));
    UpdateComponent();
    if (CurrentPage != before) OnValueChanged(this);
}

void PagerSet::UpdateComponent() {
    for (const auto& button : {MinButton, DecButton})
        if (button) button->SetInteractable(CurrentPage > MinPage);
    for (const auto& button : {MaxButton, IncButton})
        if (button) button->SetInteractable(CurrentPage < MaxPage);
    auto shown = [](int page) { return std::min(page + ViewMinPage - MinPage, ViewMaxPage); };
    PageText->SetText(TextManager::Instance().GetString("COMMON_PAGE", shown(CurrentPage), shown(MaxPage)));
}

void PagerSet::OnCreatedPrefab(std::string name, engine::Ptr<engine::SceneObject> instance) {
    auto button = instance->Get<engine::Button>();
    if (name == "MinButton")
        MinButton = button;
    else if (name == "MaxButton")
        MaxButton = button;
    else if (name == "DecButton")
        DecButton = button;
    else if (name == "IncButton")
        IncButton = button;
    else
        Debug::LogWarning("Invalid name=[", name, "] instance=", instance->name);
}

REGISTER_COMPONENT(PagerSet)

}  // namespace game
