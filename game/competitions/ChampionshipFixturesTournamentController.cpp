#include "game/competitions/ChampionshipFixturesTournamentController.h"

#include "engine/core/Register.h"
#include "game/core/Debug.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {
namespace {

void PaintFrame(const engine::Ptr<engine::Image>& frame, const ChampionshipBracket::Club& slot) {
    if (!slot.isChampion && !slot.isWin) return;
    frame->SetColor(ColorTypeExtensions::GetColor(slot.isChampion
                                                      ? ColorType::Championship_TournamentLine_Champion
                                                      : ColorType::Championship_TournamentLine_Win));
}

}  // namespace

void ChampionshipFixturesClubTag::SetIcon(const ChampionshipBracket::Club& slot, const ChampionshipClub& club,
                                          bool isPlayer, bool isDispDetail) {
    Emblem->Object()->SetActive(slot.entry != nullptr);
    LoseCover->SetActive(!slot.isRemaining);
    if (!slot.entry) return;
    if (isDispDetail) Club = club;
    ClubNameText->SetText(club.Name);
    Emblem->SetUp(club.EmblemID, CameraSetter::DepthType::Non);
    Emblem->EffectEnabled(isPlayer);
    if (isPlayer) {
        TextSetter::SetColor(ClubNameText, ColorType::Common_Title);
        EmblemView::GetEffectController()->Play();
    }
    PaintFrame(Frame, slot);
}

void ChampionshipFixturesMatchIcon::SetIcon(const ChampionshipBracket::Club& slot,
                                            const ChampionshipClub& club) {
    const bool isKnown = slot.entry != nullptr;
    ClubEmblem->Object()->SetActive(isKnown);
    Unknown->SetActive(!isKnown);
    LoseCover->SetActive(isKnown && !slot.isRemaining);
    if (!isKnown) return;
    ClubEmblem->SetUp(club.EmblemID, CameraSetter::DepthType::Non);
    PaintFrame(Frame, slot);
}

void ChampionshipFixturesTournamentMatchData::SetMatchData(const ChampionshipBracket::Match& match) {
    using Winner = ChampionshipBracket::Match::Winner;
    const bool isDecided = match.winner != Winner::Unknown;
    const bool showsScore = isDecided && match.isScheduled;
    UpperPointText->SetText(showsScore ? std::to_string(match.homePoint) : "");
    BottomPointText->SetText(showsScore ? std::to_string(match.awayPoint) : "");
    if (!isDecided) return;
    const bool isHomeWin = match.winner == Winner::Home;
    TextSetter::SetColor(isHomeWin ? UpperPointText : BottomPointText, ColorType::Common_Title);
    const auto color =
        ColorTypeExtensions::GetColor(match.isChampion ? ColorType::Championship_TournamentLine_Champion
                                                       : ColorType::Championship_TournamentLine_Win);
    for (const auto& line : isHomeWin ? UpperLine : BottomLine) line->SetColor(color);
    for (const auto& line : WiningLine) line->SetColor(color);
    if (!match.isScheduled)
        for (const auto& line : BottomLine) line->Object()->SetActive(false);
}

engine::Routine ChampionshipFixturesTournamentController::SetTournamentResult(
    List<ChampionshipTournament> matchList, List<ChampionshipUser> userList, bool isDispDetail) {
    const auto bracket = ChampionshipBracket::Of(matchList, userList);
    if (!bracket) {
        Debug::LogError("Can't show the tournament bracket: the draw hasn't taken place yet");
        co_return;
    }
    Cup->SetUp(matchList.front()->division_rank, ClubAchievements::Trophy::CupGold);
    const auto profiles = co_await FetchProfiles(userList);
    if (!profiles.HasValue()) co_return;

    const auto player = UserDataManager::Instance()->UserData;
    auto clubOf = [&](const ChampionshipBracket::Club& slot) {
        return slot.entry ? ChampionshipClub::Of(slot.entry, profiles) : ChampionshipClub();
    };
    for (std::size_t i = 0; i < ClubTags.size(); ++i) {
        const auto& slot = bracket->firstRoundClubs[i];
        const bool isPlayer = player && slot.entry && slot.entry->user_id == player->id;
        ClubTags[i]->SetIcon(slot, clubOf(slot), isPlayer, isDispDetail);
    }
    for (std::size_t i = 0; i < MatchIcons.size(); ++i) {
        MatchIcons[i]->SetIcon(bracket->winners[i], clubOf(bracket->winners[i]));
        MatchDatas[i]->SetMatchData(bracket->matches[i]);
        if (!bracket->IsBranchEmpty(i)) continue;
        MatchIcons[i]->Object()->SetActive(false);
        MatchDatas[i]->Object()->SetActive(false);
    }
    co_await MenuDirection::EnterScreenByFade(Content, true);
}

REGISTER_COMPONENT(ChampionshipFixturesClubTag)
REGISTER_COMPONENT(ChampionshipFixturesMatchIcon)
REGISTER_COMPONENT(ChampionshipFixturesTournamentMatchData)
REGISTER_COMPONENT(ChampionshipFixturesTournamentController)

}  // namespace game
