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
    void GoTo(const std::string& screen);
    void SetUserID(const std::string& userID);
    void SetLanguage(int index);

    void OnClickOpenClose();
    void OnClickX();
    void OnClickUserDataClearButton();
    void OnClickDisplayModelViwerButton() { Open(GameSceneName::ModelViewer); }
    void OnClickDisplayUITestButton() { Open(GameSceneName::UITest); }
    void OnClickGoPluginTestSceneButton() { Open(GameSceneName::PluginTest); }
    void OnClickGoMatchToolButton() { Open(GameSceneName::MatchTool); }
    void OnClickGoToTitleButton();
    void OnClickGoToMatch();  // opens a match screen that plays selected highlights
    void OnClickMatchForceChangeButton();
    void OnClickMatchQualitySetting();
    void OnClickFirstGachaSaveClear();
    void OnClickSelectLanguageViewButton();  // opens the language dialog of the game
    void OnClickCountryName();               // toggles a panel with a button for each language
    void OnClickUUIDButton();
    void OnClickServerIPButton();
    void OnClickMemoryButton();
    void OnClickFPSButton();

    void OnCreated() override;
    void OnFrame() override;

private:
    engine::Routine Enter(GameSceneName screen);
    engine::Routine ClearUserData();
    void Open(GameSceneName screen);
    void Slide(bool isOpen);

    static inline engine::Ptr<DebugMenuCtrl> instance;

    ObjectPtr ContentsParent;
    engine::Ptr<engine::Text> CountryName, UserID, MatchQualitySettingText;
    engine::Ptr<DebugServerIP> ServerIP;
    ObjectPtr UUID, Memory, FPS, DebugSelectLanguageViewCtrl;
    engine::Ptr<CommonDialog> question;  // asks whether to delete the user data
    engine::RoutineHandle opening, clearing;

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
