/*
 * Builds the grid of cell buttons and passes a tapped cell on through GridButtonEvent. The first
 * view created becomes the shared instance, and the static switch for the buttons works through
 * it. Further views return early and build no buttons.
 */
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
    if (DebugButton) CreateGridButtons();
}

void MatchPlayerDebugView::CreateGridButtons() {
    constexpr float top = 200, buttonWidth = 100, buttonHeight = 50;
    for (int i = 0; i < GridHelper::Cells; ++i) {
        const int cell = GridHelper::CellOf(i);
        const int column = i % GridHelper::Columns;
        const int row = i / GridHelper::Columns;

        auto button = engine::Instantiate("UI/Debug/Prefabs/GridButton", DebugButton);
        button->name = "Button" + std::to_string(i);
        // Rows go downwards from 200: the button in column 1 of row 1 is at (100, 150).
        button->transform.SetAnchoredPosition({column * buttonWidth, top - row * buttonHeight});
        button->GetInChildren<engine::Text>(true)->SetText(std::to_string(cell));
        // The cell is captured by value, because the tap comes long after the loop has ended.
        button->Get<engine::Button>()->OnClick.Add({this, [this, cell] { GridButtonEvent(cell); }});
    }
}

void MatchPlayerDebugView::DebugButtonEnabled(bool enabled) {
    if (!instance || !instance->DebugButton) return;
    instance->DebugButton->SetActive(enabled);
    instance->DebugToggleButton->SetActive(enabled);
}

void MatchPlayerDebugView::DebugTimeLog(const std::string& logName, bool isError) {
    // A duration in float counts in seconds, so 250 milliseconds are logged as 0.25.
    const std::chrono::duration<float> elapsed = std::chrono::steady_clock::now() - DebugTime;
    if (isError) Debug::LogError(logName, ":", elapsed.count());
}

REGISTER_COMPONENT(MatchPlayerDebugView)

}  // namespace game
