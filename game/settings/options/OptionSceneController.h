#pragma once
#include "game/settings/options/OptionSoundController.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// The settings screen: sound, graphics, language, news, legal pages, and the transfer of the club to another
// device.
class OptionSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;

    // Handlers for buttons that open a dialog or a panel
    void OnLanguageSwitchingButton();
    void OnDisplayInfomation();
    void OnDisplayCoins();
    void OnDisplayLawRight();
    void OnContactButton();
    void OnDisplayMigration();

    // Handlers for the controls that transfer the account to another device
    void OnMigrationBack();
    void OnClickPassingPasswordButton();  // opens the dialog that creates a transfer ID
    void OnChangeFaceBook(engine::Ptr<SwitchSet> switchSet);
    void OnValueChangeMigrationToggle(int toggleIndex);  // `toggleIndex` is a MigrationState

    // Handlers for on/off switches, whose active index is 0 for off and 1 for on.
    void OnClickResolution(engine::Ptr<SwitchSet> switchSet);
    void OnClickShadow(engine::Ptr<SwitchSet> switchSet);
    void OnClickNotification(engine::Ptr<SwitchSet> switchSet);

private:
    enum MigrationState { LinkOff = 1, LinkOn = 2 };  // whether the club is linked to a social account
    // Convert between a MigrationState and the active index of ToggleFaceBook.
    static int SwitchPositionOf(int state) { return state - LinkOff; }
    static int StateAt(int switchPosition) { return switchPosition + LinkOff; }

    engine::Routine SwitchLanguage();
    void ResetText();
    void ShowMigrationState(int state);
    engine::Routine AskToOpenTitle();

    engine::Ptr<engine::CanvasGroup> Configuration, Migrations;
    engine::Ptr<OptionSoundController> soundController;
    engine::Ptr<SwitchSet> ToggleResolution, ToggleShadow, ToggleNotification, ToggleFaceBook;
    std::vector<engine::Ptr<engine::SceneObject>> MigrationText;  // one for each MigrationState
    engine::Ptr<engine::SceneObject> PassFilter;  // covers and disables the button that creates a transfer ID
    int CurrentTogglesIndex = LinkOff;            // the current MigrationState

    BOOST_DESCRIBE_CLASS(OptionSceneController, (SceneBase),
                         (OnLanguageSwitchingButton, OnDisplayInfomation, OnDisplayCoins, OnDisplayLawRight,
                          OnContactButton, OnDisplayMigration, OnMigrationBack, OnClickPassingPasswordButton,
                          OnChangeFaceBook, OnClickResolution, OnClickShadow, OnClickNotification),
                         (),
                         (Configuration, Migrations, soundController, ToggleResolution, ToggleShadow,
                          ToggleNotification, ToggleFaceBook, MigrationText, PassFilter))
};

}  // namespace game
