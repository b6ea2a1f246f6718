#include "game/footballers/training/TrainingSceneController.h"

#include "engine/core/Register.h"
#include "game/core/GameDefinition.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/SoundLoadHelper.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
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
struct Mode {
    const char *materials, *target, *hint, *button;
    ListSetBase::ListNodeType baseList, materialList;
    const char* noBaseTextKey;
};
const Mode modes[] = {  // [0]: limit breaks, [1]: enhancement
    {"TRAINING_MATERIAL_LIMIT_BREAK_FOOTBALLER", "TRAINING_TARGET_LIMIT_BREAK_FOOTBALLER",
     "TRAINING_TARGET_SELECT_LIMIT_BREAK_FOOTBALLER", "TRAINING_CONFIRM_TRY_LIMIT_BREAK",
     ListSetBase::ListNodeType::TrainingLimitBreakBase, ListSetBase::ListNodeType::TrainingLimitBreakMaterial,
     "TRAINING_NOTHING_LIMIT_BREAK_FOOTBALLER"},
    {"TRAINING_MATERIAL_ENHANCE_FOOTBALLER", "TRAINING_TARGET_ENHANCE_FOOTBALLER",
     "TRAINING_TARGET_SELECT_ENHANCE_FOOTBALLER", "TRAINING_CONFIRM_TRY_ENHANCE",
     ListSetBase::ListNodeType::TrainingEnhancementBase,
     ListSetBase::ListNodeType::TrainingEnhancementMaterial, "TRAINING_NOTHING_ENHANCE_FOOTBALLER"}};

// Sends a training request and stores the updated footballers. Returns the server's rating of the training (a
// TrainingResultType), or -1 if the training has failed or the result is unknown.
template <class Message>
engine::Task<int> SendTraining(int baseID, std::vector<int> materialIDs) {
    auto message = Message::New({.base_id = baseID, .target_ids = materialIDs});
    co_await message->Send();
    if (message->IsAlreadyExist) {
        co_await CommonDialog::ShowMessage(TextOf("ERROR_USER_FOOTBALLER_IS_CONTAINED_CS_TEAM"));
        co_return -1;
    }
    auto footballers = UserFootballerManager::Instance();
    if (message->IsAlreadyApplied) {
        auto player = UserDataManager::Instance();
        const bool isKnown = co_await footballers->GetAllUserFootballersAPI() &&
                             co_await player->GetItemlistData() && co_await player->GetUserPointData(true);
        // The first reply was lost, and the repeated request has failed because footballers are missing. If
        // all footballers to be consumed are gone, the first attempt succeeded. Otherwise, the player has
        // used or sold some of them on another device, and the training didn't take place.
        co_return isKnown && footballers->GetUserFootballerByKeyList(materialIDs).empty() ? 0 : -1;
    }
    auto reply = message->ReceiveData();
    if (!reply) co_return -1;
    List<UserFootballer> removed = Empty;
    for (const auto& footballer : reply->user_footballers) {
        if (!footballer) continue;
        if (footballer->delete_stat == UserFootballer::DeleteFlag::NotDelete)
            footballers->UpdateUserFootballer(footballer);
        else
            removed.push_back(footballer);
    }
    if (footballers->RemoveUserFootballers(removed)) co_await UserDataManager::Instance()->GetItemlistData();
    UserDataManager::Instance()->UpdataUserPoint(reply->user_point, false);
    if constexpr (requires { reply->success_result; }) co_return reply->success_result;
    co_return 0;
}

}  // namespace

void TrainingGauge::Show(const TrainingRules::Gauge& gauge, bool isEnhancement) {
    LevelLabel->SetText(TextOf(isEnhancement ? "TRAINING_LEVEL" : "TRAINING_MAX_LEVEL"));
    Level->SetText(std::to_string(gauge.level));
    for (const auto& text : {LevelLabel, Level})
        TextSetter::SetColor(text,
                             gauge.hasLevelIncreased ? ColorType::Common_Title : ColorType::Common_Text);
    // Displays experience since the last level-up, but limit break points as a total.
    const int from = isEnhancement ? gauge.low : 0;
    std::string value = std::to_string(static_cast<int>(gauge.value) - from);
    if (gauge.hasGained) value = ColorTypeExtensions::GetColorTag(value, ColorType::Common_Title);
    ExpValue->SetText(Join(value, "/", gauge.high - from, isEnhancement ? "" : TextOf("TRAINING_PTS")));
    if (gauge.low == gauge.high) {
        GaugeView->Initialize(0, 1, 1, true);
        return;
    }
    std::optional<float> added;
    if (gauge.value > gauge.from) added = gauge.value - gauge.from;
    GaugeView->Initialize(gauge.low - from, static_cast<int>(gauge.from) - from, gauge.high - from, false,
                          added);
}

