#include "game/footballers/training/TrainingSceneController.h"

#include "engine/core/Register.h"
#include "game/core/GameDefinition.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/SoundLoadHelper.h"
#include "game/core/TextManager.h"
#include "game/footballers/UserFootballerRequests.h"
#include "game/footballers/detail/FootballerDetailDialog.h"
#include "game/footballers/detail/PointAssignDialog.h"
#include "game/footballers/training/TrainingSynthesisConfirmDialog.h"
#include "game/footballers/training/TrainingSynthesisResultDialog.h"
#include "game/net/FootballerMessages.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/DeliveryDataFromFootballerDetail.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {
namespace {

// The text keys and footballer lists that the screen uses for one kind of training.
struct TrainingMode {
    const char *materialsKey, *targetKey, *infoKey, *hintKey, *resultKey, *buttonKey, *noBaseKey;
    ListSetBase::ListNodeType baseList, materialList;
};
constexpr TrainingMode enhancementMode{
    .materialsKey = "TRAINING_MATERIAL_ENHANCE_FOOTBALLER",
    .targetKey = "TRAINING_TARGET_ENHANCE_FOOTBALLER",
    .infoKey = "TRAINING_ENHANCE_FOOTBALLER_LEVEL_UP",
    .hintKey = "TRAINING_TARGET_SELECT_ENHANCE_FOOTBALLER",
    .resultKey = "TRAINING_ENHANCE_RESULT",
    .buttonKey = "TRAINING_CONFIRM_TRY_ENHANCE",
    .noBaseKey = "TRAINING_NOTHING_ENHANCE_FOOTBALLER",
    .baseList = ListSetBase::ListNodeType::TrainingEnhancementBase,
    .materialList = ListSetBase::ListNodeType::TrainingEnhancementMaterial,
};
constexpr TrainingMode limitBreakMode{
    .materialsKey = "TRAINING_MATERIAL_LIMIT_BREAK_FOOTBALLER",
    .targetKey = "TRAINING_TARGET_LIMIT_BREAK_FOOTBALLER",
    .infoKey = "TRAINING_LIMIT_BREAK_LEVEL_UP",
    .hintKey = "TRAINING_TARGET_SELECT_LIMIT_BREAK_FOOTBALLER",
    .resultKey = "TRAINING_LIMIT_BREAK_RESULT",
    .buttonKey = "TRAINING_CONFIRM_TRY_LIMIT_BREAK",
    .noBaseKey = "TRAINING_NOTHING_LIMIT_BREAK_FOOTBALLER",
    .baseList = ListSetBase::ListNodeType::TrainingLimitBreakBase,
    .materialList = ListSetBase::ListNodeType::TrainingLimitBreakMaterial,
};
const TrainingMode& ModeOf(bool isEnhancement) { return isEnhancement ? enhancementMode : limitBreakMode; }

engine::Routine LoadTrainingSounds() {
    SoundLoadHelper::OutGameSoundLoad();
    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
    SoundLoadHelper::TrainigSoundLoad();
    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
}

// Returns the text key of the reason why a footballer can't be trained any further, or null if he can be.
const char* TrainingRefusal(const UserFootballer& base, bool isEnhancement) {
    constexpr int maxLimitBreaks = GameDefinition::Specification::LimitBreakMaxCount;
    if (isEnhancement && base.level >= TrainingRules::LevelCap(base))
        return "TRAINING_ERROR_MAX_LEVEL_DIALOG";
    if (!isEnhancement && base.limit_break_num.value_or(0) >= maxLimitBreaks)
        return "TRAINING_ERROR_MAX_LIMIT_BREAK_DIALOG";
    return nullptr;
}

// Updates the trained footballer and removes the consumed ones from the roster.
engine::Routine StoreTrainedFootballers(List<UserFootballer> changed) {
    auto footballers = UserFootballerManager::Instance();
    List<UserFootballer> removed = Empty;
    for (const auto& footballer : changed) {
        if (!footballer) continue;
        if (footballer->delete_stat == UserFootballer::DeleteFlag::NotDelete)
            footballers->UpdateUserFootballer(footballer);
        else
            removed.push_back(footballer);
    }
    const bool hadEquipment = footballers->RemoveUserFootballers(removed);
    if (hadEquipment) co_await UserDataManager::Instance()->GetItemlistData();
}

constexpr int noFootballer = -1;

// Sends a training request and stores the updated footballers. Returns the server's rating of the training (a
// TrainingResultType), or nothing if the training has failed or the result is unknown.
template <class Message>
engine::Task<std::optional<int>> SendTraining(int baseID, std::vector<int> materialIDs) {
    constexpr int unrated = 0;
    auto message = Message::New({.base_id = baseID, .target_ids = materialIDs});
    co_await message->Send();
    if (message->IsAlreadyExist) {
        co_await CommonDialog::ShowMessage(TextOf("ERROR_USER_FOOTBALLER_IS_CONTAINED_CS_TEAM"));
        co_return std::nullopt;
    }
    if (message->IsAlreadyApplied) {
        // The first reply was lost, and the repeated request has failed because footballers are missing. If
        // all footballers to be consumed are gone, the first attempt succeeded. Otherwise, the player has
        // used or sold some of them on another device, and the training didn't take place.
        const bool hasSucceeded = co_await UserFootballerRequests::HaveLeftClub(materialIDs);
        if (hasSucceeded) co_return unrated;
        co_return std::nullopt;
    }

    auto reply = message->ReceiveData();
    if (!reply) co_return std::nullopt;
    co_await StoreTrainedFootballers(reply->user_footballers);
    constexpr bool updatesHeader = false;  // Train does this after it has displayed the result
    UserDataManager::Instance()->UpdataUserPoint(reply->user_point, updatesHeader);

    constexpr bool isRated = requires { reply->success_result; };  // only enhancements are
    if constexpr (isRated) co_return reply->success_result;
    co_return unrated;
}

// Returns the experience since the last level-up and the experience that the next one requires.
std::string ExperienceText(const TrainingRules::Gauge& gauge) {
    const bool isMaxLevel = gauge.level >= gauge.levelCap;
    if (isMaxLevel) return TextOf("COMMON_PAGE", 0, 0);
    return TextOf("COMMON_PAGE", static_cast<int>(gauge.value) - gauge.low, gauge.high - gauge.low);
}

// Returns the limit break points and the points that the next limit break requires, such as "12/30 pts".
std::string LimitBreakText(const TrainingRules::Gauge& gauge) {
    std::string points = std::to_string(static_cast<int>(gauge.value));
    if (gauge.hasGained) points = ColorTypeExtensions::GetColorTag(points, ColorType::Common_Title);
    return TextOf("COMMON_PAGE", points, std::to_string(gauge.high) + TextOf("TRAINING_PTS"));
}

}  // namespace

