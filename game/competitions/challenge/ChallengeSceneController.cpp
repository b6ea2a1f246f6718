#include "game/competitions/challenge/ChallengeSceneController.h"

#include "engine/core/Register.h"
#include "game/competitions/challenge/ChallengeOpponent.h"
#include "game/core/SoundLoadHelper.h"
#include "game/core/TextManager.h"
#include "game/masterdata/competition/ChallengeStageDatabase.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/banner/TextureDownloader.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

engine::Routine ChallengeSceneController::OnStart() {
    if (GameSceneManager::Instance()->PrevSceneName() != GameSceneName::Home)
        SoundLoadHelper::HomeSoundLoad();
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();

    // If a request fails, the screen stays hidden, and an error dialog returns the player to the title
    // screen.
    reply = co_await ChallengeModeMessageController::GetUserApi();
    if (!reply) co_return;
    if (!co_await GameManager::Instance()->GetRewardApi()) co_return;

    lists = ChallengeLists(reply);
    stages = {lists.CreateStageDatas(ServerDifficulty::Normal),
              lists.CreateStageDatas(ServerDifficulty::Hard), lists.CreateSpecialStageDatas()};
    SelectedDifficulty = static_cast<Difficulty>(GameManager::Instance()->mySelectedDifficult);
    TabSwitch->SetActive(static_cast<int>(SelectedDifficulty));
    SetUp();
    const engine::RoutineHandle banner = StartRoutine(SetUpSpecialStageBanner());

    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
    co_await SceneBase::OnStart();
    co_await banner;
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_CHALLENGE, TutorialType::SubDialog);
}

engine::Routine ChallengeSceneController::OnEntranceDirection() {
    isVisible = true;
    co_return;
}

// Shows the stages of the tab that the player has tapped. A tap on the current tab returns from its matches
// to its stages.
void ChallengeSceneController::OnUpdateToggle(engine::Ptr<SwitchSet> tabs) {
    const auto& activeTab = tabs->GetToggle(tabs->GetActive());
    // When the player selects another tab, the previous tab also sends an event, which is ignored here.
    if (!activeTab->IsOn && tabs->Get<engine::ToggleGroup>()->IsAnyOn()) return;
    activeTab->SetSilently(true);  // tapping the current tab switches it off; this reverts that
    GameManager::Instance()->mySelectedDifficult = tabs->GetActive();
    UpdateListMenu(static_cast<Difficulty>(tabs->GetActive()));
}

// Lists the stages of a tab, unless they are already listed.
void ChallengeSceneController::UpdateListMenu(Difficulty tab) {
    if (SelectSequence == Sequence::StageSelect && tab == SelectedDifficulty) return;
    SelectedDifficulty = tab;
    SelectSequence = Sequence::StageSelect;
    SetUp();
}

void ChallengeSceneController::AsClickSpecialToggle() { Tab(Difficulty::Sp)->Set(true); }

// Displays the list of stages or, after the player has selected a stage, the list of its matches.
void ChallengeSceneController::SetUp() {
    const bool showsMatches = SelectSequence == Sequence::MatchSelect;
    auto header = CommonHeaderController::Instance();
    header->InSceneTransition = showsMatches;  // lets the back button return to the stages
    header->BackCallback = nullptr;
    TabSwitch->Get<engine::ToggleGroup>()->AllowSwitchOff = showsMatches;  // see OnUpdateToggle
    for (const auto& object : MatchSelectActiveList) object->SetActive(showsMatches);
    SpStageBannerBlock->SetActive(!showsMatches && !StageDataList(Difficulty::Sp).empty());

    if (showsMatches)
        SetUpMatchSelect();
    else
        SetUpStageSelect();

    entranceAnimation.Stop();
    entranceAnimation = StartRoutine(EnterList());
}

