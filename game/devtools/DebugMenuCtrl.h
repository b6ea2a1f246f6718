#pragma once
#include "engine/ui/Text.h"
#include "game/devtools/DebugOverlays.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/GameSceneName.h"

namespace game {

// The debug menu, a panel that slides in over any screen. Its buttons open the screens of the developer
// tools, delete saved data, and toggle the debug overlays. The menu exists until the program ends.
class DebugMenuCtrl : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    static const engine::Ptr<DebugMenuCtrl>& Instance() { return instance; }

    // Opens the screen with this name. On the title screen, logs in as a guest first.
    void OpenScreenByName(const std::string& name);
    void SetUserID(const std::string& userID);  // displays the player's ID
    void SetLanguage(int index);

    void OnClickOpenClose();
    void OnClickX();  // hides the menu until the program ends
    void OnClickUserDataClearButton();
    void OnClickDisplayModelViwerButton() { OpenTestScreen(GameSceneName::ModelViewer); }
    void OnClickDisplayUITestButton() { OpenTestScreen(GameSceneName::UITest); }
    void OnClickGoPluginTestSceneButton() { OpenTestScreen(GameSceneName::PluginTest); }
    void OnClickGoMatchToolButton() { OpenScreen(GameSceneName::MatchTool); }
    void OnClickGoToTitleButton();
    void OnClickGoToMatch();                 // opens a match screen that plays selected highlights
    void OnClickMatchForceChangeButton();    // forces a substitution of the goalkeeper in all further matches
    void OnClickMatchQualitySetting();       // toggles the debug buttons of the match screen
    void OnClickFirstGachaSaveClear();       // resets the state of the new player's free gacha draw
    void OnClickSelectLanguageViewButton();  // opens the language dialog of the game
    void OnClickCountryName();               // toggles a panel with a button for each language
    void OnClickUUIDButton();
    void OnClickServerIPButton();
    void OnClickMemoryButton();
    void OnClickFPSButton();

    void OnCreated() override;
    void OnFrame() override;

private:
    void OpenScreen(GameSceneName screen);
    void OpenTestScreen(GameSceneName screen);
    engine::Routine LogInAndOpen(GameSceneName screen);
    engine::Routine ClearUserData();
    void SetMenuOpen(bool isOpen);

    static inline engine::Ptr<DebugMenuCtrl> instance;

    ObjectPtr ContentsParent;
    engine::Ptr<engine::Text> CountryName, UserID, MatchQualitySettingText;
    engine::Ptr<DebugServerIP> ServerIP;
    ObjectPtr UUID, Memory, FPS, DebugSelectLanguageViewCtrl;
    engine::Ptr<CommonDialog> question;  // asks whether to delete the user data
    engine::RoutineHandle screenOpening, dataClearing;
    // True after a test screen has been opened or substitutions have been forced. The user data can't be
    // deleted then until the game is restarted.
    bool IsBusy = false;

    BOOST_DESCRIBE_CLASS(DebugMenuCtrl, (engine::Component),
                         (OnClickOpenClose, OnClickX, OnClickUserDataClearButton,
                          OnClickDisplayModelViwerButton, OnClickDisplayUITestButton,
                          OnClickGoPluginTestSceneButton, OnClickGoMatchToolButton, OnClickGoToTitleButton,
                          OnClickGoToMatch, OnClickMatchForceChangeButton, OnClickMatchQualitySetting,
                          OnClickFirstGachaSaveClear, OnClickSelectLanguageViewButton, OnClickCountryName,
                          OnClickUUIDButton, OnClickServerIPButton, OnClickMemoryButton, OnClickFPSButton),
                         (),
                         (ContentsParent, CountryName, UserID, MatchQualitySettingText, ServerIP, UUID,
                          Memory, FPS, DebugSelectLanguageViewCtrl))
};

}  // namespace game