void TrainingGauge::Show(const TrainingRules::Gauge& gauge, bool isEnhancement) {
    const ColorType levelColor = gauge.hasLevelIncreased ? ColorType::Common_Title : ColorType::Common_Text;
    LevelLabel->SetText(TextOf(isEnhancement ? "TRAINING_LEVEL" : "TRAINING_MAX_LEVEL"));
    TextSetter::SetColor(LevelLabel, levelColor);
    const std::string level = ColorTypeExtensions::GetColorTag(std::to_string(gauge.level), levelColor);
    Level->SetText(isEnhancement ? TextOf("COMMON_PAGE", level, gauge.levelCap) : level);
    ExpValue->SetText(isEnhancement ? ExperienceText(gauge) : LimitBreakText(gauge));
    ShowGauge(gauge, isEnhancement);
}

void TrainingGauge::ShowGauge(const TrainingRules::Gauge& gauge, bool isEnhancement) {
    const bool isTrainable = gauge.high > gauge.low;
    if (!isTrainable) {
        constexpr int empty = 0, full = 1;
        constexpr bool isMaximum = false;
        GaugeView->Initialize(empty, full, full, isMaximum);
        return;
    }

    // The gauge changes its colour if the training raises the footballer to the highest level.
    const bool isMaximum = isEnhancement && gauge.level >= gauge.levelCap;
    // The gauge displays the experience since the last level-up. For the highest level, it displays the total
    // experience instead: the gain is a small part of that, so the animation takes almost no time.
    const bool showsLevelOnly = isEnhancement && !isMaximum;
    const int origin = showsLevelOnly ? gauge.low : 0;
    std::optional<float> added;
    if (gauge.value > gauge.gainStart) added = gauge.value - gauge.gainStart;
    GaugeView->Initialize(gauge.low - origin, static_cast<int>(gauge.gainStart) - origin, gauge.high - origin,
                          isMaximum, added);
}

