#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "game/cards/EmblemView.h"
#include "game/delivery/SquadDeliveryData.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/team/squad/SquadClubUI.h"

namespace game {

// The panels next to the pitch on the squad screen. They display the team's name, power, captain and tactics,
// and buttons, for example to save the squad or to start the match.
class SquadUIController : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    void SetUpByTeamType(const SquadDeliveryData& selection, bool canGoMatch);
    // Shows the panels for the player's own squad or for another club's squad.
    void SwitchDisplayByPlayerType(const SquadDeliveryData& selection);
    void SetPages(int count, int currentPage);  // updates the page indicator for the player's squads
    void SetTeamName(const std::string& name) { TeamNameText->SetText(name); }

    void SetTactics(int balance) {
        AttDefBalanceSlider->SetSilently(static_cast<float>(balance));
        AttDefBalanceSliderUpdate();
    }
    int GetTactics() const { return static_cast<int>(AttDefBalanceSlider->Value); }
    void SetFormationText(int defence, int midfield, int attack);
    // Shows the team's power, with an arrow if it has risen or fallen. `isSaved` must be true if the squad
    // has just been loaded or saved: later changes are compared with this power.
    void SetIntegratedForce(int power, bool isSaved);
    void ForgetIntegratedForce() { CurrentTotalPower = -1; }  // called when another squad has been loaded
    void SetTeamOVRForVsTeam(int power);                      // -1: unknown
    void SetCaptain(const FootballerMaster* captain);
    void SetSaveButton(bool isPossiblePush) { SaveButton->SetInteractable(isPossiblePush); }
    // Disables the button for restoring the stamina if all footballers have their full stamina.
    void SetInteractableStaminaRecoverButton(bool isAllFootballerStaminaMax) {
        StaminaButton->SetInteractable(!isAllFootballerStaminaMax);
    }
    void SetLeftPanelsVisible(bool isVisible) { LeftPanels->SetActive(isVisible); }

    engine::Ptr<game::SquadClubUI> SquadClubUI;
    engine::Action<> OnBalanceChanged;

    void OnBalance(float) {
        AttDefBalanceSliderUpdate();
        OnBalanceChanged();
    }
    void OnClickIcon();  // displays a description of the captain's skill

    void OnFrame() override { UpdateCostColor(); }

private:
    void ShowMatch(const SquadDeliveryData& selection);
    void ShowChallengeMatch();
    void ShowOtherClub(const SquadDeliveryData& selection);
    void UpdateCostColor();  // shows the cost of the match in red if the club doesn't have enough vitality
    void AttDefBalanceSliderUpdate();

    ObjectPtr LeftPanels, SquadSetSwitch, ClubNamePlate, MatchButtons, SaveButtons, OwnButtons, PageButtons;
    ObjectPtr NeutralGauge;  // covers the balance of other clubs, which is unknown
    engine::Ptr<engine::Text> TeamNameText, ClubNameText, IntegratedForceText, CaptainText,
        UseActionPointText;
    std::vector<engine::Ptr<engine::Text>> FormationText;
    std::vector<engine::Ptr<engine::Image>> ArrowImages, PageControllers;
    // Sprites of the page indicator: [0] for other pages, [1] for the current page.
    std::vector<engine::SpriteRef> PageSprite;
    engine::Ptr<engine::Slider> AttDefBalanceSlider;
    engine::Ptr<engine::Button> OpponentButton, OwnTeamButton, ProfileButton, SaveButton, StaminaButton,
        CaptainSkillButton;
    engine::Ptr<engine::Image> SkillIcon;
    engine::Ptr<game::EmblemView> EmblemView;

    bool isProfile = false;
    bool isEditable = false;     // false if the displayed squad can only be viewed
    int actionPoints = 0;        // vitality that the match costs
    int CurrentTotalPower = -1;  // power of the squad without unsaved changes, or -1 if none has been loaded
    int CaptainSkillID = -1;

    BOOST_DESCRIBE_CLASS(SquadUIController, (engine::Component), (OnBalance, OnClickIcon, OnBalanceChanged),
                         (),
                         (SquadClubUI, LeftPanels, SquadSetSwitch, ClubNamePlate, NeutralGauge, MatchButtons,
                          SaveButtons, OwnButtons, PageButtons, TeamNameText, ClubNameText,
                          IntegratedForceText, CaptainText, UseActionPointText, FormationText, ArrowImages,
                          PageControllers, PageSprite, AttDefBalanceSlider, OpponentButton, OwnTeamButton,
                          ProfileButton, SaveButton, StaminaButton, CaptainSkillButton, SkillIcon,
                          EmblemView))
};

}  // namespace game
