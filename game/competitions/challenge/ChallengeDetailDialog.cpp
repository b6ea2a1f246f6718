/*
 * Fills the dialog in two steps. ShowMatch sets the texts and the emblem views, then OnRegisted
 * waits for the emblems and passes their sprites on to the team view. ShowMatch must run first,
 * since OnRegisted reads the details that it stores.
 */
#include "game/competitions/challenge/ChallengeDetailDialog.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/ui/screens/Loading.h"

namespace game {

engine::Routine ChallengeDetailDialog::Open(ChallengeLists::MatchData match) {
    auto dialog = Make<ChallengeDetailDialog>(Buttons::Close);
    dialog->ShowMatch(match);
    co_await dialog->Show();
}

void ChallengeDetailDialog::ShowMatch(const ChallengeLists::MatchData& match) {
    details = match.MatchDatailData;
    HomeEmblemView->SetUp(details.HomeEmblemId, CameraSetter::DepthType::Non);
    AwayEmblemView->SetUp(details.AwayEmblemId, CameraSetter::DepthType::Non);

    TitleText->SetText(match.Name);
    ApText->SetText(TextOf("COMMON_MINUS", match.UseActionPoint));
    Difficulty->SetDifficulty(match.Difficulty);
    ClubExpText->SetText(std::to_string(details.ExpClub));
    FootBallerExpText->SetText(std::to_string(details.ExpFootballer));
    // Goes by the rows of the dialog, of which there may be at most three, the size of
    // BonusDataList.
    for (std::size_t i = 0; i < ChallengeBonusInfoViewList.size(); ++i)
        ChallengeBonusInfoViewList[i]->Initialze(match.BonusDataList[i]);
}

// Waits until both club emblems have loaded or failed to load. The dialog then opens, with a gap if an emblem
// is missing.
engine::Routine ChallengeDetailDialog::OnRegisted() {
    co_await ButtonDialog::OnRegisted();
    // Stays alive until the routine ends, so it covers the whole wait for the emblems.
    LoadingScope loading;
    co_await engine::Until([this] { return !HomeEmblemView->IsLoading && !AwayEmblemView->IsLoading; });
    MatchTeamView->Initialze(HomeEmblemView->EmblemSprite, AwayEmblemView->EmblemSprite, details.HomeName,
                             details.AwayName, details.HomeOVR, details.AwayOVR);
}

REGISTER_COMPONENT(ChallengeDetailDialog)

}  // namespace game
