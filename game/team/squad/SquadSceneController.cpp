#include "game/team/squad/SquadSceneController.h"

#include <algorithm>
#include <map>

#include "engine/core/Register.h"
#include "game/core/SoundLoadHelper.h"
#include "game/core/TextManager.h"
#include "game/delivery/ClubProfileDeliveryData.h"
#include "game/delivery/MatchDeliveryData.h"
#include "game/footballers/detail/FootballerDetailDialog.h"
#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/net/club/GridHelper.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/net/club/UserTeam.h"
#include "game/team/squad/BestSquad.h"
#include "game/team/squad/FormationRules.h"
#include "game/team/squad/SquadDialog.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/DeliveryDataFromFootballerDetail.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {
namespace {

using Purpose = ChangingInformationDisplay::Purpose;
using Leaving = UnsavedChangesPrompt::Answer;

// If the captain isn't one of the members, the first member becomes captain.
void SetDefaultCaptain(MatchTeam& team, const TeamManager::Members& members) {
    const auto isCaptain = [&](const TeamMemberFootballer& member) {
        return member.Id() == team.user_footballer_captain_id;
    };
    if (!members.empty() && std::ranges::none_of(members, isCaptain))
        team.user_footballer_captain_id = members.front().Id();
}

}  // namespace

engine::Routine SquadSceneController::OnStart() {
    TutorialManager::Instance()->MaskRectTransforms = TutorialAnchors;
    constexpr bool backgroundVisible = false;
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground(backgroundVisible);

    auto scenes = GameSceneManager::Instance();
    selection = scenes->GetDeliveryData<SquadDeliveryData>();
    // When the player returns from another screen, show the same squad again.
    if (!selection) selection = std::dynamic_pointer_cast<SquadDeliveryData>(scenes->GetDepositedData());
    if (!selection) {
        Debug::LogError("編成へのデリバリーデータがありません。");
        scenes->ChangeScene(GameSceneName::Home, nullptr, {.forcedChange = true});
        co_return;
    }

    hadRecoveryItems = SquadDialog::HasRecoveryItems();
    SetUpTeamSets();
    ConnectPanels();
    SetUpMatch();
    ConnectHeader();
    {
        LoadingScope loading;
        const bool isLoaded = co_await LoadTeam();
        if (!isLoaded) co_return;
        co_await ShowTeam();

        SoundLoadHelper::TeamSoundLoad();
        co_await SceneBase::OnStart();
        co_await engine::Until([] { return !GameSceneManager::Instance()->IsChangingScene(); });
        constexpr bool isFadeIn = true;
        co_await GridController->SetUpVisibleFootballers(isFadeIn);
    }
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::Squad, TutorialType::Sub);
}

// Determines which squads the player can switch between. Initially displays the one in use, unless another
// one has been requested.
void SquadSceneController::SetUpTeamSets() {
    auto teams = TeamManager::Instance();
    if (selection->TeamSetID < 0) {
        auto current = teams->GetCurrentTeam(selection->TeamType);
        if (current) selection->TeamSetID = current->team_set_id;
    }
    for (const auto& team : teams->GetUserTeamListBySelection(selection->TeamType))
        CurrentTeamSetIDList.push_back(team->team_set_id);
    std::ranges::sort(CurrentTeamSetIDList);
}

