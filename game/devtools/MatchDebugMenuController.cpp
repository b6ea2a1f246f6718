#include "game/devtools/MatchDebugMenuController.h"

#include <charconv>
#include <optional>

#include "engine/core/Register.h"
#include "engine/core/World.h"
#include "game/masterdata/match/MatchHighlightDatabase.h"

namespace game {
namespace {

std::optional<int> NumberIn(const engine::Ptr<engine::TextInput>& field) {
    const std::string& text = field->GetValue();
    int number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

}  // namespace

void MatchDebugMenuController::OnFirstFrame() {
    SceneController = engine::World::FindFirst<MatchSceneController>();
    InputHighlightID->SetValue(std::to_string(MatchHighlightDatabase::GetAll().front().Id));
}

void MatchDebugMenuController::OnClickButtonPlay() {
    auto highlight = NumberIn(InputHighlightID), attacker = NumberIn(InputAttackerSkillID),
         defender = NumberIn(InputDefenderSkillID), special = NumberIn(InputSpecialSkillID);
    if (SceneController && highlight && attacker && defender && special)
        SceneController->DebugPlay(*highlight, PlayType::OncePlay, *attacker, *defender, *special);
}

void MatchDebugMenuController::OnClickButtonAllPlay() {
    if (SceneController)
        SceneController->DebugPlay(MatchHighlightDatabase::GetAll().front().Id, PlayType::NormalAll, 0, 0, 0);
}

REGISTER_COMPONENT(MatchDebugMenuController)

}  // namespace game
