/*
 * Fills the rows of a group's tables from item data that is ready for display. Both SetUp routines
 * first await ShowClub, which stores the club, waits for its emblem and then sets the name; the
 * other values of the row follow after that. SetStripe and OnClickEmblem read the stored club, so
 * they need ShowClub to have stored it first.
 */
#include "game/competitions/ChampionshipStandingsItem.h"

#include "engine/core/Register.h"
#include "game/ui/design/FootballerPositionTypeExtensions.h"
#include "game/ui/design/TextSetter.h"

namespace game {
namespace {

// Sets one of the row's labels. Does nothing if `text` is null, because some row prefabs lack some of the
// labels.
void SetIfPresent(const engine::Ptr<engine::Text>& text, const std::string& value) {
    if (text) text->SetText(value);
}

void SetIfPresent(const engine::Ptr<engine::Text>& text, int number) {
    SetIfPresent(text, std::to_string(number));
}

}  // namespace

// Takes the data by value, because a reference could dangle by the time the routine resumes after
// its wait. Callers pass a derived item, of which only the common part, Club and IsMine, is kept.
engine::Routine ChampionshipStandingsItem::ShowClub(ChampionshipStandingsItemData data) {
    clubData = std::move(data);
    if (EmblemView) {
        EmblemView->SetUp(clubData.Club.EmblemID, CameraSetter::DepthType::Non);
        // The effect is switched on or off only once loading has ended. A row without an emblem
        // view skips the wait.
        co_await engine::Until([this] { return !EmblemView->IsLoading; });
        EmblemView->EffectEnabled(clubData.IsMine);
        if (clubData.IsMine) EmblemView::GetEffectController()->Play();
    }

    SetIfPresent(ClubName, clubData.Club.Name);
    if (clubData.IsMine)
        for (const auto& text : MyClubTextColor)
            TextSetter::SetColor(text, ColorType::ListItem_Expiration_Soon);
}

void ChampionshipStandingsItem::SetStripe(bool isOdd) {
    const char* background = isOdd ? "#1C0927" : "#2E123F";
    // The colour for the player's club replaces the stripe on odd and even rows alike.
    if (clubData.IsMine) background = "#52216E";
    Get<engine::Image>()->SetColor(*engine::Color::FromHex(background));
}

void ChampionshipStandingsItem::OnClickEmblem() { clubData.Club.ShowProfile(); }

engine::Routine ChampionshipStandingsClubItem::SetUp(ChampionshipStandingsClubItemData data) {
    // ShowClub gets a copy, so `data` is still complete for the lines after the wait.
    co_await ShowClub(data);
    SetIfPresent(StandingNum, data.Rank);
    SetIfPresent(WinPoint, data.WinPoint);
    SetIfPresent(MatchNum, data.MatchNum);
    SetIfPresent(WinNum, data.WinNum);
    SetIfPresent(DrawNum, data.DrawNum);
    SetIfPresent(LoseNum, data.LoseNum);
    SetIfPresent(GoalNum, data.GoalNum);
    SetIfPresent(LostGoalNum, data.LostGoalNum);
    SetIfPresent(GoalDeffenceRatio, data.DifferenceNum);

    using Item = ChampionshipStandingsClubItemData;
    if (CompareUpIcon) CompareUpIcon->SetActive(data.Compatestate == Item::CompareState::Up);
    if (CompareDownIcon) CompareDownIcon->SetActive(data.Compatestate == Item::CompareState::Down);
    if (UpperBorder) UpperBorder->SetActive(data.Border == Item::BorderState::UpperBorder);
    if (LowerBorder) LowerBorder->SetActive(data.Border == Item::BorderState::LowerBorder);
    // The enum's value is the index, from Upper at 0 to Lower at 4. Unlike the icons above, the
    // backgrounds aren't checked for null, so a club row needs all five.
    BorderStatusBack[static_cast<std::size_t>(data.Border)]->SetActive(true);
}

engine::Routine ChampionshipStandingsFootballerItem::SetUp(ChampionshipStandingsFootballerItemData data) {
    co_await ShowClub(data);
    SetIfPresent(StandingNum, data.StandingNum);
    SetIfPresent(PointNum, data.PointNum);
    SetIfPresent(FootballerName, data.FootballerName);
    SetIfPresent(StarNum, data.StarNum);
    SetIfPresent(PosName, FootballerPositionTypeExtensions::GetCode(data.PosType));
    // The colour doesn't go through SetIfPresent, so the label needs its own null check.
    if (PosName) TextSetter::SetColor(PosName, FootballerPositionTypeExtensions::GetColorType(data.PosType));

    const bool awards[] = {data.IsMVP, data.IsBestScorer, data.IsBestEleven};
    // The order of `awards` must match the icons in AwardList, which may hold at most three. A row
    // without icons skips the loop.
    for (std::size_t i = 0; i < AwardList.size(); ++i) AwardList[i]->SetActive(awards[i]);
}

REGISTER_COMPONENT(ChampionshipStandingsClubItem)
REGISTER_COMPONENT(ChampionshipStandingsFootballerItem)

}  // namespace game
