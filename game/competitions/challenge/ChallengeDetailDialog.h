#pragma once
#include "game/cards/EmblemView.h"
#include "game/competitions/challenge/ChallengeBonusInfoView.h"
#include "game/competitions/challenge/ChallengeHeader.h"
#include "game/match/hud/MatchTeamView.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Shows the details of a challenge match: both clubs, the cost, the experience to be earned, and the
// missions.
class ChallengeDetailDialog : public ButtonDialog {
public:
    static engine::Routine Open(ChallengeLists::MatchData match);

protected:
    engine::Routine OnRegisted() override;  // waits until the club emblems are loaded

private:
    void ShowMatch(const ChallengeLists::MatchData& match);

    engine::Ptr<engine::Text> TitleText, ApText, ClubExpText, FootBallerExpText;
    engine::Ptr<ChallengeHeader> Difficulty;
    engine::Ptr<game::MatchTeamView> MatchTeamView;
    engine::Ptr<EmblemView> HomeEmblemView, AwayEmblemView;
    std::vector<engine::Ptr<ChallengeBonusInfoView>> ChallengeBonusInfoViewList;
    ChallengeLists::MatchDetailData details;

    BOOST_DESCRIBE_CLASS(ChallengeDetailDialog, (ButtonDialog), (), (),
                         (TitleText, ApText, ClubExpText, FootBallerExpText, Difficulty, MatchTeamView,
                          HomeEmblemView, AwayEmblemView, ChallengeBonusInfoViewList))
};

}  // namespace game