void TrainingGauge::Clear(bool isEnhancement) {
    LevelLabel->SetText(TextOf(isEnhancement ? "TRAINING_LEVEL" : "TRAINING_MAX_LEVEL"));
    TextSetter::SetColor(LevelLabel, ColorType::Common_Text);
    Level->SetText("");
    ExpValue->SetText("0/0");
    GaugeView->Initialize(0, 0, 1, false);
}

// Functions that start and leave the screen

engine::Routine TrainingSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    SoundLoadHelper::OutGameSoundLoad();
    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
    SoundLoadHelper::TrainigSoundLoad();
    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
    // Request the footballers and squads, unless another screen has already done so. Failed requests display
    // their own errors.
    auto footballers = UserFootballerManager::Instance();
    if (footballers->UserAllFootballerList.empty()) co_await footballers->GetAllUserFootballersAPI();
    if (TeamManager::Instance()->AllMyTeamList.empty()) co_await TeamManager::Instance()->GetAllTeamAPI();

    co_await engine::NextFrame();  // wait until the buttons are initialized

    FootballerListParentRect->SetActive(false);
    auto delivery = GameSceneManager::Instance()->GetDeliveryData<DeliveryDataFromFootballerDetail>();
    if (delivery) OnPreviousSceneCallback = delivery->BackButtonCallback;
    SetBackCallback();
    SetBase(delivery ? delivery->UserFootballerID : -1);
    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_TRAINING, TutorialType::SubDialog);
}

engine::Routine TrainingSceneController::OnEnd(std::string nextScene) {
    MemberList->ResetFootballerPickOutState();
    co_await SceneBase::OnEnd(nextScene);
}

engine::Routine TrainingSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {}, {LeftBlock}, {RightBlock}, {CenterBlock}, nullptr,
                                                true);
}

// Makes the header's back button leave this screen. Must be called after each use of the back button, because
// the header clears the callback.
void TrainingSceneController::SetBackCallback() {
    auto header = CommonHeaderController::Instance();
    header->BackCallback = OnPreviousSceneCallback;
    if (header->BackCallback) return;
    auto scenes = GameSceneManager::Instance();
    header->BackCallback = {
        scenes, [scenes] { scenes->ChangeSceneWithClearHistory(GameSceneName::Home, nullptr, false, true); }};
}

// Functions that display the selected footballers

TrainingSceneController::Footballer TrainingSceneController::Base() const {
    if (SelectedBaseUserFootballerID < 0) return nullptr;
    return UserFootballerManager::Instance()->GetUserFootbalerByKey(SelectedBaseUserFootballerID, true);
}

TrainingRules::Footballers TrainingSceneController::Materials() const {
    return UserFootballerManager::Instance()->GetUserFootballerByKeyList(SelectUserFootballerIDList);
}

int TrainingSceneController::SynthesisCost() const {
    auto base = Base();
    return base ? TrainingRules::GetPrice(*base, IsEnhancement) *
                      static_cast<int>(SelectUserFootballerIDList.size())
                : 0;
}

void TrainingSceneController::SetBase(int userFootballerID) {
    const bool isOther = userFootballerID != SelectedBaseUserFootballerID;
    SelectedBaseUserFootballerID = userFootballerID;
    if (auto base = Base(); base && isOther) Plate->GetFigure()->Show(FootballerAppearance::OfUser(*base));
    if (userFootballerID < 0) Plate->GetFigure()->Clear();
    SetTopBaseFootballerInfo();
    SetTopMaterials(isOther ? std::vector<int>() : SelectUserFootballerIDList);
}