void SquadSceneController::ConnectPanels() {
    GridController->OnDragChanged = {this, &SquadSceneController::OnDragChanged};
    GridController->OnTouched = {this, &SquadSceneController::OnTouched};
    GridController->OnChanged = {this, [this] { ShowLineUp(); }};

    MemberList->TeamType = selection->TeamType;
    auto compare = [this](InfoType type, int id, FootballerGridPositionType position) {
        ChangingInformation->SetUpInfoByType(type, id, position, selection->TeamType);
    };
    MemberList->ClickIconActionForSquad = {this, compare};
    MemberList->OpenFootballerDetailAction = {this, &SquadSceneController::OpenCardDetailDialog};
    for (InfoType type : {InfoType::Up, InfoType::Down}) {
        auto openDetails = [this, type] {
            const auto& info = ChangingInformation->Info(type);
            OpenCardDetailDialog(info->UserFootballerID, info->GridPositionType);
        };
        ChangingInformation->Info(type)->OnInformation = {this, openDetails};
    }

    SquadUIManager->OnBalanceChanged = {this, &SquadSceneController::OnTacticsChanged};
    SquadUIManager->SquadClubUI->CountTextChangedAction = {this, &SquadSceneController::UpdatePositiveButton};
}

// Makes the back button and the side menu ask about unsaved changes.
void SquadSceneController::ConnectHeader() {
    auto header = CommonHeaderController::Instance();
    header->BackSaveDialog = {this, [this](GameSceneName parent) { StartRoutine(Leave(parent, true)); }};
    header->SideMenuSaveDialog = {this, [this](GameSceneName chosen) { StartRoutine(Leave(chosen, false)); }};
}

engine::Routine SquadSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(
        this, {.lefts = {LeftBlock}, .rights = {RightBlock}, .centers = {PitchBlock, CenterBlock}});
}

void SquadSceneController::OnButton(int destination) {
    if (GridController->IsDraggingFootballer()) return;
    switch (static_cast<Buttontype>(destination)) {
        case Buttontype::NextTeamButton:
            return RunIfIdle(OnChangeTeamButton(1));
        case Buttontype::BackTeamButton:
            return RunIfIdle(OnChangeTeamButton(-1));
        case Buttontype::KickOffButton:
            return RunIfIdle(KickOff(false));
        case Buttontype::SkipButton:
            return RunIfIdle(KickOff(true));
        case Buttontype::SetPieceTakerButton:
            return RunIfIdle(ChooseCaptain());
        case Buttontype::StaminaButton:
            return RunIfIdle(RecoverStamina());
        case Buttontype::RecommendButton:
            return RunIfIdle(SetupRecommendTeam());
        case Buttontype::ReserveButton:
            return RunIfIdle(ChooseSubstitute(nullptr));
        case Buttontype::SaveButton:
            return RunIfIdle(AskAndSave());
        case Buttontype::StrategyButton:
            return RunIfIdle(GoToStrategy());
        case Buttontype::VsTeamButton:
            return RunIfIdle(SwitchTo(OpponentType()));
        case Buttontype::MyTeamButton:
            return RunIfIdle(SwitchTo(PlayerType::Self));
        case Buttontype::BackProfileButton:
            return BackToProfile();
        default:
            return;
    }
}

// Sets up the screen for the match in `selection`. If this match has already kicked off, the player can only
// edit the squad.
void SquadSceneController::SetUpMatch() {
    if (MenuUtility::HasPassed(selection->NextMatchTime)) {
        selection->NextMatchTime.clear();
        selection->MatchID = -1;
        selection->VsTeamData = nullptr;
    }
    CanGoMatch = selection->MatchID > 0 || selection->IsFrendlyMatch;
    SquadUIManager->SetUpByTeamType(*selection, CanGoMatch);
}

// Functions that load and display a squad of the player or the opponent

// Loads the player's squad, or the squad of the club whose profile is displayed. Returns true on success.
engine::Task<bool> SquadSceneController::LoadTeam() {
    auto teams = TeamManager::Instance();
    TeamManager::Team team;
    if (selection->TeamType == TeamType::Profile) {
        team = teams->ProfileTeam;
    } else {
        const bool isLoaded = co_await teams->GetTeamAPI(
            TeamManager::Side::MyTeam, {.type = selection->TeamType, .teamSetID = selection->TeamSetID});
        if (!isLoaded) co_return false;
        team = teams->MyTeamData->user_team;
    }
    if (!team) co_return false;

    TeamForSet = std::make_shared<MatchTeam>();
    TeamForSet->CopyFromUserTeam(*team);
    TeamForSaveCompare = std::make_shared<MatchTeam>(*TeamForSet);
    // If the squad was saved without a captain, CopyFromUserTeam appoints one. Undo this in the edited squad,
    // so ShowOwnTeam can appoint another footballer. The squad then counts as changed, and can be saved.
    TeamForSet->user_footballer_captain_id = team->user_footballer_captain_id;
    SquadUIManager->ForgetIntegratedForce();
    co_return true;
}