void TrainingGauge::Clear(bool isEnhancement) {
    LevelLabel->SetText(TextOf(isEnhancement ? "TRAINING_LEVEL" : "TRAINING_MAX_LEVEL"));
    TextSetter::SetColor(LevelLabel, ColorType::Common_Text);
    Level->SetText("");
    ExpValue->SetText("0/0");
    constexpr int empty = 0, full = 1;
    constexpr bool isMaximum = false;
    GaugeView->Initialize(empty, empty, full, isMaximum);
}

// Functions that start and leave the screen

engine::Routine TrainingSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    co_await LoadTrainingSounds();
    // Request the footballers and squads, unless another screen has already done so. Failed requests display
    // their own errors.
    auto footballers = UserFootballerManager::Instance();
    if (footballers->UserAllFootballerList.empty()) co_await footballers->GetAllUserFootballersAPI();
    auto teams = TeamManager::Instance();
    if (teams->AllMyTeamList.empty()) co_await teams->GetAllTeamAPI();

    co_await engine::NextFrame();  // wait until the buttons are initialized

    FootballerListParentRect->SetActive(false);
    // The data from the dialog that has sent a footballer to training, or null.
    auto request = GameSceneManager::Instance()->GetDeliveryData<DeliveryDataFromFootballerDetail>();
    if (request) OnPreviousSceneCallback = request->BackButtonCallback;
    SetBackCallback();
    SetBase(request ? request->UserFootballerID : noFootballer);
    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_TRAINING, TutorialType::SubDialog);
}

engine::Routine TrainingSceneController::OnEnd(std::string nextScene) {
    MemberList->ResetFootballerPickOutState();
    co_await SceneBase::OnEnd(nextScene);
}

engine::Routine TrainingSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(
        this, {.lefts = {LeftBlock}, .rights = {RightBlock}, .centers = {CenterBlock}});
}

// Makes the header's back button leave this screen. Must be called after each use of the back button, because
// the header clears the callback.
void TrainingSceneController::SetBackCallback() {
    auto header = CommonHeaderController::Instance();
    header->BackCallback = OnPreviousSceneCallback;
    if (header->BackCallback) return;
    auto scenes = GameSceneManager::Instance();
    header->BackCallback = {scenes, [scenes] { scenes->ChangeSceneWithClearHistory(GameSceneName::Home); }};
}

// Functions that display the selected footballers

TrainingSceneController::Footballer TrainingSceneController::Base() const {
    if (SelectedBaseUserFootballerID < 0) return nullptr;
    return UserFootballerManager::Instance()->GetUserFootbalerByKey(SelectedBaseUserFootballerID);
}

TrainingRules::Footballers TrainingSceneController::Materials() const {
    return UserFootballerManager::Instance()->GetUserFootballerByKeyList(SelectUserFootballerIDList);
}

int TrainingSceneController::SynthesisCost() const {
    auto base = Base();
    if (!base) return 0;
    const int materialCount = static_cast<int>(SelectUserFootballerIDList.size());
    return TrainingRules::GetPrice(*base, IsEnhancement) * materialCount;
}

// Changes the footballer to train. Pass `noFootballer` to deselect him. The materials are only kept if he
// stays the same.
void TrainingSceneController::SetBase(int userFootballerID) {
    const bool hasChanged = userFootballerID != SelectedBaseUserFootballerID;
    SelectedBaseUserFootballerID = userFootballerID;
    auto base = Base();
    if (base && hasChanged) Plate->GetFigure()->Show(FootballerAppearance::OfUser(*base));
    if (userFootballerID < 0) Plate->GetFigure()->Clear();
    SetTopBaseFootballerInfo();
    SetTopMaterials(hasChanged ? std::vector<int>() : SelectUserFootballerIDList);
}

// Displays the footballer to train, or asks the player to select one. Also updates the texts that depend on
// the kind of training.
void TrainingSceneController::SetTopBaseFootballerInfo() {
    auto base = Base();
    const bool hasBase = base != nullptr;
    BaseInformation->SetActive(hasBase);
    BaseButtons->SetActive(hasBase);
    TargetText->SetActive(!hasBase);
    MaterialSlots->SetActive(hasBase);
    MaterialHint->SetActive(!hasBase);
    for (const auto& slot : MaterialAddButtonControllerList) slot->SetButtonActive(hasBase);

    const TrainingMode& mode = ModeOf(IsEnhancement);
    TargetLabel->SetText(TextOf(mode.targetKey));
    InfoLabel->SetText(TextOf(mode.infoKey));
    MaterialTitle->SetText(TextOf(mode.materialsKey));
    MaterialHintLabel->SetText(TextOf(mode.hintKey));
    ResultLabel->SetText(TextOf(mode.resultKey));
    SynthesisOKButton->Object()->GetInChildren<engine::Text>()->SetText(TextOf(mode.buttonKey));

    if (!base) return;
    Plate->Show(*base);
    PointBadge->Show(base->GetBonusPoint());
}

