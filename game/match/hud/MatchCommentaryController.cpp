#include "game/match/hud/MatchCommentaryController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

using Condition = MatchCommentaryData::ConditionType;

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

void MatchCommentaryController::Play(int sceneID, int selectID) {
    static const MatchCommentaryData noData;
    const auto* current = CurrentCommentaryData();
    const auto& data = current ? *current : noData;
    const CommentaryTextMaster* row = ChooseLine(sceneID, selectID, data);
    if (!row) return;
    shownKeys.insert(std::string(row->CommentaryKey));
    auto& manager = MatchManager();
    LiveValues live{{CommentaryVariableType::HomeClubScore, std::to_string(manager.HomeScore)},
                    {CommentaryVariableType::AwayClubScore, std::to_string(manager.AwayScore)}};
    AddLiveValues(live);
    StartRoutine(
        Show(FormatLine(TextManager::Instance().GetString(row->CommentaryKey), row->Variable, data, live),
             static_cast<float>(row->OffsetMsec) / 1000));
}

// Selects a random commentary line, preferably one not yet shown in this match. For a duel, prefers lines
// that match the skills used. For a shot, prefers lines about shots.
const CommentaryTextMaster* MatchCommentaryController::ChooseLine(int sceneID, int selectID,
                                                                  const MatchCommentaryData& data) const {
    auto found = CommentaryTextMasters.find(sceneID);
    if (found == CommentaryTextMasters.end()) return nullptr;
    const auto& rows = found->second;
    if (selectID >= 0) {
        auto at = static_cast<std::size_t>(selectID);
        return at < rows.size() ? &rows[at] : nullptr;
    }
    const auto& scene = MatchManager().CurrentSceneData;
    std::vector<const CommentaryTextMaster*> preferred, all;
    bool isKeyScene = scene && scene->IsCurrentKeyScene();
    bool isShot = scene && scene->IsCurrentParameterShootScene();
    const int type = static_cast<int>(isKeyScene ? data.Type : Condition::ShootSkill);
    for (const auto& row : rows) {
        all.push_back(&row);
        if ((isKeyScene || isShot) && row.Type == type) preferred.push_back(&row);
    }
    auto& candidates = preferred.empty() ? all : preferred;
    std::vector<const CommentaryTextMaster*> unused;  // lines not yet shown in this match
    std::copy_if(candidates.begin(), candidates.end(), std::back_inserter(unused),
                 [this](const auto* row) { return !shownKeys.contains(std::string(row->CommentaryKey)); });
    if (!unused.empty()) candidates = unused;
    return candidates[static_cast<std::size_t>(Utility::RandomBelow(static_cast<int>(candidates.size())))];
}

std::string MatchCommentaryController::FormatLine(const std::string& text, std::string_view variables,
                                                  const MatchCommentaryData& data, const LiveValues& live) {
    std::vector<std::string> values;
    for (std::size_t at = 0; at <= variables.size();) {
        std::size_t end = std::min(variables.find(',', at), variables.size());
        std::string name(variables.substr(at, end - at));
        at = end + 1;
        for (const auto& variable : commentaryVariableTypeValues) {
            if (GetStringValue(variable.member) != name) continue;
            auto stored = data.VariableStrings.find(variable.member);
            auto current = live.find(variable.member);
            name = stored != data.VariableStrings.end() ? stored->second
                   : current != live.end()              ? current->second
                                                        : "";
            if (variable.member == CommentaryVariableType::Grid && !name.empty())
                name = TextManager::Instance().GetString(Format(GridTextKeyName, name));
            break;
        }
        values.push_back(std::move(name));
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