void TrainingSceneController::SetTopBaseFootballerInfo() {
    auto base = Base();
    BaseInformation->SetActive(base != nullptr);
    BaseButtons->SetActive(base != nullptr);
    TargetText->SetActive(!base);
    MaterialHint->SetActive(!base);
    for (const auto& slot : MaterialAddButtonControllerList) slot->SetButtonActive(base != nullptr);
    const Mode& mode = modes[IsEnhancement];
    TargetLabel->SetText(TextOf(mode.target));
    MaterialTitle->SetText(TextOf(mode.materials));
    MaterialHintLabel->SetText(TextOf(mode.hint));
    SynthesisOKButton->Object()->GetInChildren<engine::Text>()->SetText(TextOf(mode.button));
    if (!base) return;
    Plate->Show(*base);
    PointBadge->Show(base->GetBonusPoint());
}

void TrainingSceneController::SetTopMaterials(std::vector<int> userFootballerIDs) {
    SelectUserFootballerIDList = std::move(userFootballerIDs);
    std::erase_if(SelectUserFootballerIDList, [](int id) {  // remove footballers who have left the club
        return !UserFootballerManager::Instance()->GetUserFootbalerByKey(id, true);
    });
    const std::size_t count = SelectUserFootballerIDList.size();
    for (std::size_t slot = 0; slot < MaterialAddButtonControllerList.size(); ++slot)
        MaterialAddButtonControllerList[slot]->SetFootballerIcon(
            slot < count ? SelectUserFootballerIDList[slot] : 0);
    MaterialCountText->SetText(TextOf("COMMON_PAGE", static_cast<int>(count),
                                      static_cast<int>(TrainingRules::MaterialListMaxCount)));
    const int cost = SynthesisCost();
    const bool canPay = cost <= UserDataManager::Instance()->GetCashNum();
    GameCashCostText->SetText(Utility::Separate(cost));
    TextSetter::SetColor(GameCashCostText, canPay ? ColorType::Parameter_Value : ColorType::Common_Error);
    SynthesisOKButton->SetInteractable(count > 0);

    auto base = Base();
    if (!base) {
        for (const auto& gauge : {BeforeGauge, AfterGauge}) gauge->Clear(IsEnhancement);
    } else if (IsEnhancement) {
        BeforeGauge->Show(TrainingRules::EnhancementGauge(*base, 0), true);
        AfterGauge->Show(
            TrainingRules::EnhancementGauge(*base, TrainingRules::GetAcquisitionEXPValue(*base, Materials())),
            true);
    } else {
        BeforeGauge->Show(TrainingRules::LimitBreakGauge(*base, 0), false);
        AfterGauge->Show(
            TrainingRules::LimitBreakGauge(*base, TrainingRules::GetAcquisitionPtsValue(Materials())), false);
    }
}

// The tabs select the kind of training. Switching them clears the selected footballers.
void TrainingSceneController::OnCategoryChanged(engine::Ptr<SwitchSet> tabs) {
    IsEnhancement = tabs->GetActive() == 0;
    SetBase(-1);
}

// Functions that let the player select footballers from a list

engine::Routine TrainingSceneController::ChooseBase() {
    const int before = SelectedBaseUserFootballerID;
    {
        LoadingScope loading;
        co_await UserFootballerManager::Instance()->GetAllUserFootballersAPI();
    }
    std::vector<int> chosen;
    if (before >= 0) chosen.push_back(before);
    chosen = co_await Choose(modes[IsEnhancement].baseList, std::move(chosen));
    if (!chosen.empty()) SetBase(chosen.front());
}

engine::Routine TrainingSceneController::ChooseMaterials() {
    auto base = Base();
    if (!base) co_return;
    constexpr int maxLimitBreaks = GameDefinition::Specification::LimitBreakMaxCount;
    const char* refusal = nullptr;
    if (IsEnhancement && base->level >= TrainingRules::LevelCap(*base))
        refusal = "TRAINING_ERROR_MAX_LEVEL_DIALOG";
    if (!IsEnhancement && base->limit_break_num.value_or(0) >= maxLimitBreaks)
        refusal = "TRAINING_ERROR_MAX_LIMIT_BREAK_DIALOG";
    if (refusal) {
        co_await CommonDialog::ShowMessage(TextOf(refusal));
        co_return;
    }
    SetTopMaterials(co_await Choose(modes[IsEnhancement].materialList, SelectUserFootballerIDList));
}