// Changes the footballers that the training will consume. Ignores footballers who have left the club.
void TrainingSceneController::SetTopMaterials(std::vector<int> userFootballerIDs) {
    SelectUserFootballerIDList = std::move(userFootballerIDs);
    std::erase_if(SelectUserFootballerIDList,
                  [](int id) { return !UserFootballerManager::Instance()->GetUserFootbalerByKey(id); });

    const std::size_t count = SelectUserFootballerIDList.size();
    for (std::size_t slot = 0; slot < MaterialAddButtonControllerList.size(); ++slot) {
        const int id = slot < count ? SelectUserFootballerIDList[slot] : 0;
        MaterialAddButtonControllerList[slot]->SetFootballerIcon(id);
    }
    MaterialCountText->SetText(TextOf("COMMON_PAGE", static_cast<int>(count),
                                      static_cast<int>(TrainingRules::MaterialListMaxCount)));
    SynthesisOKButton->SetInteractable(count > 0);
    ShowCost();
    ShowGauges();
}

void TrainingSceneController::ShowCost() {
    const int cost = SynthesisCost();
    const bool canPay = cost <= UserDataManager::Instance()->GetCashNum();
    GameCashCostText->SetText(std::to_string(cost));
    TextSetter::SetColor(GameCashCostText, canPay ? ColorType::Parameter_Value : ColorType::Use_Color);
}

// Displays the footballer's level before the training, and the predicted level afterwards.
void TrainingSceneController::ShowGauges() {
    auto base = Base();
    if (!base) {
        for (const auto& gauge : {BeforeGauge, AfterGauge}) gauge->Clear(IsEnhancement);
        return;
    }
    if (IsEnhancement) {
        const float gained = TrainingRules::GetAcquisitionEXPValue(*base, Materials());
        BeforeGauge->Show(TrainingRules::EnhancementGauge(*base, 0), IsEnhancement);
        AfterGauge->Show(TrainingRules::EnhancementGauge(*base, gained), IsEnhancement);
    } else {
        const int gained = TrainingRules::GetAcquisitionPtsValue(Materials());
        BeforeGauge->Show(TrainingRules::LimitBreakGauge(*base, 0), IsEnhancement);
        AfterGauge->Show(TrainingRules::LimitBreakGauge(*base, gained), IsEnhancement);
    }
}

// The tabs select the kind of training. Switching them clears the selected footballers.
void TrainingSceneController::OnCategoryChanged(engine::Ptr<SwitchSet> tabs) {
    constexpr int enhancementTab = 0;
    IsEnhancement = tabs->GetActive() == enhancementTab;
    SetBase(noFootballer);
}

// Functions that let the player select footballers from a list

engine::Routine TrainingSceneController::ChooseBase() {
    std::vector<int> previousBase;
    if (SelectedBaseUserFootballerID >= 0) previousBase.push_back(SelectedBaseUserFootballerID);
    {
        LoadingScope loading;
        co_await UserFootballerManager::Instance()->GetAllUserFootballersAPI();
    }
    const std::vector<int> chosen = co_await Choose(ModeOf(IsEnhancement).baseList, previousBase);
    if (!chosen.empty()) SetBase(chosen.front());
}

engine::Routine TrainingSceneController::ChooseMaterials() {
    auto base = Base();
    if (!base) co_return;
    if (const char* refusal = TrainingRefusal(*base, IsEnhancement)) {
        co_await CommonDialog::ShowMessage(TextOf(refusal));
        co_return;
    }
    SetTopMaterials(co_await Choose(ModeOf(IsEnhancement).materialList, SelectUserFootballerIDList));
}

