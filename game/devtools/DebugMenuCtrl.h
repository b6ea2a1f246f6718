#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/core/flow/GameSceneName.h"

namespace game {

// The developers' menu, a panel that slides over every screen: to the tool screens, to a match that plays
// highlights, what the device keeps, and a few figures. It lives as long as the program.
class DebugMenuCtrl : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    static const engine::Ptr<DebugMenuCtrl>& Instance() { return instance; }

    void GoTo(std::string screen);  // through title, guest login and download

    void OnClickOpenClose();
    void OnClickX();
    void OnClickUserDataClearButton();
    void OnClickDisplayModelViwerButton() { Open(GameSceneName::ModelViewer); }
    void OnClickDisplayUITestButton() { Open(GameSceneName::UITest); }
    void OnClickGoMatchToolButton() { Open(GameSceneName::MatchTool); }
    void OnClickGoToTitleButton();
    void OnClickGoToMatch();
    void OnClickMatchForceChangeButton();
    void OnClickFirstGachaSaveClear();
    void OnClickSelectLanguageViewButton();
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
    engine::Ptr<engine::Text> CountryName, UserID;
    engine::Ptr<engine::Text> UUID, ServerIP;
    ObjectPtr Memory, FPS;
    engine::Ptr<engine::Button> ModelViewerButton, UITestButton;
    engine::RoutineHandle clearing;

    BOOST_DESCRIBE_CLASS(
        DebugMenuCtrl, (engine::Component),
        (OnClickOpenClose, OnClickX, OnClickUserDataClearButton, OnClickDisplayModelViwerButton,
         OnClickDisplayUITestButton, OnClickGoMatchToolButton, OnClickGoToTitleButton, OnClickGoToMatch,
         OnClickMatchForceChangeButton, OnClickFirstGachaSaveClear, OnClickSelectLanguageViewButton,
         OnClickUUIDButton, OnClickServerIPButton, OnClickMemoryButton, OnClickFPSButton),
        (),
        (ContentsParent, CountryName, UserID, UUID, ServerIP, Memory, FPS, ModelViewerButton, UITestButton))
};

}  // namespace game