// Lets the player select footballers from a list, and returns their IDs. Loads the squads first, because
// squad members can't be used as training materials.
engine::Task<std::vector<int>> TrainingSceneController::Choose(ListNodeType kind, std::vector<int> chosen) {
    auto teams = TeamManager::Instance();
    if (teams->AllMyTeamList.empty()) {
        if (!co_await teams->GetAllTeamAPI()) co_return chosen;
    }
    const Mode& mode = modes[IsEnhancement];
    auto candidates =
        TrainingRules::ExtractionList(kind, UserFootballerManager::Instance()->UserAllFootballerList,
                                      {Base(),
                                       {SelectUserFootballerIDList.begin(), SelectUserFootballerIDList.end()},
                                       teams->GetUserFootballerIDListInAllMyTeams()});
    if (candidates.empty()) {
        co_await CommonDialog::ShowMessage(
            TextOf(kind == mode.baseList ? mode.noBaseTextKey : "TRAINING_NOTHING_MATERIAL_FOOTBALLER"));
        co_return chosen;
    }
    auto list = MemberList;
    CommonHeaderController::Instance()->BackCallback = {list, [list] { list->OnClickOKButton(); }};
    // Block all touches while the list opens. Otherwise the player could still switch the tab, which would
    // deselect the footballer to train.
    LoadingScope loading(LoadingScope::Kind::Lock);
    co_await MenuDirection::EnterScreenByMoving(this, {}, {}, {}, {TopPage}, nullptr, false);
    loading.Release();
    TopPage->SetActive(false);
    FootballerListParentRect->SetActive(true);
    StartRoutine(
        MenuDirection::EnterScreenByMoving(this, {}, {}, {}, {FootballerListParentRect}, nullptr, true));
    auto selectedIDs = co_await MemberList->Choose(kind, std::move(candidates), std::move(chosen), Base());
    SetBackCallback();
    MemberList->Clear();
    FootballerListParentRect->SetActive(false);
    TopPage->SetActive(true);
    StartRoutine(MenuDirection::EnterScreenByMoving(this, {}, {}, {}, {TopPage}, nullptr, true));
    co_return selectedIDs;
}

// Button actions: training, assigning bonus points, and showing the footballer's details

engine::Routine TrainingSceneController::Train() {
    auto before = Base();
    auto materials = Materials();
    if (!before || materials.empty()) co_return;
    const bool isConfirmed =
        co_await TrainingSynthesisConfirmDialog::Confirm(IsEnhancement, before, materials, SynthesisCost());
    if (!isConfirmed) co_return;
    int success = -1;
    if (IsEnhancement)
        success = co_await SendTraining<MessageUserExecReinforce>(before->id, SelectUserFootballerIDList);
    else
        success = co_await SendTraining<MessageUserExecLimitBreak>(before->id, SelectUserFootballerIDList);

    auto footballers = UserFootballerManager::Instance();
    auto after = Base();
    if (success < 0 || !after) {
        // The training may have succeeded even if the reply was lost. To find out, reload the roster and
        // check whether the footballers that the training consumes are gone.
        co_await footballers->GetAllUserFootballersAPI();
        co_await UserDataManager::Instance()->GetUserPointData(true);
        const bool areMaterialsLeft = Materials().size() == SelectUserFootballerIDList.size();
        SetTopBaseFootballerInfo();
        SetTopMaterials(areMaterialsLeft ? SelectUserFootballerIDList : std::vector<int>());
        co_return;
    }
    if (IsEnhancement)
        co_await TrainingSynthesisResultDialog::ShowEnhancement(before, after, success);
    else
        co_await TrainingSynthesisResultDialog::ShowLimitBreak(before, after);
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
    co_await dialog->Show();
    SetTopBaseFootballerInfo();
    const auto base = Base();  // null if the player has sold the footballer on another device
    if (base && dialog->isChangeStatus) Plate->GetFigure()->Show(FootballerAppearance::OfUser(*base));
}

REGISTER_COMPONENT(TrainingGauge)
REGISTER_COMPONENT(TrainingSceneController)

}  // namespace game
