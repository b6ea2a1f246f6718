#include "game/match/hud/MatchCommentaryController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {
namespace {

using LiveValues = MatchCommentaryController::LiveValues;
using Lines = std::vector<const CommentaryTextMaster*>;

// Returns the type of the lines for the current scene: for the main duel, the one that matches the skills
// used; for the duel between a shooter and his opponent, ShootSkill. Returns nothing for other scenes.
std::optional<MatchCommentaryData::ConditionType> SuitableType(const MatchCommentaryData& commentary) {
    const auto& scene = MatchManager().CurrentSceneData;
    if (scene && scene->IsCurrentKeyScene()) return commentary.Type;
    if (scene && scene->IsCurrentParameterShootScene()) return MatchCommentaryData::ConditionType::ShootSkill;
    return std::nullopt;
}

// Returns the lines whose type suits the current scene. If there are none, returns all lines.
Lines SuitableLines(const std::vector<CommentaryTextMaster>& rows, const MatchCommentaryData& commentary) {
    const auto type = SuitableType(commentary);
    Lines all, suitable;
    for (const auto& row : rows) {
        all.push_back(&row);
        if (type && row.Type == static_cast<int>(*type)) suitable.push_back(&row);
    }
    return suitable.empty() ? all : suitable;
}

// Returns true if the current scene shows a free kick, a penalty or a corner.
bool IsSetPiece() {
    const MatchTurnData* turn = MatchManager().CurrentTurn();
    const auto& scene = MatchManager().CurrentSceneData;
    return turn && turn->IsAccidentTurn && scene && scene->IsCurrentCommentaryScene();
}

std::optional<CommentaryVariableType> VariableNamed(std::string_view name) {
    for (const auto& variable : commentaryVariableTypeValues)
        if (GetStringValue(variable.member) == name) return variable.member;
    return std::nullopt;
}

// Returns the text that replaces a variable in a commentary line, or an empty string if it is unknown.
std::string ValueOf(CommentaryVariableType variable, const MatchCommentaryData& commentary,
                    const LiveValues& live) {
    std::string text;
    if (auto stored = commentary.VariableStrings.find(variable); stored != commentary.VariableStrings.end())
        text = stored->second;
    else if (auto liveValue = live.find(variable); liveValue != live.end())
        text = liveValue->second;

    // A position on the pitch is stored as a grid cell, which has a localized name.
    if (variable == CommentaryVariableType::Grid && !text.empty())
        return TextManager::Instance().GetString(Format(MatchCommentaryController::GridTextKeyName, text));
    return text;
}

}  // namespace

void MatchCommentaryController::Initialize() {
    CommentaryTextMasters.clear();
    for (auto& row : CommentaryTextDatabase::GetAll()) CommentaryTextMasters[row.SceneId].push_back(row);
}

MatchCommentaryData* MatchCommentaryController::CurrentCommentaryData() {
    auto& manager = MatchManager();
    using Status = MatchScenePlaybackManager::MatchStatus;
    switch (manager.Status) {
        case Status::Start:
            return &manager.StartCommentaryData;
        case Status::Half:
            return &manager.HarfCommentaryData;
        case Status::Finish:
            return &manager.FinishCommentaryData;
        case Status::Playing:
            break;
    }
    const auto& highlight = manager.CurrentHighLightData;
    return highlight && highlight->ResponseData ? &highlight->ResponseData->CommentaryTurnData : nullptr;
}

void MatchCommentaryController::SetCurrentVariable(CommentaryVariableType type, const std::string& data) {
    if (auto* current = CurrentCommentaryData()) current->SetVariable(type, data);
}

// Chooses a commentary line for a scene and shows it after its delay.
void MatchCommentaryController::Play(int sceneID, int selectID) {
    static const MatchCommentaryData noCommentary;
    const auto* current = CurrentCommentaryData();
    const auto& commentary = current ? *current : noCommentary;
    const CommentaryTextMaster* line = ChooseLine(sceneID, selectID, commentary);
    if (!line) return;
    const std::string text = TextOfLine(*line, commentary);
    const float delay = static_cast<float>(line->OffsetMsec) / 1000;

    // The line on a set piece usually appears after the shot. Until then, the line on the foul or the save
    // before it would stay on the screen, even while the ball enters the goal.
    constexpr float previousLineSeconds = 1.5f;
    if (IsSetPiece() && delay > previousLineSeconds) StartRoutine(Show("", previousLineSeconds));
    StartRoutine(Show(text, delay));
}

// Returns the line that `selectID` specifies, or else a random suitable line. Returns null if the scene has
// no such line.
const CommentaryTextMaster* MatchCommentaryController::ChooseLine(
    int sceneID, int selectID, const MatchCommentaryData& commentary) const {
    auto found = CommentaryTextMasters.find(sceneID);
    if (found == CommentaryTextMasters.end()) return nullptr;
    const auto& rows = found->second;
    if (selectID >= 0) {
        const auto index = static_cast<std::size_t>(selectID);
        return index < rows.size() ? &rows[index] : nullptr;
    }

    const Lines candidates = SuitableLines(rows, commentary);
    const int chosen = Utility::RandomBelow(static_cast<int>(candidates.size()));
    return candidates[static_cast<std::size_t>(chosen)];
}

// Returns the text of a line with the current names and scores.
std::string MatchCommentaryController::TextOfLine(const CommentaryTextMaster& line,
                                                  const MatchCommentaryData& commentary) const {
    const auto& manager = MatchManager();
    LiveValues live{{CommentaryVariableType::HomeClubScore, std::to_string(manager.HomeScore)},
                    {CommentaryVariableType::AwayClubScore, std::to_string(manager.AwayScore)}};
    AddLiveValues(live);
    const std::string text = TextManager::Instance().GetString(line.CommentaryKey);
    return FormatLine(text, line.Variable, commentary, live);
}

std::string MatchCommentaryController::FormatLine(const std::string& text, std::string_view variables,
                                                  const MatchCommentaryData& commentary,
                                                  const LiveValues& live) {
    std::vector<std::string> values;
    std::size_t start = 0;
    while (start <= variables.size()) {
        const std::size_t end = std::min(variables.find(',', start), variables.size());
        const std::string_view name = variables.substr(start, end - start);
        const auto variable = VariableNamed(name);
        // Anything that isn't the name of a variable is inserted as it is.
        values.push_back(variable ? ValueOf(*variable, commentary, live) : std::string(name));
        start = end + 1;
    }
    std::vector<FormatArgument> arguments(values.begin(), values.end());
    return FormatText(text, arguments);
}

void MatchCommentaryController::Clear() {
    StopRoutines();
    CommentaryText->SetText("");
}

engine::Routine MatchCommentaryController::Show(std::string line, float delay) {
    if (delay > 0) co_await engine::Seconds(delay);
    CommentaryText->SetText(line);
    TextAnimation->Play("MatchCommentary");
}

REGISTER_COMPONENT(MatchCommentaryController)

}  // namespace game