// Lets the player select footballers from a list, and returns their IDs. Loads the squads first, because
// squad members can't be used as training materials.
engine::Task<std::vector<int>> TrainingSceneController::Choose(ListNodeType listType,
                                                               std::vector<int> chosen) {
    auto teams = TeamManager::Instance();
    if (teams->AllMyTeamList.empty()) {
        const bool areTeamsLoaded = co_await teams->GetAllTeamAPI();
        if (!areTeamsLoaded) co_return chosen;
    }

    const TrainingRules::Selection selection{
        .base = Base(),
        .materials = {SelectUserFootballerIDList.begin(), SelectUserFootballerIDList.end()},
        .squadMembers = teams->GetUserFootballerIDListInAllMyTeams()};
    auto candidates = TrainingRules::ExtractionList(
        listType, UserFootballerManager::Instance()->UserAllFootballerList, selection);
    if (candidates.empty()) {
        const TrainingMode& mode = ModeOf(IsEnhancement);
        const bool isBaseList = listType == mode.baseList;
        co_await CommonDialog::ShowMessage(
            TextOf(isBaseList ? mode.noBaseKey : "TRAINING_NOTHING_MATERIAL_FOOTBALLER"));
        co_return chosen;
    }

    co_await OpenList();
    auto selectedIDs =
        co_await MemberList->Choose(listType, std::move(candidates), std::move(chosen), Base());
    co_await CloseList();
    co_return selectedIDs;
}

// Replaces the content of the screen with the selection list. The header's back button then closes the list.
engine::Routine TrainingSceneController::OpenList() {
    {
        // Block all touches while the list opens. Otherwise the player could still switch the tab, which
        // would deselect the footballer to train.
        LoadingScope locked(LoadingScope::Kind::Lock);
        co_await FadePage(TopPage, Fade::Out);
    }
    TopPage->SetActive(false);
    FootballerListParentRect->SetActive(true);
    StartRoutine(FadePage(FootballerListParentRect, Fade::In));
    auto list = MemberList;
    CommonHeaderController::Instance()->BackCallback = {list, [list] { list->OnClickOKButton(); }};
}

engine::Routine TrainingSceneController::CloseList() {
    SetBackCallback();
    {
        LoadingScope locked(LoadingScope::Kind::Lock);
        co_await FadePage(FootballerListParentRect, Fade::Out);
    }
    MemberList->Clear();
    FootballerListParentRect->SetActive(false);
    TopPage->SetActive(true);
    StartRoutine(FadePage(TopPage, Fade::In));
}

engine::Routine TrainingSceneController::FadePage(const ObjectPtr& page, Fade fade) {
    const bool isEnter = fade == Fade::In;
    return MenuDirection::EnterScreenByMoving(this, {.centers = {page}}, isEnter);
}

// Button actions: training, assigning bonus points, and showing the footballer's details

engine::Routine TrainingSceneController::Train() {
    auto before = Base();
    auto materials = Materials();
    if (!before || materials.empty()) co_return;
    const bool isConfirmed =
        co_await TrainingSynthesisConfirmDialog::Confirm(IsEnhancement, before, materials, SynthesisCost());
    if (!isConfirmed) co_return;

    const auto sendTraining =
        IsEnhancement ? SendTraining<MessageUserExecReinforce> : SendTraining<MessageUserExecLimitBreak>;
    const std::optional<int> rating = co_await sendTraining(before->id, SelectUserFootballerIDList);
    auto after = Base();
    if (!rating || !after) {
        // The player may have used some of the footballers on another device.
        SetTopBaseFootballerInfo();
        SetTopMaterials(SelectUserFootballerIDList);
        co_return;
    }

    if (IsEnhancement)
        co_await TrainingSynthesisResultDialog::ShowEnhancement(before, after, *rating);
    else
        co_await TrainingSynthesisResultDialog::ShowLimitBreak(before, after);
    // Display the remaining cash in the header.
    CommonHeaderController::Instance()->SetCache(UserDataManager::Instance()->GetCashNum());
    SetTopBaseFootballerInfo();
    SetTopMaterials({});
}

engine::Routine TrainingSceneController::AssignPoints() {
    if (SelectedBaseUserFootballerID < 0) co_return;
    co_await PointAssignDialog::Open(SelectedBaseUserFootballerID);
    SetTopBaseFootballerInfo();
}

engine::Routine TrainingSceneController::ShowDetails() {
    if (SelectedBaseUserFootballerID < 0) co_return;
    auto dialog = FootballerDetailDialog::GenerateByUserFootballer(SelectedBaseUserFootballerID);
    if (!dialog) co_return;
    co_await dialog->ShowUntilAnswered();

    SetTopBaseFootballerInfo();
    const auto base = Base();  // null if the player has sold the footballer on another device
    if (base && dialog->isChangeStatus) Plate->GetFigure()->Show(FootballerAppearance::OfUser(*base));
}

REGISTER_COMPONENT(TrainingGauge)
REGISTER_COMPONENT(TrainingSceneController)

}  // namespace game