engine::Routine SquadSceneController::ShowTeam() {
    SquadUIManager->SwitchDisplayByPlayerType(*selection);
    if (selection->PlayerType == PlayerType::Self)
        co_await ShowOwnTeam();
    else
        co_await ShowOtherTeam();
}

int SquadSceneController::TeamSetIndex() const {
    const auto found = std::ranges::find(CurrentTeamSetIDList, selection->TeamSetID);
    return static_cast<int>(found - CurrentTeamSetIDList.begin());
}

engine::Routine SquadSceneController::ShowOwnTeam() {
    SquadUIManager->SetPages(static_cast<int>(CurrentTeamSetIDList.size()), TeamSetIndex());
    SquadUIManager->SetTactics(TeamForSet->tactic_id);
    SquadUIManager->SetTeamName(TeamForSet->team_name);
    const int captainID = TeamForSet->user_footballer_captain_id.value_or(0);
    co_await GridController->SetUp({.team = TeamForSet,
                                    .members = TeamManager::Instance()->GetAllUserFootballer(*TeamForSet),
                                    .teamType = selection->TeamType,
                                    .playerType = PlayerType::Self,
                                    .isMovable = selection->TeamType != TeamType::Profile,
                                    .captainID = captainID});
    // Appoint a captain if the squad was saved without one. He doesn't wear an armband yet.
    if (!captainID) TeamForSet->user_footballer_captain_id = TeamForSet->user_footballer1_id;
    const bool isSaved = !MatchTeam::IsDifferenceTeams(*TeamForSaveCompare, *TeamForSet);
    ShowLineUp(isSaved);
}

engine::Routine SquadSceneController::ShowOtherTeam() {
    std::shared_ptr<MatchTeam> team = selection->VsTeamData;
    if (!team) co_return;
    const TeamManager::Members members = OpponentMembers();
    const int power = OpponentPower();
    SetDefaultCaptain(*team, members);
    co_await GridController->SetUp({.team = team,
                                    .members = members,
                                    .teamType = selection->TeamType,
                                    .playerType = selection->PlayerType,
                                    .captainID = team->user_footballer_captain_id.value_or(0)});
    SetupFormationText();
    UpdateCaptainInfo();
    SquadUIManager->SetTeamOVRForVsTeam(power);
}

TeamManager::Members SquadSceneController::OpponentMembers() const {
    const MatchTeam& team = *selection->VsTeamData;
    auto teams = TeamManager::Instance();
    if (selection->TeamType == TeamType::Challenge) return teams->GetChallengeMembers(team);
    constexpr bool isMySelf = false;
    return team.IsUserFootballerID ? teams->GetAllUserFootballer(team, isMySelf)
                                   : teams->GetAllUserFootballerListForChampionship();
}

// Returns the total power of the other club's squad, or -1 if it is unknown.
int SquadSceneController::OpponentPower() const {
    auto teams = TeamManager::Instance();
    if (selection->TeamType == TeamType::Challenge) return teams->ChallengeData.TotalPower;
    constexpr bool isMySelf = false;
    if (selection->TeamType == TeamType::Profile)
        return teams->GetTeamTotalPowerByTeam(*selection->VsTeamData, isMySelf);
    const auto& club = teams->ChampionshipNextMatchData.NextVsChampionshipUser;
    return club ? club->ovr : -1;
}

