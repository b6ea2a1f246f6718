#include "game/competitions/DivisionMoveDialog.h"

#include "engine/core/Register.h"
#include "game/cards/CommonDisplay.h"
#include "game/core/TextManager.h"
#include "game/net/ChampionshipSeasons.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/UserDataManager.h"

namespace game {

engine::Ptr<DivisionMoveDialog> DivisionMoveDialog::Generate(const ChampionshipUser& entry) {
    auto dialog = Make<DivisionMoveDialog>(Buttons::OK);
    dialog->SetItem(entry);
    return dialog;
}

DivisionMoveDialog::MoveDivType DivisionMoveDialog::MoveOf(const ChampionshipUser& entry) {
    return entry.next_division > entry.division_rank   ? MoveDivType::Up
           : entry.next_division < entry.division_rank ? MoveDivType::Down
                                                       : MoveDivType::Remain;
}

DivisionMoveDialog::TextKeys DivisionMoveDialog::TextKeysFor(const ChampionshipUser& entry, int topDivision) {
    if (IsBeginner(entry))
        return {"CS_DIV_RESULT_BEGINNER", "CS_DIV_RESULT_UP", "CS_DIV_RESULT_YELL_BEGINNER"};
    constexpr const char* rank = "CS_LEAGUE_RESULT_RANK_SUFF";
    switch (MoveOf(entry)) {
        case MoveDivType::Up:
            return {rank, "CS_DIV_RESULT_UP", "CS_DIV_RESULT_YELL_UP"};
        case MoveDivType::Down:
            return {rank, "CS_DIV_RESULT_DOWN", "CS_DIV_RESULT_YELL_DOWN"};
        case MoveDivType::Remain:
            break;
    }
    return {
        rank, "CS_DIV_RESULT_REMAIN",
        entry.division_rank == topDivision ? "CS_DIV_RESULT_YELL_TOP_REMAIN" : "CS_DIV_RESULT_YELL_REMAIN"};
}

void DivisionMoveDialog::SetItem(const ChampionshipUser& entry) {
    constexpr float BadgeSize[] = {122, 98, 79};  // width of the new division's badge, indexed by MoveDivType
    const auto move = static_cast<std::size_t>(MoveOf(entry));
    const bool isBeginner = IsBeginner(entry);

    const TextKeys keys = TextKeysFor(entry, MaxtDivision());
    SeasonText->SetText(TextOf("CS_TOP_SEASON", entry.championship_season_id));
    RankText->SetText(TextOf(keys.rank, entry.group_ranking));
    DescriptionText->SetText(TextOf(keys.move, CommonDisplay::GetGroupLeagueName(entry.next_division)));
    YellText->SetText(TextOf(keys.cheer));
    RankBackObjects[isBeginner ? 0 : move]->SetActive(true);
    ArrowObjects[move]->SetActive(true);
    KiraObject->SetActive(isBeginner || entry.next_division > entry.division_rank);
    BadgeImage->SetUp(entry.division_rank);
    BeforeBadge->SetUp(entry.division_rank);
    AfterBadge->SetUpAndSizeSet(entry.next_division, BadgeSize[move], CameraSetter::DepthType::Non);

    const auto& player = *UserDataManager::Instance()->UserData;
    ClubNameText->SetText(player.name);
    EmblemImage->SetUp(ItemDatabaseExtention::GetUserDataEmblemId(player), CameraSetter::DepthType::Non);

    for (const auto& [text, number] : {std::pair(WinPointText, entry.group_point),
                                       {MatchText, entry.win_num + entry.draw_num + entry.lose_num},
                                       {WinText, entry.win_num},
                                       {DrawText, entry.draw_num},
                                       {LoseText, entry.lose_num},
                                       {GoalPointText, entry.goal_num},
                                       {GoalAgainsText, entry.goal_num - entry.goal_difference},
                                       {GoalDiffText, entry.goal_difference}})
        text->SetText(std::to_string(number));
}

REGISTER_COMPONENT(DivisionMoveDialog)

}  // namespace game
