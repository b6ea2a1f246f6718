/*
 * Declares a dialog that callers obtain from Generate, already filled in for one season's reward.
 * The championship screen shows one per reward in the server's reply, each after the last.
 */
#pragma once
#include "engine/ui/Text.h"
#include "game/net/ChampionshipRecords.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Shows the cash earned in the matches of a season since this dialog was last shown.
class ChampionshipMatchRewardDialog : public ButtonDialog {
public:
    static engine::Ptr<ChampionshipMatchRewardDialog> Generate(const ChampionshipMatchReward& reward,
                                                               EndedDelegate onEnded = nullptr,
                                                               SelectedDelegate onSelected = nullptr);

private:
    void SetItem(const ChampionshipMatchReward& reward);

    // SetItem writes to all of these without a null check, so they must be set by the time Make
    // returns the dialog.
    engine::Ptr<engine::Text> TitleText, DescriptionText, WinCashText, WinCountText, DrawCashText,
        DrawCountText, LoseCashText, LoseCountText, AmountCashText;

    // Lists the private fields for reflection by name, so a text added above has to be added here
    // too.
    BOOST_DESCRIBE_CLASS(ChampionshipMatchRewardDialog, (ButtonDialog), (), (),
                         (TitleText, DescriptionText, WinCashText, WinCountText, DrawCashText, DrawCountText,
                          LoseCashText, LoseCountText, AmountCashText))
};

}  // namespace game
