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
void SquadUIController::SetUpByTeamType(const SquadDeliveryData& delivery, bool canGoMatch) {
    const TeamType type = delivery.TeamType;
    isProfile = type == TeamType::Profile;
    const bool canKickOff =
        type == TeamType::Championship ? delivery.IsFrendlyMatch : canGoMatch && !isProfile;
    MatchButtons->SetActive(canKickOff);
    SaveButtons->SetActive(!canKickOff && !isProfile);
    StaminaButton->Object()->SetActive(type == TeamType::Championship && !canKickOff);
    OpponentButton->Object()->SetActive(delivery.VsTeamData && (type == TeamType::Championship ||
                                                                (type == TeamType::Challenge && canGoMatch)));
    OwnButtons->SetActive(!isProfile);
    ProfileButton->Object()->SetActive(isProfile);

    UseActionPointText->Object()->Parent()->SetActive(type == TeamType::Challenge);
    if (type == TeamType::Challenge) {
        const auto& chosen = TeamManager::Instance()->ChallengeData;
        if (delivery.MatchID < 1) {
            SquadClubUI->ShowNote(TextOf("SQUAD_SELECTION_TAB_CHALLENGE"));
            return;
        }
        const ChallengeMatchMaster match = ChallengeMatchDatabase::Get(chosen.MatchId);
        SquadClubUI->SettingItemsForChallenge(TextOf(ChallengeStageDatabase::Get(chosen.StageId).NameTk),
                                              TextOf(match.NameTk));
        actionPoints = match.ActionPoint;
        UseActionPointText->SetText(TextOf("COMMON_MINUS", actionPoints));
        UpdateCostColor();
    } else if (type == TeamType::Championship) {
        if (delivery.MatchID < 0)
            SquadClubUI->ShowNote(TextOf("SQUAD_SELECTION_TAB_CHAMPIONSHIP"));
        else
            SquadClubUI->SettingItemsForChampionship(delivery.NextMatchTime);
    } else if (type == TeamType::Event) {
        SquadClubUI->ShowNote(TextOf("SQUAD_SELECTION_TAB_EVENT"));
    } else {
        SquadClubUI->SettingItemsForProfile(delivery.DivisionRank, delivery.Ranking);
    }
}

// Updates the colour of the match cost. Called in every frame, because the club's vitality recovers while the
// player edits the squad.
void SquadUIController::UpdateCostColor() {
    const bool isEnough = CommonHeaderController::Instance()->NowLocalVitality >= actionPoints;
    TextSetter::SetColor(UseActionPointText,
                         isEnough ? ColorType::Ap_Possible_Text : ColorType::Ap_Impossible_Text);
}

void SquadUIController::SwitchDisplayByPlayerType(const SquadDeliveryData& delivery) {
    const bool isOwn = delivery.PlayerType == PlayerType::Self;
    SquadSetSwitch->SetActive(isOwn && !isProfile);
    ClubNamePlate->SetActive(!isOwn || isProfile);
    BalancePanel->SetActive(isOwn);
    const bool mayChange = !isProfile && !SquadClubUI->IsPassPossibleSaveNextChampionMatch();
    AttDefBalanceSlider->SetInteractable(mayChange);
    AttDefBalanceSlider->Handle->SetActive(mayChange);
    for (const auto& button : ChangeButtons) button->SetInteractable(mayChange);
    OwnTeamButton->Object()->SetActive(!isOwn && !isProfile);
    if (!isProfile) OwnButtons->Parent()->SetActive(isOwn);
    if (isOwn && !isProfile) return;

    auto teams = TeamManager::Instance();
    std::string name = delivery.ClubName;
    int emblem = delivery.EmblemID;
    if (delivery.TeamType == TeamType::Championship) {
        name = delivery.VsTeamData ? std::string(delivery.VsTeamData->team_name) : "";
        emblem = teams->ChampionshipNextMatchData.NextVsUserEmblemID;
    } else if (delivery.TeamType == TeamType::Challenge) {
        name = teams->ChallengeData.Name;
        emblem = teams->ChallengeData.EmblemId;
    }
    ClubNameText->SetText(name.empty() ? "Vs Team" : name);
    CommonDisplay::DisplayEmblem(EmblemView, std::max(emblem, 1), 96);
}

void SquadUIController::SetPages(int count, int current) {
    for (std::size_t i = 0; i < PageControllers.size(); ++i) {
        PageControllers[i]->Object()->SetActive(static_cast<int>(i) < count);
        PageControllers[i]->SetSprite(PageSprite[static_cast<int>(i) == current]);
    }
    PageDots->SetActive(count > 1);
}

// Highlights the arrow for the current tactics. On the profile screen, no arrow is highlighted.
void SquadUIController::AttDefBalanceSliderUpdate() {
    const int highlightedArrow = isProfile ? 0 : GetTactics();
    for (std::size_t step = 0; step < ArrowImages.size(); ++step)
        ArrowImages[step]->SetColor(static_cast<int>(step) + 1 == highlightedArrow
                                        ? ColorTypeExtensions::GetColor(ColorType::Common_Title)
                                        : engine::Color(0x52 / 255.0f, 0x21 / 255.0f, 0x6E / 255.0f));
}

void SquadUIController::SetFormationText(int defence, int midfield, int attack) {
    const int counts[] = {defence, midfield, attack};
    for (std::size_t line = 0; line < FormationText.size(); ++line)
        FormationText[line]->SetText(std::to_string(counts[line]));
}

void SquadUIController::SetIntegratedForce(int power, bool isSaved) {
    if (isSaved || CurrentTotalPower < 0) CurrentTotalPower = power;
    const int change = power - CurrentTotalPower;
    const std::string text = std::to_string(power);
    IntegratedForceText->SetText(
        change == 0  ? text
        : change > 0 ? ColorTypeExtensions::GetColorTag(text + "↑", ColorType::Up_Team_Total_Power)
                     : ColorTypeExtensions::GetColorTag(text + "↓", ColorType::Down_Team_Total_Power));
}

void SquadUIController::SetTeamOVRForVsTeam(int power) {
    IntegratedForceText->SetText(power < 0 ? "" : std::to_string(power));
}

void SquadUIController::SetCaptain(const FootballerMaster* captain) {
    CaptainText->SetText(captain ? FootballerDatabaseExtension::GetVisibleName(*captain, false) : "");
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
