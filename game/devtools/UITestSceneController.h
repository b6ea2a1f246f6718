#pragma once
#include "game/cards/lists/TotalViewSet.h"
#include "game/net/PlayerRecords.h"
#include "game/ui/dialog/ButtonDialog.h"
#include "game/ui/lists/PagerSet.h"
#include "game/ui/lists/RowListSetPool.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/MultiToggleButton.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// The debug screen for testing the UI elements that all screens share: header, footer, dialogs of all types,
// loading indicator, list controls, and a list of all existing items and footballers. UI events are logged
// and displayed at the bottom of the screen.
class UITestSceneController : public SceneBase {
public:
    // Counts how often this screen has been opened, to test whether the screen history keeps a screen's data
    // until the player returns to it.
    struct DepositedData : SceneDeliveryData {
        int count = 0;
    };

    engine::Routine OnStart() override;

    void OnButton(int destination);  // `destination` is a TestButton
    void OnPageChanged(engine::Ptr<PagerSet> pager);
    void OnSwitch(engine::Ptr<SwitchSet> tabs);
    void OnMultiToggleClick();
    void OnListItemClick(int index);

private:
    // The test buttons. Their numbers are specified in the scene.
    enum class TestButton {
        Header = 10,
        Back = 11,
        SideMenu = 12,
        Effect = 20,
        Footer = 21,
        Small = 30,
        Medium = 31,
        Large = 32,
        OK = 33,
        Selection = 34,
        Chained = 35,
        NewUser = 36,
        Banned = 37,
        Limited = 38,
        FiveSeconds = 39,
        Buttons = 40,
        Modeless = 41,
        System = 42,
        LoadingIndicator = 50,
        Nothing = 99,
    };

    void Log(const std::string& line);
    void LogResult(const std::string& label, const ButtonDialog& dialog);
    void CountVisit();
    void AddPresent(UserPresent::ObjType type, int id);
    void ShowPresent(int index, engine::Ptr<engine::SceneObject> row);
    engine::Routine CheckTransition(CommonHeaderController::TransitionReason reason,
                                    CommonHeaderController::SetTransitionResultDelegate setResult);

    void ToggleFooter();
    void OpenSelection(const std::string& text);
    void OpenChainedSelections();
    bool OnFirstSelected(ButtonDialog& first);
    engine::Routine TestDialog();           // displays a dialog for five seconds
    engine::Routine TestLoading(int type);  // displays the loading indicator for five seconds

    engine::Ptr<SwitchSet> Switch;
    engine::Ptr<PagerSet> Pager;
    engine::Ptr<TotalViewSet> TotalView;
    engine::Ptr<RowListSetPool> Rows;
    engine::Ptr<MultiToggleButton> MultiToggle;
    engine::Ptr<engine::Text> LastLine;
    std::vector<UserPresent> presents;

    BOOST_DESCRIBE_CLASS(UITestSceneController, (SceneBase), (OnButton, OnSwitch, OnMultiToggleClick), (),
                         (Switch, Pager, TotalView, Rows, MultiToggle, LastLine))
};

}  // namespace game