// Returns whether the opponent is another player or a computer-controlled club.
PlayerType SquadSceneController::OpponentType() const {
    const auto& club = TeamManager::Instance()->ChampionshipNextMatchData.NextVsChampionshipUser;
    const bool isPlayer = selection->TeamType == TeamType::Championship && club &&
                          club->type != ChampionshipUser::TeamType::CPUData;
    return isPlayer ? PlayerType::OpponentUser : PlayerType::CPU;
}

// Runs `build`, which displays a squad, while the screen is faded out.
engine::Routine SquadSceneController::Rebuild(engine::Routine build) {
    LoadingScope loading;
    auto scenes = GameSceneManager::Instance();
    constexpr bool isWhite = false, isLoadingTemplateOn = true;
    scenes->FadeOut(SquadTeamChangeFadeTime, nullptr, isWhite, isLoadingTemplateOn);
    co_await engine::Seconds(SquadTeamChangeFadeTime);
    co_await build;
    scenes->FadeIn(SquadTeamChangeFadeTime, nullptr);
    constexpr bool isFadeIn = true;
    co_await GridController->SetUpVisibleFootballers(isFadeIn);
}

// Switches between the player's squad and the opponent's.
engine::Routine SquadSceneController::SwitchTo(PlayerType owner) {
    if (owner == selection->PlayerType) co_return;
    selection->PlayerType = owner;
    const bool isOwn = owner == PlayerType::Self;
    auto header = CommonHeaderController::Instance();
    constexpr bool backEnable = true;
    header->SetupHeaderVisible(backEnable, isOwn);
    header->SquadReturnMyTeamAction = nullptr;
    if (!isOwn) header->SquadReturnMyTeamAction = {this, [this] { RunIfIdle(SwitchTo(PlayerType::Self)); }};
    co_await Rebuild(ShowTeam());
}

// Switches to the player's next or previous squad (`step` is 1 or -1). Unsaved changes must be saved first.
engine::Routine SquadSceneController::OnChangeTeamButton(int step) {
    const int count = static_cast<int>(CurrentTeamSetIDList.size());
    const int index = TeamSetIndex();
    const bool isInList = index < count;
    if (count < 2 || !isInList) co_return;
    const int teamSetID = CurrentTeamSetIDList[static_cast<std::size_t>((index + step + count) % count)];
    if (!IsChangeTeam()) {
        co_await Rebuild(LoadAndShowSet(teamSetID));
        co_return;
    }
    const bool isConfirmed = co_await CommonDialog::Ask(TextOf("SQUAD_DIALOG_SAVE"));
    if (isConfirmed) co_await Rebuild(SaveAndShowSet(teamSetID));
}

// Saves the current squad, and then displays another one. If the current squad can't be saved, displays it as
// it is on the server.
engine::Routine SquadSceneController::SaveAndShowSet(int teamSetID) {
    const bool isSaved = co_await SaveTeam();
    co_await LoadAndShowSet(isSaved ? teamSetID : selection->TeamSetID);
}

// Loads and displays one of the player's squads. If it can't be loaded, displays the current one again.
engine::Routine SquadSceneController::LoadAndShowSet(int teamSetID) {
    const int oldSetID = selection->TeamSetID;
    selection->TeamSetID = teamSetID;
    const bool isLoaded = co_await LoadTeam();
    if (!isLoaded) selection->TeamSetID = oldSetID;
    co_await ShowTeam();
}

// Editing the squad and saving changes

void SquadSceneController::OnTacticsChanged() {
    if (CanSaveChanges()) TeamForSet->tactic_id = SquadUIManager->GetTactics();
    UpdatePositiveButton();
}

// Returns false for club profiles, and after the deadline for changes before a championship match.
bool SquadSceneController::CanSaveChanges() const {
    const bool isTooLate = SquadUIManager->SquadClubUI->IsPassPossibleSaveNextChampionMatch();
    return TeamForSet && !isTooLate && selection->TeamType != TeamType::Profile;
}

