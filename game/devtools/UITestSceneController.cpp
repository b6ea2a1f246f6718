/*
 * Connects the shared UI elements to handlers that report what happened. OnStart prepares the
 * header, pager and list, and fills `presents`, which the row callbacks later read by index. Test
 * buttons arrive in OnButton as numbers and are dispatched to header changes, dialogs or timed
 * routines. The results of the selection dialogs and of the list controls come back through
 * callbacks and end in Log, which writes to the debug log and to the last line of the screen.
 */
#include "game/devtools/UITestSceneController.h"

#include "engine/core/Register.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/shop/PresentListItem.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonBackgroundController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

namespace game {

using Size = Dialog::SizeType;

// Displayed in the header, like the names of other screens.
static constexpr const char* uiTestTitle = "UI TEST";
// Types for TestLoading. The empty test only writes to the log.
static constexpr int loadingTest = 3, emptyTest = 99;

engine::Routine UITestSceneController::OnStart() {
    auto header = CommonHeaderController::Instance();
    header->SetupHeaderVisibleAndBackground();
    header->ChangeSceneName(uiTestTitle);
    // The header calls this when the player wants to leave, and the answer is given later through
    // setResult, because CheckTransition first has to wait for a dialog.
    header->OnCheckTransition = {
        this, [this](auto reason, auto setResult) { return CheckTransition(reason, std::move(setResult)); }};
    CountVisit();

    // An arbitrary size for the pager and the total display. It is independent of the number of
    // entries in `presents`.
    constexpr int rowCount = 999;
    Switch->SetActive(0);
    // The handler is set before the first page is selected, so a notification from SetRowListPage
    // would already reach the log.
    Pager->SetChanged({this, &UITestSceneController::OnPageChanged});
    Pager->SetRowListPage(PagerSet::MinPage, rowCount);
    TotalView->SetCount(rowCount);

    // Items come first, then footballers. With 3 items, the first footballer has index 3. The list
    // has to be complete before Rows->Show, which receives its size and addresses the entries by
    // index.
    for (const ItemMaster& item : ItemDatabase::GetAll()) AddPresent(UserPresent::ObjType::Item, item.Id);
    for (const FootballerMaster& card : FootballerDatabase::GetAll())
        AddPresent(UserPresent::ObjType::Footballer, card.Id);
    co_await Rows->Show("UI/Debug/Prefabs/UITestRow", {ListSetBase::ListNodeType::MissionList},
                        presents.size(), {this, &UITestSceneController::ShowPresent});
    co_await SceneBase::OnStart();
}

// Increments the visit counter that is deposited with the scene manager. The first visit logs 1; a
// later visit logs 2 if the same data is handed back.
void UITestSceneController::CountVisit() {
    auto scenes = GameSceneManager::Instance();
    // The cast gives null both when nothing is deposited and when the data belongs to another
    // type. In either case the count starts again from zero.
    auto deposited = std::dynamic_pointer_cast<DepositedData>(scenes->GetDepositedData());
    if (!deposited) deposited = std::make_shared<DepositedData>();
    ++deposited->count;
    Log(Join("depositedData.count=", deposited->count));
    // Needed for a newly created object, which the scene manager doesn't know yet.
    scenes->SetDepositedData(deposited);
}

// Adds an item or a footballer to the list. The present's ID and its count are its index.
void UITestSceneController::AddPresent(UserPresent::ObjType type, int id) {
    UserPresent present;
    // Taken before the push_back below, so the first entry gets 0, and presents[n].id is n.
    present.id = static_cast<int>(presents.size());
    present.obj_type = type;
    present.obj_id = id;
    present.obj_count = present.id;
    present.reason_tk = Join("description", present.id);
    present.create_dt = DateTime::Now().ToString();
    present.expire_dt = "2017/07/06 15:29:00";
    presents.push_back(present);
}

// Fills the row for one entry. The index must be a valid position in `presents`, and a click on
// the row is reported to OnListItemClick.
void UITestSceneController::ShowPresent(int index, engine::Ptr<engine::SceneObject> row) {
    const UserPresent& present = presents[static_cast<std::size_t>(index)];
    row->Get<PresentListItem>()->SetupNotReceived(present, {this, &UITestSceneController::OnListItemClick});
}

void UITestSceneController::Log(const std::string& line) {
    Debug::Log(line);
    LastLine->SetText(line);
}

// The result is logged as its enum value plus one, so a value of 0 appears as area 1 and a value
// of 2 as area 3.
void UITestSceneController::LogResult(const std::string& label, const ButtonDialog& dialog) {
    Log(Join(label, "Area", static_cast<int>(dialog.Result) + 1));
}

void UITestSceneController::OnPageChanged(engine::Ptr<PagerSet> pager) {
    Log(Join("OnPageChanged ", pager->GetCurrentPage()));
}
void UITestSceneController::OnSwitch(engine::Ptr<SwitchSet> tabs) {
    Log(Join("OnSwitch select=", tabs->GetActive()));
}
void UITestSceneController::OnMultiToggleClick() {
    Log(Join("OnMultiToggleClick active=", MultiToggle->GetActive()));
}
// The index is used directly to access `presents`, so the entries must keep their order while the
// list is displayed.
void UITestSceneController::OnListItemClick(int index) {
    const UserPresent& present = presents[static_cast<std::size_t>(index)];
    constexpr bool isLongName = true;
    Log(Join("OnListItemClick ", index, ":", present.GetName(isLongName)));
}

// Asks whether the player may leave this screen.
engine::Routine UITestSceneController::CheckTransition(
    CommonHeaderController::TransitionReason reason,
    CommonHeaderController::SetTransitionResultDelegate setResult) {
    // Both parameters are passed by value, so the coroutine keeps them alive while the dialog is
    // open. References could outlive their targets during that wait.
    const bool isBack = reason == CommonHeaderController::TransitionReason::Back;
    const bool isAllowed =
        co_await CommonDialog::Ask(Join("遷移して良いか？\n\nreason=", isBack ? "Back" : "Menu"));
    // If the player declines, setResult isn't called.
    if (isAllowed) setResult(true);
}

// Click handlers for the test buttons

namespace {

// Displays a sample of an official notice with three buttons. No callback is attached, so pressing
// a button triggers nothing in this class.
void ShowNotice(const char* title, const char* text) {
    using Area = ButtonDialog::ButtonAreaType;
    auto dialog = CommonDialog::Generate(Size::CommonMidium);
    dialog->SetTitle(title);
    dialog->SetText(text);
    dialog->SetButtons(false);

    // Pairs each button area with its label. Another button needs only another pair here.
    for (auto [area, label] : {std::pair(Area::Area1, "SUPPORT"), std::pair(Area::Area2, "USER POLOCY"),
                               std::pair(Area::Area3, "BACK")})
        dialog->SetButtonWithText(area, ButtonCaller::ButtonType::Label_Normal_M, UISoundType::Tap, label);
    dialog->RequestBegin();
}

}  // namespace

// Dispatches a test button by its number. The numbers come from the scene, so changing a value of
// TestButton also requires changing the scene. A number without a case only resets the title at
// the end.
void UITestSceneController::OnButton(int destination) {
    const auto header = CommonHeaderController::Instance();
    const auto background = CommonBackgroundController::Instance();
    switch (static_cast<TestButton>(destination)) {
        case TestButton::Header:
            // The back and menu settings are read from the header and passed on again, so that
            // showing the header doesn't change them.
            if (header->HeaderVisible())
                header->SetupHeaderInvisible();
            else
                header->SetupHeaderVisible(header->BackEnable(), header->MenuEnable());
            break;
        case TestButton::Back:
            // Inverts only the back button and passes the menu setting through unchanged. The
            // SideMenu case does the opposite.
            header->SetupHeaderVisible(!header->BackEnable(), header->MenuEnable());
            break;
        case TestButton::SideMenu:
            header->SetupHeaderVisible(header->BackEnable(), !header->MenuEnable());
            break;
        case TestButton::Effect:
            background->SetEffectVisible(!background->EffectVisible());
            break;
        case TestButton::Footer:
            ToggleFooter();
            break;
        case TestButton::Small:
            // The three size tests set neither title nor text, so they show the bare dialog of
            // each size.
            CommonDialog::Generate(Size::CommonSmall)->RequestBegin();
            break;
        case TestButton::Medium:
            CommonDialog::Generate(Size::CommonMidium)->RequestBegin();
            break;
        case TestButton::Large:
            CommonDialog::Generate(Size::CommonLarge)->RequestBegin();
            break;
        case TestButton::OK:
            CommonDialog::GenerateOK("GenerateOK")->RequestBegin();
            break;
        case TestButton::Selection:
            OpenSelection("GenerateSelection");
            break;
        case TestButton::Chained:
            OpenChainedSelections();
            break;
        case TestButton::NewUser:
            // Only the text is being tested. The answer is logged by OpenSelection, and no user
            // data is created.
            OpenSelection(
                "新規ユーザーデータを作成します\n\n新規ユーザーデータを作成した場合\n"
                "以前のデータはご利用いただけなくなります\nご了承いただける場合は｢OK｣を選択してください");
            break;
        case TestButton::Banned:
            ShowNotice(
                "プレイ不可（アカウント停止）",
                "現在、お客様のご利用状況について調査を実施しているため、\nアプリはご利用いただけません。\n"
                "恐れ入りますが調査完了まで今しばらくお待ち下さい。\n\nOXU サポートセンター");
            break;
        case TestButton::Limited:
            ShowNotice(
                "運営からのお知らせ（機能制限）",
                "お客様のご利用において、\n利用規約に違反する行為を確認いたしましたので、\n"
                "一部機能の制限をさせていただきました。\n今後制限された機能についてはご利用できません。\n\n"
                "｢OXU｣ をご利用される皆様に楽しくサービスを\nご活用いただくため、利用規約を設けております。\n"
                "規約に違反した行為をおこなった場合、アカウント停止処理を\n"
                "させていただく可能性がございますのでご注意ください。\n\nOXU サポートセンター");
            break;
        case TestButton::FiveSeconds:
            // OnButton isn't a coroutine, so the routine is started and continues on its own after
            // this method has returned.
            StartRoutine(TestDialog());
            break;
        case TestButton::Buttons:
            ButtonDialog::Generate(Size::CommonMidium)->RequestBegin();
            break;
        case TestButton::Modeless: {
            auto dialog = CommonDialog::GenerateOK("Modeless\n下の画面が触れます。");
            // The modal type is set before the dialog begins. The text tells the tester that the
            // screen below can still be touched.
            dialog->SetModal(Dialog::ModalType::Modeless);
            dialog->RequestBegin();
            break;
        }
        case TestButton::System: {
            // According to its text, this dialog appears above the loading indicator. Since it is
            // modeless, the tester can leave it open and press the loading button to check that.
            auto dialog = CommonDialog::SystemGenerateOK(
                "System&Modeless\nローディングより上位に出ます。\n下の画面が触れます。");
            dialog->SetModal(Dialog::ModalType::Modeless);
            dialog->RequestBegin();
            dialog->Object()->transform.SetAnchoredPosition({-300, 150});
            break;
        }
        case TestButton::LoadingIndicator:
            StartRoutine(TestLoading(loadingTest));
            break;
        case TestButton::Nothing:
            StartRoutine(TestLoading(emptyTest));
            break;
    }
    // Each case above ends with a break rather than a return, so the title is set again after
    // every button.
    header->ChangeSceneName(uiTestTitle);
}

void UITestSceneController::ToggleFooter() {
    const auto header = CommonHeaderController::Instance();
    header->SetupFooter(!header->FooterVisible());
    // FooterVisible now reports the new state. If the footer has just been hidden, there is
    // nothing to fill with messages.
    if (!header->FooterVisible()) return;

    header->SetupFooterMessage(
        {"3/31(金)13:00～15:00までメンテナンスを行います。", "4/1(土)14:00～エイプリルイベント開始！",
         "ただ今SR確率アップ中！", "3/31(金)23:59まで、回復ポーションがお買い得！",
         "4/8(土)19時よりTwitchで公式番組の配信が決定！", "「３連勝する」のアチーブメントをクリアしました。",
         "「ハットトリックせよ」のデイリーミッションをクリアしました。",
         "次試合「DosankoFC」との対戦は、15時開始です。試合の準備をしましょう！"});
}

// Opens a dialog with OK and Cancel, and logs the player's answer.
void UITestSceneController::OpenSelection(const std::string& text) {
    auto onEnded = [this](ButtonDialog& dialog) { LogResult("EndedCallback! result=", dialog); };
    CommonDialog::GenerateSelection(text, {this, onEnded})->RequestBegin();
}

// Opens a dialog whose OK button opens a second one.
void UITestSceneController::OpenChainedSelections() {
    // Two callbacks are involved: onSelected runs when a button is pressed and decides by its
    // return value whether the dialog closes, whereas onEnded reports the final result.
    auto onEnded = [this](ButtonDialog& first) { LogResult("EndedCallback1! result=", first); };
    auto onSelected = [this](ButtonDialog& first) { return OnFirstSelected(first); };
    CommonDialog::GenerateSelection(
        "選択時対応サンプル。\n\nConfirmなら更に確認ダイアログを開き、Cancelなら閉じる。", {this, onEnded},
        onSelected)
        ->RequestBegin();
}

// Called when a button of the first dialog is pressed. The OK button opens a second dialog, and the first one
// stays open until the player confirms the second one.
bool UITestSceneController::OnFirstSelected(ButtonDialog& first) {
    LogResult("SelectedCallback! selected=", first);
    // Any answer other than OK lets the first dialog close without a second one.
    if (first.Result != ButtonDialog::ButtonAreaType::OK) return true;

    // This callback runs after OnFirstSelected has returned, so it captures an engine pointer to
    // the first dialog instead of the reference parameter.
    auto onEnded = [this, first = engine::Ptr<ButtonDialog>(&first)](ButtonDialog& second) {
        LogResult("EndedCallback2! result=", second);
        // OK also closes the first dialog. After Cancel it stays open, and pressing its OK button
        // again opens another second dialog.
        if (second.Result == ButtonDialog::ButtonAreaType::OK) first->RequestEnd();
    };
    auto second = CommonDialog::GenerateSelection(
        "違う出方サンプル。\n\n物理画面外からの入退場。\nConfirmなら元も閉じ、Cancelならこれが閉じるだけ。",
        {this, onEnded});
    second->DialogAnime = Dialog::DialogAnimeType::Anime2;
    second->RequestBegin();
    return false;  // keeps the first dialog open
}

engine::Routine UITestSceneController::TestDialog() {
    auto dialog = Dialog::Generate(Size::CommonSmall);
    dialog->RequestBegin();
    co_await engine::Seconds(5);
    // The dialog may be gone after five seconds, for example because the player closed it, so the
    // pointer is checked again.
    if (dialog) dialog->RequestEnd();
}

// With emptyTest, this writes a line and returns at the next check. Only loadingTest gets as far
// as the indicator.
engine::Routine UITestSceneController::TestLoading(int type) {
    if (type == emptyTest) Log("nothing");
    if (type != loadingTest) co_return;
    // The indicator is tied to the lifetime of this variable, which lasts until the coroutine
    // ends. An unnamed temporary would be destroyed before the wait.
    LoadingScope loading;
    co_await engine::Seconds(5);
}

REGISTER_COMPONENT(UITestSceneController)

}  // namespace game
