/*
 * Turns the selected squad and its match into the state of the panels: which buttons and name
 * plates are visible, and which texts, colours and images they show. SetUpByTeamType has to run
 * before SwitchDisplayByPlayerType, because it stores isProfile, from which the latter derives
 * isEditable. That flag in turn decides whether the tactics can be moved and whether an arrow is
 * highlighted. Two more values outlive a call: the match cost, which is compared with the club's
 * vitality in every frame, and the power that later edits are measured against.
 */
#include "game/team/squad/SquadUIController.h"

#include "engine/core/Register.h"
#include "game/cards/CommonDisplay.h"
#include "game/cards/IconManager.h"
#include "game/cards/SkillDatabaseExtension.h"
#include "game/cards/SkillDetailDialog.h"
#include "game/core/TextManager.h"
#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/masterdata/competition/ChallengeStageDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/net/club/TeamManager.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/screens/CommonHeaderController.h"

namespace game {

// Shows the buttons that are needed for this type of squad and its match.
void SquadUIController::SetUpByTeamType(const SquadDeliveryData& selection, bool canGoMatch) {
    const bool isChampionship = selection.TeamType == TeamType::Championship;
    const bool isChallenge = selection.TeamType == TeamType::Challenge;
    isProfile = selection.TeamType == TeamType::Profile;
    // Championship matches start without the player, except friendly matches.
    const bool startsAutomatically = isChampionship && !selection.IsFrendlyMatch;
    // For a championship match that isn't friendly this is false even if canGoMatch is true, so
    // the player gets the save and stamina buttons instead of the kick-off buttons.
    const bool canKickOff = canGoMatch && !isProfile && !startsAutomatically;
    const bool hasOpponent = isChampionship || (isChallenge && canGoMatch);
    MatchButtons->SetActive(canKickOff);
    // A profile gets neither group, so !canKickOff alone isn't enough here.
    SaveButtons->SetActive(!canKickOff && !isProfile);
    StaminaButton->Object()->SetActive(isChampionship && !canKickOff);
    // A championship opponent can be viewed even if the match can't be started from here, but a
    // challenge opponent only if it can. Both need the opponent's team data.
    OpponentButton->Object()->SetActive(selection.VsTeamData && hasOpponent);
    OwnButtons->SetActive(!isProfile);
    ProfileButton->Object()->SetActive(isProfile);

    // Switches the parent, so that everything grouped with the cost text disappears too.
    UseActionPointText->Object()->Parent()->SetActive(isChallenge);
    ShowMatch(selection);
}

// Displays the match that the squad is for or, if there is none, the type of squad.
void SquadUIController::ShowMatch(const SquadDeliveryData& selection) {
    switch (selection.TeamType) {
        case TeamType::Challenge:
            if (selection.MatchID < 1)
                SquadClubUI->ShowNote(TextOf("SQUAD_SELECTION_TAB_CHALLENGE"));
            else
                ShowChallengeMatch();
            break;
        case TeamType::Championship:
            // Unlike for challenges, where 0 means no match, a MatchID of 0 counts as a match
            // here.
            if (selection.MatchID < 0)
                SquadClubUI->ShowNote(TextOf("SQUAD_SELECTION_TAB_CHAMPIONSHIP"));
            else
                SquadClubUI->SettingItemsForChampionship(selection.NextMatchTime);
            break;
        case TeamType::Event:
            SquadClubUI->ShowNote(TextOf("SQUAD_SELECTION_TAB_EVENT"));
            break;
        default:
            SquadClubUI->SettingItemsForProfile(selection.DivisionRank, selection.Ranking);
    }
}

// The match and stage come from TeamManager's ChallengeData. The MatchID of the selection only
// decides whether this method is called.
void SquadUIController::ShowChallengeMatch() {
    const auto& chosen = TeamManager::Instance()->ChallengeData;
    const ChallengeMatchMaster match = ChallengeMatchDatabase::Get(chosen.MatchId);
    const ChallengeStageMaster stage = ChallengeStageDatabase::Get(chosen.StageId);
    SquadClubUI->SettingItemsForChallenge(TextOf(stage.NameTk), TextOf(match.NameTk));
    // Kept in a member because UpdateCostColor needs it again in later frames.
    actionPoints = match.ActionPoint;
    UseActionPointText->SetText(TextOf("COMMON_MINUS", actionPoints));
    UpdateCostColor();
}

// Updates the colour of the match cost. Called in every frame, because the club's vitality recovers while the
// player edits the squad.
void SquadUIController::UpdateCostColor() {
    // Vitality equal to the cost is enough: with a cost of 10, 10 passes and 9 doesn't.
    const bool isEnough = CommonHeaderController::Instance()->NowLocalVitality >= actionPoints;
    TextSetter::SetColor(UseActionPointText,
                         isEnough ? ColorType::Ap_Possible_Text : ColorType::Ap_Impossible_Text);
}

void SquadUIController::SwitchDisplayByPlayerType(const SquadDeliveryData& selection) {
    const bool isOwn = selection.PlayerType == PlayerType::Self;
    // The player's own squad is also read-only when it is shown as a profile. It then gets the
    // club name plate and goes through ShowOtherClub.
    isEditable = isOwn && !isProfile;
    SquadSetSwitch->SetActive(isEditable);
    ClubNamePlate->SetActive(!isEditable);

    AttDefBalanceSlider->SetInteractable(isEditable);
    AttDefBalanceSlider->Handle->SetActive(isEditable);
    // Depends on isOwn, not isEditable, so the balance of the player's own squad stays uncovered
    // in a profile although the slider is locked.
    NeutralGauge->SetActive(!isOwn);
    // Must follow the assignment of isEditable, or the arrow of the previously displayed squad
    // could stay highlighted.
    AttDefBalanceSliderUpdate();

    OwnTeamButton->Object()->SetActive(!isOwn && !isProfile);
    if (!isProfile) OwnButtons->Parent()->SetActive(isOwn);
    if (!isEditable) ShowOtherClub(selection);
}

// Displays the name and emblem of the opponent, or of the club whose profile is displayed.
void SquadUIController::ShowOtherClub(const SquadDeliveryData& selection) {
    auto teams = TeamManager::Instance();
    std::string name = selection.ClubName;
    int emblem = selection.EmblemID;
    // The values from the selection remain in use for the other team types, such as profiles.
    if (selection.TeamType == TeamType::Championship) {
        name = selection.VsTeamData ? std::string(selection.VsTeamData->team_name) : "";
        emblem = teams->ChampionshipNextMatchData.NextVsUserEmblemID;
    } else if (selection.TeamType == TeamType::Challenge) {
        name = teams->ChallengeData.Name;
        emblem = teams->ChallengeData.EmblemId;
    }
    constexpr float emblemSize = 110;
    ClubNameText->SetText(name.empty() ? "Vs Team" : name);
    // Emblem IDs below 1 are replaced by 1.
    CommonDisplay::DisplayEmblem(EmblemView, std::max(emblem, 1), emblemSize);
}

void SquadUIController::SetPages(int count, int currentPage) {
    for (int page = 0; page < std::ssize(PageControllers); ++page) {
        const auto& dot = PageControllers[static_cast<std::size_t>(page)];
        // Pages count from 0. With count 3 and currentPage 1, the first three dots are visible and
        // the second is highlighted. If currentPage equals count, no visible dot is highlighted.
        dot->Object()->SetActive(page < count);
        dot->SetSprite(PageSprite[page == currentPage ? 1 : 0]);
    }
    PageButtons->SetActive(count > 1);
}

// Highlights the arrow for the current tactics. For squads that can only be viewed, no arrow is highlighted.
void SquadUIController::AttDefBalanceSliderUpdate() {
    const engine::Color highlightColor = ColorTypeExtensions::GetColor(ColorType::Common_Title);
    const engine::Color normalColor{0x52 / 255.0f, 0x21 / 255.0f, 0x6E / 255.0f};
    // 0 matches no arrow, since the loop compares it with i + 1. Tactics 3 highlights
    // ArrowImages[2].
    const int highlightedArrow = isEditable ? GetTactics() : 0;  // the number of an arrow, starting at 1
    for (std::size_t i = 0; i < ArrowImages.size(); ++i) {
        const bool isHighlighted = static_cast<int>(i) + 1 == highlightedArrow;
        ArrowImages[i]->SetColor(isHighlighted ? highlightColor : normalColor);
    }
}

void SquadUIController::SetFormationText(int defence, int midfield, int attack) {
    // The order must match the order of the text fields in FormationText.
    const int counts[] = {defence, midfield, attack};
    for (std::size_t line = 0; line < FormationText.size(); ++line)
        FormationText[line]->SetText(std::to_string(counts[line]));
}

// Displays the power of the squad, with an arrow if unsaved changes have made it rise or fall.
void SquadUIController::SetIntegratedForce(int power, bool isSaved) {
    // This is the power to compare with. After ForgetIntegratedForce it is -1, so the next power
    // is adopted even if isSaved is false. If 500 was saved, an edit to 520 shows "520↑", and
    // returning to 500 removes the arrow.
    if (isSaved || CurrentTotalPower < 0) CurrentTotalPower = power;
    std::string text = std::to_string(power);
    if (power > CurrentTotalPower)
        text = ColorTypeExtensions::GetColorTag(text + "↑", ColorType::Up_Team_Total_Power);
    else if (power < CurrentTotalPower)
        text = ColorTypeExtensions::GetColorTag(text + "↓", ColorType::Down_Team_Total_Power);
    IntegratedForceText->SetText(text);
}

void SquadUIController::SetTeamOVRForVsTeam(int power) {
    // Leaves CurrentTotalPower alone, so viewing an opponent doesn't change what the player's own
    // squad is compared with.
    IntegratedForceText->SetText(power < 0 ? "" : std::to_string(power));
}

void SquadUIController::SetCaptain(const FootballerMaster* captain) {
    constexpr bool isLongName = false;
    CaptainText->SetText(captain ? FootballerDatabaseExtension::GetVisibleName(*captain, isLongName) : "");

    // Without a captain, or with a skill ID of 0 or less, the skill button is hidden. The ID is
    // stored for OnClickIcon.
    CaptainSkillID = captain ? FootballerDatabaseExtension::GetCaptainSkillID(*captain) : -1;
    CaptainSkillButton->Object()->SetActive(CaptainSkillID > 0);
    if (CaptainSkillID > 0)
        SkillDatabaseExtension::ShowIcon(*SkillIcon, IconManager::Instance()->GetSkillSprite(CaptainSkillID));
}

void SquadUIController::OnClickIcon() {
    if (CaptainSkillID > 0) SkillDetailDialog::Open(CaptainSkillID);
}

REGISTER_COMPONENT(SquadUIController)

}  // namespace game