bool SquadSceneController::IsChangeTeam() const {
    return CanSaveChanges() && MatchTeam::IsDifferenceTeams(*TeamForSaveCompare, *TeamForSet);
}

// Returns true if a member of the squad has left the club. The player may have sold him on another device.
bool SquadSceneController::HasMissingFootballer() const {
    return std::ranges::any_of(TeamForSet->GetUserFootballerIDList(), [](int id) {
        return id && !UserFootballerManager::Instance()->GetUserFootbalerByKey(id);
    });
}

// Saves the squad on the server.
engine::Task<bool> SquadSceneController::SaveTeam() {
    auto teams = TeamManager::Instance();
    const bool isSaved = co_await teams->SaveTeamAPI(TeamForSet->id, TeamForSet);
    if (!isSaved) co_return false;

    TeamForSet->CopyFromUserTeam(*teams->MyTeamData->user_team);
    *TeamForSaveCompare = *TeamForSet;
    SquadUIManager->SetIntegratedForce(GridController->GetTeamTotalPower(), isSaved);
    OnTacticsChanged();  // another finger may have moved the slider meanwhile
    co_return true;
}

// Saves the squad. If this fails because a member has left the club, shows the saved squad again.
engine::Task<bool> SquadSceneController::Save() {
    const bool isSaved = co_await SaveTeam();
    if (isSaved || !HasMissingFootballer()) co_return isSaved;

    const bool isReloaded = co_await LoadTeam();
    if (!isReloaded) co_return false;

    if (MemberList->IsOpen()) MemberList->Cancel();  // it still refers to the previous squad
    co_await Rebuild(ShowTeam());
    co_return false;
}

engine::Task<bool> SquadSceneController::SaveIfChanged(const char* question) {
    if (!IsChangeTeam()) co_return true;
    if (!co_await CommonDialog::Ask(TextOf(question))) co_return false;
    co_return co_await Save();
}

engine::Task<Leaving> SquadSceneController::AskToLeave() {
    if (!IsChangeTeam()) co_return Leaving::Saved;
    co_return co_await UnsavedChangesPrompt::Ask({TextOf("SQUAD_DIALOG_SAVECONFIRMATIONDIALOG"),
                                                  TextOf("SQUAD_DIALOG_SAVECANCELCONFIRMATIONDIALOG"),
                                                  [this] { return Save(); }});
}

engine::Routine SquadSceneController::AskAndSave() { co_await SaveIfChanged("SQUAD_DIALOG_SAVE"); }

void SquadSceneController::ShowLineUp(bool isSaved) {
    SetupFormationText();
    UpdateCaptainInfo();
    SquadUIManager->SetIntegratedForce(GridController->GetTeamTotalPower(), isSaved);
    SquadUIManager->SetInteractableStaminaRecoverButton(
        TeamManager::Instance()->IsAllFootballerInTeamStaminaMax(*TeamForSet));
    UpdatePositiveButton();
}

// Enables the save button if there are unsaved changes.
void SquadSceneController::UpdatePositiveButton() { SquadUIManager->SetSaveButton(IsChangeTeam()); }

void SquadSceneController::UpdateCaptainInfo() {
    const MatchTeam& team = selection->PlayerType == PlayerType::Self ? *TeamForSet : *selection->VsTeamData;
    Piece captain = GridController->Find(team.user_footballer_captain_id.value_or(0));
    SquadUIManager->SetCaptain(captain ? &captain->TeamFootballer()->GetSetFootballerMaster() : nullptr);
}

void SquadSceneController::SetupFormationText() {
    std::map<FootballerPositionType, int> counts;
    for (const Piece& piece : GridController->SquadAllFootballerList())
        if (piece) ++counts[GridHelper::GridFromPosition(piece->GridID())];
    SquadUIManager->SetFormationText(counts[FootballerPositionType::Df], counts[FootballerPositionType::Mf],
                                     counts[FootballerPositionType::Fw]);
}

