/*
 * Fills the end-of-season dialog from a single entry. Comparing the entry's division with its next
 * one gives the move, which selects the texts, the arrow and the size of the new badge; beginners
 * have their own texts and background. The club name and the emblem come from the local user data,
 * so the entry has to be the player's own.
 */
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
    // A larger number is a higher division: going from 3 to 4 is Up, from 4 to 3 Down.
    if (entry.next_division > entry.division_rank) return MoveDivType::Up;
    if (entry.next_division < entry.division_rank) return MoveDivType::Down;
    return MoveDivType::Remain;
}

DivisionMoveDialog::TextKeys DivisionMoveDialog::TextKeysFor(const ChampionshipUser& entry, int topDivision) {
    // Checked before the move, so a beginner gets the promotion text whatever next_division says.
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
    // A club in the top division can't rise any further, so staying there has its own message.
    if (entry.division_rank == topDivision)
        return {rank, "CS_DIV_RESULT_REMAIN", "CS_DIV_RESULT_YELL_TOP_REMAIN"};
    return {rank, "CS_DIV_RESULT_REMAIN", "CS_DIV_RESULT_YELL_REMAIN"};
}

// Shows the club's final rank, its next division and its results.
void DivisionMoveDialog::SetItem(const ChampionshipUser& entry) {
    const TextKeys keys = TextKeysFor(entry, MaxtDivision());
    SeasonText->SetText(TextOf("CS_TOP_SEASON", entry.championship_season_id));
    RankText->SetText(CommonDisplay::RankText(entry.group_ranking, keys.rank));
    DescriptionText->SetText(TextOf(keys.move, CommonDisplay::GetGroupLeagueName(entry.next_division)));
    YellText->SetText(TextOf(keys.cheer));
    ShowMove(entry);

    const auto& player = *UserDataManager::Instance()->UserData;
    ClubNameText->SetText(player.name);
    EmblemImage->SetUp(ItemDatabaseExtention::GetUserDataEmblemId(player), CameraSetter::DepthType::Non);
    ShowRecord(entry);
}

// Shows the badges of the old and the new division, with an arrow between them.
void DivisionMoveDialog::ShowMove(const ChampionshipUser& entry) {
    // The value serves as an index: Up is 0, Remain 1, Down 2. RankBackObjects and ArrowObjects
    // must be filled in this order.
    const auto move = static_cast<std::size_t>(MoveOf(entry));
    constexpr auto promotion = static_cast<std::size_t>(MoveDivType::Up);
    // The end of a beginner's season is always celebrated like a promotion.
    const std::size_t background = IsBeginner(entry) ? promotion : move;
    // Objects are only switched on here, never off, so the others must be inactive beforehand and
    // the function suits one call per dialog.
    RankBackObjects[background]->SetActive(true);
    // The arrow follows the real move even for beginners: one who remains gets background 0 but
    // arrow 1.
    ArrowObjects[move]->SetActive(true);
    KiraObject->SetActive(background == promotion);

    // The new badge is widest after a promotion and narrowest after a relegation.
    constexpr float newBadgeWidths[] = {122, 98, 79};  // indexed by MoveDivType
    BadgeImage->SetUp(entry.division_rank);
    BeforeBadge->SetUp(entry.division_rank);
    AfterBadge->SetUpAndSizeSet(entry.next_division, newBadgeWidths[move], CameraSetter::DepthType::Non);
}

void DivisionMoveDialog::ShowRecord(const ChampionshipUser& entry) {
    WinPointText->SetText(std::to_string(entry.group_point));
    // The entry's results are added up to get the matches played: 5 wins, 2 draws and 3 defeats
    // make 10.
    MatchText->SetText(std::to_string(entry.win_num + entry.draw_num + entry.lose_num));
    WinText->SetText(std::to_string(entry.win_num));
    DrawText->SetText(std::to_string(entry.draw_num));
    LoseText->SetText(std::to_string(entry.lose_num));
    GoalPointText->SetText(std::to_string(entry.goal_num));
    // Goals conceded are derived from the difference: 12 scored with a difference of 5 means 7
    // conceded, with -3 it means 15.
    GoalAgainsText->SetText(std::to_string(entry.goal_num - entry.goal_difference));
    GoalDiffText->SetText(std::to_string(entry.goal_difference));
}

REGISTER_COMPONENT(DivisionMoveDialog)

}  // namespace game