template <class Entry, class Choose>
void ChallengeSceneController::ShowRows(const std::vector<Entry>& entries, Choose choose) {
    List->Show("UI/Challenge/Prefabs/ChallengeRow", entries.size(),
               [&](int index, RowListSet::ObjectPtr row) {
                   const Entry& entry = entries[static_cast<std::size_t>(index)];
                   auto item = row->Get<ChallengeListItem>();
                   item->Initialize(entry);
                   item->SetClick({this, [choose, entry] { choose(entry); }});
               });
}

void ChallengeSceneController::SetUpStageSelect() {
    Tab(Difficulty::Normal)->SetInteractable(true);
    Tab(Difficulty::Hard)->SetInteractable(!StageDataList(Difficulty::Hard).empty());
    // The banner opens the tab with the special stages. On that tab, it is only an image.
    const bool isBannerButton = SelectedDifficulty != Difficulty::Sp;
    SpStageBannerBlock->Get<engine::Button>()->SetInteractable(isBannerButton);
    SpStageBannerCorner->SetActive(isBannerButton);

    InfoHeaderText->SetText(TextOf("CHALLENGE_STAGE_SELECT"));
    InfoText->SetText(TextOf("CHALLENGE_STAGE_TEXT"));
    ShowRows(StageDataList(SelectedDifficulty), [this](const StageData& stage) {
        CurrentStageData = stage;
        SelectSequence = Sequence::MatchSelect;
        SetUp();
    });
}

void ChallengeSceneController::SetUpMatchSelect() {
    InfoHeaderText->SetText(TextOf("CHALLENGE_MATCH_SELECT"));
    InfoText->SetText(TextOf("CHALLENGE_MATCH_TEXT"));
    StageNameText->SetText(CurrentStageData.Name);
    RewardView->SetDifficulty(SelectedDifficulty);
    RewardView->Initialze(CurrentStageData);

    // Disable the "normal" or "hard" tab if the stage has no matches of that difficulty.
    if (SelectedDifficulty == Difficulty::Normal && MatchesOfStage(Difficulty::Hard).empty())
        Tab(Difficulty::Hard)->SetInteractable(false);
    if (SelectedDifficulty == Difficulty::Hard && MatchesOfStage(Difficulty::Normal).empty())
        Tab(Difficulty::Normal)->SetInteractable(false);

    ShowRows(MatchesOfStage(SelectedDifficulty), [this](const MatchData& match) {
        GameManager::Instance()->mySelectedStageID = match.StageId;
        ChallengeOpponent::ChooseAndShowSquad(reply, match.UserChallengeMatchData,
                                              CurrentStageData.ClearState);
    });
}

// Returns the matches of the stage that the player has selected.
std::vector<ChallengeLists::MatchData> ChallengeSceneController::MatchesOfStage(Difficulty difficulty) const {
    return lists.CreateMatchDataList(CurrentStageData.Id, ToServerDifficulty(difficulty));
}

// Slides in the list rows as soon as the screen is visible.
engine::Routine ChallengeSceneController::EnterList() {
    LoadingScope loading(LoadingScope::Kind::Lock);
    co_await MenuDirection::EnterRowList(List->GetScrollRect(), true, [this] { return isVisible; });
}

// Replaces the loading indicator with the banner of the first special stage. If the banner's image can't be
// downloaded, the indicator stays.
engine::Routine ChallengeSceneController::SetUpSpecialStageBanner() {
    const std::vector<StageData>& specialStages = StageDataList(Difficulty::Sp);
    if (specialStages.empty()) co_return;

    const auto stage = ChallengeStageDatabase::Get(specialStages.front().Id);
    const auto texture = co_await TextureDownloader::Instance()->BannerDownLoadCheck(stage.BannerUrl);
    if (!texture) co_return;
    SpStageBannerImgObj->SetTexture(texture);
    SpStageBannerImgObj->SetEnabled(true);
    SpStageBannerLoading->SetActive(false);
}

REGISTER_COMPONENT(ChallengeSceneController)

}  // namespace game