engine::Routine SquadSceneController::KickOff(bool isSkip) {
    int cost = 0;
    if (selection->TeamType == TeamType::Challenge)
        cost = ChallengeMatchDatabase::Get(TeamManager::Instance()->ChallengeData.MatchId).ActionPoint;
    if (!co_await SquadDialog::CheckBehavior(cost, hadRecoveryItems)) co_return;
    if (!co_await SaveIfChanged("SQUAD_DIALOG_KICKOFFSAVE")) co_return;

    auto match = std::make_shared<MatchDeliveryData>();
    match->Type = selection->TeamType;
    match->TeamSetID = selection->TeamSetID;
    match->MatchID = selection->MatchID;
    match->IsSkip = isSkip;
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Match, match, {.updateHeader = false});
}

void SquadSceneController::ShowStamina() {
    TeamManager::Instance()->UpdateUserFootballersInTeam(TeamManager::Side::MyTeam);
    GridController->UpdateFootballerStaminas();
    ShowLineUp();
}

// Restores the footballers' stamina. Fetches their current stamina from the server first, because it may have
// changed since the screen was opened.
engine::Routine SquadSceneController::RecoverStamina() {
    if (!co_await UserFootballerManager::Instance()->GetAllUserFootballersAPI()) co_return;
    ShowStamina();
    if (TeamManager::Instance()->IsAllFootballerInTeamStaminaMax(*TeamForSet)) co_return;
    const bool needsMoreItems = co_await SquadDialog::FootballerStaminaRecoverFlowProcess(TeamForSet);
    ShowStamina();
    if (!needsMoreItems) co_return;

    const bool isSaved = co_await SaveIfChanged("SQUAD_DIALOG_SAVECONFIRMATIONDIALOG");
    if (!isSaved) co_return;
    GameSceneManager::Instance()->SetDepositedData(selection);
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Shop);
}

// Suggests the player's strongest squad for the current formation.
engine::Routine SquadSceneController::SetupRecommendTeam() {
    if (!co_await CommonDialog::Ask(TextOf("SQUAD_DIALOG_RECOMMEND"))) co_return;
    constexpr bool isMySelf = true;
    auto savedBench =
        TeamManager::Instance()->MyTeamData->user_team->GetBenchMemberUserFootballerList(isMySelf);
    const std::optional<BestSquad> best =
        BestSquad::Find(UserFootballerManager::Instance()->UserAllFootballerList, *TeamForSet, savedBench);
    if (!best) co_return;

    const int currentPower = GridController->GetTeamTotalPower();
    const int newPower = PowerOf(*best);
    auto confirmation =
        CommonDialog::GenerateSelection(TextOf("SQUAD_DIALOG_FINALCONFIRMATION", currentPower, newPower));
    co_await confirmation->ShowUntilAnswered();
    if (confirmation->Result != ButtonDialog::ButtonAreaType::OK) co_return;
    UseSquad(*best);
    co_await Rebuild(ShowTeam());
}

int SquadSceneController::PowerOf(const BestSquad& best) const {
    const MatchTeam& formation = *TeamForSet;
    TeamManager::Members starters;
    std::vector<int> cells;
    for (int slot = 0; slot < TeamMembers::StartSlotCount; ++slot) {
        starters.emplace_back(best.Members[static_cast<std::size_t>(slot)]);
        cells.push_back(formation.Cell(slot));
    }
    return TeamManager::GetTeamModifiedTotalPower(starters, cells);
}

void SquadSceneController::UseSquad(const BestSquad& best) {
    for (int slot = 0; slot < TeamMembers::SlotCount; ++slot)
        TeamForSet->FootballerId(slot) = best.Members[static_cast<std::size_t>(slot)]->id;
    TeamForSet->user_footballer_captain_id = best.CaptainID;
}

// Selecting a substitute or the captain

