#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "game/cards/EmblemView.h"
#include "game/delivery/SquadDeliveryData.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/team/squad/SquadClubUI.h"

namespace game {

// The panels beside the pitch: whose squad it is and how strong, its captain and balance, and the buttons
// that its kind and the coming match allow.
class SquadUIController : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    void SetUpByTeamType(const SquadDeliveryData& delivery, bool canGoMatch);
    void SwitchDisplayByPlayerType(const SquadDeliveryData& delivery);  // own squad, or somebody's to look at
    void SetPages(int count, int shown);                                // of the squad sets
    void SetTeamName(const std::string& name) { TeamNameText->SetText(name); }

    void SetTactics(int balance) {
        AttDefBalanceSlider->SetSilently(static_cast<float>(balance)), AttDefBalanceSliderUpdate();
    }
    int GetTactics() const { return static_cast<int>(AttDefBalanceSlider->Value); }
    void SetFormationText(int defence, int midfield, int attack);
    void SetIntegratedForce(int power, bool isReference);  // later ones tell whether it rose or fell
    void SetTeamOVRForVsTeam(int power);
    void SetCaptain(const FootballerMaster* captain);
    void SetSaveButton(bool isPossiblePush) { SaveButton->SetInteractable(isPossiblePush); }
    void SetInteractableStaminaRecoverButton(bool isAllFootballerStaminaMax) {
        StaminaButton->SetInteractable(!isAllFootballerStaminaMax);
    }
    void SetLeftVisible(bool isVisible) { LeftPanels->SetActive(isVisible); }

    engine::Ptr<game::SquadClubUI> SquadClubUI;
    engine::Action<> OnBalanceChanged;

    void OnBalance(float) { AttDefBalanceSliderUpdate(), OnBalanceChanged(); }
    void OnClickIcon();  // the captain's skill

    void OnFrame() override { ShowWhetherEnough(); }

private:
    void ShowWhetherEnough();  // for the kick-off
    void AttDefBalanceSliderUpdate();

    ObjectPtr LeftPanels, SetSwitch, ClubNamePlate, BalancePanel, MatchButtons, SaveButtons, OwnButtons,
        PageDots;
    engine::Ptr<engine::Text> TeamNameText, ClubNameText, IntegratedForceText, CaptainText,
        UseActionPointText;
    std::vector<engine::Ptr<engine::Text>> FormationText;
    std::vector<engine::Ptr<engine::Image>> ArrowImages, PageControllers;
    std::vector<engine::SpriteRef> PageSprite;  // another set, the shown one
    engine::Ptr<engine::Slider> AttDefBalanceSlider;
    engine::Ptr<engine::Button> OpponentButton, OwnTeamButton, ProfileButton, SaveButton, StaminaButton,
        CaptainSkillButton;
    std::vector<engine::Ptr<engine::Button>> ChangeButtons;
    engine::Ptr<engine::Image> SkillIcon;
    engine::Ptr<game::EmblemView> EmblemView;

    bool isProfile = false;
    int actionPoints = 0;  // that the match costs
    int CurrentTotalPower = -1;
    int CaptainSkillID = -1;

    BOOST_DESCRIBE_CLASS(SquadUIController, (engine::Component), (OnBalance, OnClickIcon, OnBalanceChanged),
                         (),
                         (SquadClubUI, LeftPanels, SetSwitch, ClubNamePlate, BalancePanel, MatchButtons,
                          SaveButtons, OwnButtons, PageDots, TeamNameText, ClubNameText, IntegratedForceText,
                          CaptainText, UseActionPointText, FormationText, ArrowImages, PageControllers,
                          PageSprite, AttDefBalanceSlider, OpponentButton, OwnTeamButton, ProfileButton,
                          SaveButton, StaminaButton, CaptainSkillButton, ChangeButtons, SkillIcon,
                          EmblemView))
};

}  // namespace game
