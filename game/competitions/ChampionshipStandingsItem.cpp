#include "game/competitions/ChampionshipStandingsItem.h"

#include "engine/core/Register.h"
#include "game/match/hud/MatchFootballerView.h"
#include "game/ui/design/TextSetter.h"

namespace game {
namespace {

// Lines leave out what they have no place for.
void Write(const engine::Ptr<engine::Text>& text, const std::string& words) {
    if (text) text->SetText(words);
}

void Write(const engine::Ptr<engine::Text>& text, int number) { Write(text, std::to_string(number)); }

}  // namespace

engine::Routine ChampionshipStandingsItem::ShowClub(ChampionshipStandingsItemData line) {
    shown = std::move(line);
    if (EmblemView) {
        EmblemView->SetUp(shown.Club.EmblemID, CameraSetter::DepthType::Non);
        co_await engine::Until([this] { return !EmblemView->IsLoading; });
        EmblemView->EffectEnabled(shown.IsMine);
        if (shown.IsMine) EmblemView::GetEffectController()->Play();
    }
    Write(ClubName, shown.Club.Name);
    if (shown.IsMine)
        for (const auto& text : MyClubTextColor)
            TextSetter::SetColor(text, ColorType::ListItem_Expiration_Soon);
}

void ChampionshipStandingsItem::SetStripe(bool isOdd) {
    const char* ground = shown.IsMine ? "#52216E" : isOdd ? "#1C0927" : "#2E123F";
    Get<engine::Image>()->SetColor(*engine::Color::FromHex(ground));
}

void ChampionshipStandingsItem::OnClickEmblem() { shown.Club.ShowProfile(); }

engine::Routine ChampionshipStandingsClubItem::SetUp(ChampionshipStandingsClubItemData data) {
    co_await ShowClub(data);
    Write(StandingNum, data.Rank);
    Write(WinPoint, data.WinPoint);
    Write(MatchNum, data.MatchNum);
    Write(WinNum, data.WinNum);
    Write(DrawNum, data.DrawNum);
    Write(LoseNum, data.LoseNum);
    Write(GoalNum, data.GoalNum);
    Write(LostGoalNum, data.LostGoalNum);
    Write(GoalDeffenceRatio, data.DifferenceNum);

    using Item = ChampionshipStandingsClubItemData;
    if (CompareUpIcon) CompareUpIcon->SetActive(data.Compatestate == Item::CompareState::Up);
    if (CompareDownIcon) CompareDownIcon->SetActive(data.Compatestate == Item::CompareState::Down);
    if (UpperBorder) UpperBorder->SetActive(data.Border == Item::BorderState::UpperBorder);
    if (LowerBorder) LowerBorder->SetActive(data.Border == Item::BorderState::LowerBorder);
    BorderStatusBack[static_cast<std::size_t>(data.Border)]->SetActive(true);
}

engine::Routine ChampionshipStandingsFootballerItem::SetUp(ChampionshipStandingsFootballerItemData data) {
    co_await ShowClub(data);
    Write(StandingNum, data.StandingNum);
    Write(PointNum, data.PointNum);
    if (PosName) MatchFootballerView::SetPosition(PosName, data.PosType);
    Write(FootballerName, data.FootballerName);
    std::string stars;
    for (int i = 0; i < data.StarNum; ++i) stars += "★";
    Write(StarNum, stars);
    const bool awards[] = {data.IsMVP, data.IsBestScorer, data.IsBestEleven};
    for (std::size_t i = 0; i < AwardList.size(); ++i) AwardList[i]->SetActive(awards[i]);
}

REGISTER_COMPONENT(ChampionshipStandingsClubItem)
REGISTER_COMPONENT(ChampionshipStandingsFootballerItem)

}  // namespace game