// Shows the panel that compares two footballers instead of the other panels on the left, or, for `None`,
// shows the other panels again.
void SquadSceneController::ShowComparison(Purpose purpose) {
    SquadUIManager->SetLeftPanelsVisible(purpose == Purpose::None);
    ChangingInformation->Show(purpose);
}

void SquadSceneController::SetPitchVisible(bool isVisible) {
    PitchBlock->SetActive(isVisible);
    RightBlock->SetActive(isVisible);
    GridController->SetVisible(isVisible);
}

// Opens the footballer list, and then the comparison panel next to it. The pitch stays visible behind the
// list while it opens or closes.
engine::Routine SquadSceneController::OpenList(Purpose purpose) {
    co_await MemberList->Open();
    SetPitchVisible(false);
    ShowComparison(purpose);
}

// Lets the player choose from the footballer list, which must be open, and closes it.
engine::Task<SquadMemberList::Choice> SquadSceneController::ChooseFromList() {
    const auto choice = co_await MemberList->WaitForChoice();
    SetPitchVisible(true);
    GridController->PlayFootballerAnimation();
    co_await MemberList->Close();
    ShowComparison(Purpose::None);
    co_return choice;
}

// Handles a tap on a footballer. Opens the list of substitutes, or the footballer's details if the squad can
// only be viewed.
void SquadSceneController::OnTouched(Piece piece) {
    if (GridController->IsDraggingFootballer()) return;
    if (selection->PlayerType != PlayerType::Self)
        OpenOpponentDetailDialog(*piece);
    else if (selection->TeamType == TeamType::Profile)
        OpenCardDetailDialog(piece->Id(), GridFromDetailPosition(piece->GridID()));
    else
        RunIfIdle(ChooseSubstitute(piece));
}

// Opens the details of another club's footballer. For opponents, they don't include his abilities.
void SquadSceneController::OpenOpponentDetailDialog(const SquadFootballer& piece) {
    FootballerDetailDialog::DialogPtr dialog;
    if (selection->TeamType == TeamType::Profile) {
        dialog = FootballerDetailDialog::GenerateByUserFootballer(
            piece.Id(), GridFromDetailPosition(piece.GridID()), selection->TeamType, selection->PlayerType);
    } else {
        auto teams = TeamManager::Instance();
        const int kit = selection->TeamType == TeamType::Challenge
                            ? teams->ChallengeData.UniformId
                            : teams->ChampionshipNextMatchData.NextVsUserUniformID;
        dialog = FootballerDetailDialog::GenerateForCPU(*piece.TeamFootballer(), kit, piece.GridID());
    }
    if (dialog) dialog->RequestBegin();
}

// Opens the details of one of the player's footballers.
void SquadSceneController::OpenCardDetailDialog(int footballerID, FootballerGridPositionType position) {
    auto goToTraining = [this](int id, engine::Action<> closeDetail) {
        StartRoutine(GoToTraining(id, std::move(closeDetail)));
    };
    auto dialog = FootballerDetailDialog::GenerateByUserFootballer(
        footballerID, position, selection->TeamType, PlayerType::None, {this, goToTraining});
    if (dialog) StartRoutine(ShowCardDetails(dialog));
}

// Shows a footballer's details. Then updates the screen, because his abilities may have changed.
engine::Routine SquadSceneController::ShowCardDetails(engine::Ptr<Dialog> dialog) {
    co_await dialog->ShowUntilAnswered();
    MemberList->Refresh();
    ChangingInformation->Refresh();
    GridController->Refresh();
    ShowLineUp();
}

engine::Routine SquadSceneController::GoToTraining(int footballerID, engine::Action<> closeDetail) {
    const Leaving answer = co_await AskToLeave();
    if (answer == Leaving::Stay) co_return;

    auto scenes = GameSceneManager::Instance();
    auto returnToSquad = [scenes] { scenes->ChangeScene(GameSceneName::Squad, nullptr, {.fadeOn = true}); };
    auto training = std::make_shared<DeliveryDataFromFootballerDetail>();
    training->UserFootballerID = footballerID;
    training->BackButtonCallback = {scenes, returnToSquad};
    scenes->SetDepositedData(selection);
    closeDetail();
    scenes->ChangeScene(GameSceneName::Training, training, {.fadeOn = true});
}

