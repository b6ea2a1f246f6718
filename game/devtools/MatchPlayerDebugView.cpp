#include "game/devtools/MatchPlayerDebugView.h"

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/core/Debug.h"
#include "game/net/club/GridHelper.h"

namespace game {

void MatchPlayerDebugView::OnCreated() {
    if (instance) return;
    instance = engine::Ptr<MatchPlayerDebugView>(this);
    if (!DebugButton) return;
    for (int i = 0; i < GridHelper::Cells; ++i) {
        auto button = engine::Instantiate("UI/Debug/Prefabs/GridButton", DebugButton);
        const int cell = GridHelper::CellOf(i);
        button->name = "Button" + std::to_string(i);
        button->transform.SetAnchoredPosition(
            {i % GridHelper::Columns * 100.0f, 200 - i / GridHelper::Columns * 50.0f});
        button->GetInChildren<engine::Text>(true)->SetText(std::to_string(cell));
        button->Get<engine::Button>()->OnClick.Add({this, [this, cell] { GridButtonEvent(cell); }});
    }
}

void MatchPlayerDebugView::DebugButtonEnabled(bool enabled) {
    if (!instance || !instance->DebugButton) return;
    instance->DebugButton->SetActive(enabled);
    instance->DebugToggleButton->SetActive(enabled);
}

void MatchPlayerDebugView::DebugTimeLog(const std::string& logName, bool isError) {
    const std::chrono::duration<float> passed = std::chrono::steady_clock::now() - DebugTime;
    if (isError) Debug::LogError(logName, ":", passed.count());
}

REGISTER_COMPONENT(MatchPlayerDebugView)

}  // namespace game