engine::Routine SquadSceneController::ChooseSubstitute(Piece outgoing) {
    co_await OpenList(Purpose::Substitution);
    MemberList->ListForSubstitution(GridController->SquadAllFootballerList(), outgoing);
    const auto choice = co_await ChooseFromList();
    if (choice.slot >= 0 && choice.incoming) GridController->ChangeFootballers(choice.slot, choice.incoming);
}

engine::Routine SquadSceneController::ChooseCaptain() {
    const bool isSaved = co_await SaveIfChanged("SQUAD_DIALOG_CAPTAINCHANGESAVE");
    if (!isSaved) co_return;

    co_await OpenList(Purpose::Captain);
    Piece captain = GridController->Find(TeamForSet->user_footballer_captain_id.value_or(0));
    if (captain)
        ChangingInformation->SetUpInfoByType(InfoType::Up, captain->Id(),
                                             GridFromDetailPosition(captain->GridID()), selection->TeamType);
    MemberList->ListForCaptain(GridController->SquadAllFootballerList());
    const auto choice = co_await ChooseFromList();
    const bool isCancelled = choice.slot < 0;
    if (isCancelled) co_return;

    const int captainID = TeamForSet->FootballerId(choice.slot);
    TeamForSet->user_footballer_captain_id = captainID;
    GridController->SetCaptain(captainID);
    UpdateCaptainInfo();
    UpdatePositiveButton();
}

// While a footballer is being dragged, the comparison panel replaces the panels next to the pitch.
void SquadSceneController::OnDragChanged(SquadGridController::DragState drag) {
    const bool isDragging = static_cast<bool>(drag.piece);
    const bool isPanelOpen = ChangingInformation->Object()->ActiveSelf();
    if (isDragging != isPanelOpen) ShowComparison(isDragging ? Purpose::Dragging : Purpose::None);
    if (!isDragging) return;

    const FootballerGridPositionType position = GridFromDetailPosition(drag.cell);
    ChangingInformation->SetUpInfoByType(InfoType::Up, drag.piece->Id(), position, selection->TeamType);
    if (drag.occupant)
        ChangingInformation->SetUpInfoByType(InfoType::Down, drag.occupant->Id(), position,
                                             selection->TeamType);
    else
        ChangingInformation->ClearInfo(InfoType::Down);
}

// Functions that leave the screen

engine::Routine SquadSceneController::GoToStrategy() {
    if (co_await SaveIfChanged("SQUAD_DIALOG_SAVECONFIRMATIONDIALOG"))
        GameSceneManager::Instance()->ChangeScene(GameSceneName::Strategy, selection);
}

// Leaves the screen after asking about unsaved changes. If `isBack` is true, returns to the previous screen,
// unless the player has discarded changes. Otherwise, opens the screen `to`.
engine::Routine SquadSceneController::Leave(GameSceneName to, bool isBack) {
    const Leaving answer = co_await AskToLeave();
    if (answer == Leaving::Stay) co_return;
    auto header = CommonHeaderController::Instance();
    header->BackSaveDialog = nullptr;
    header->SideMenuSaveDialog = nullptr;
    if (isBack && answer != Leaving::Discarded)
        header->OnBackButton();
    else
        GameSceneManager::Instance()->ChangeSceneWithClearHistory(to);
}

void SquadSceneController::BackToProfile() {
    auto profile = std::make_shared<ClubProfileDeliveryData>();
    profile->UserID = selection->UserID;
    profile->GameID = selection->GameID;
    GameSceneManager::Instance()->ChangeScene(GameSceneName::ClubProfile, profile);
}

REGISTER_COMPONENT(SquadSceneController)

}  // namespace game
