#pragma once
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Action.h"
#include "engine/resources/Texture.h"
#include "game/core/Singleton.h"
#include "game/ui/screens/GameSceneName.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace engine {
class Button;
class CanvasGroup;
class ClipPlayer;
class Image;
class ScrollView;
class Text;
}  // namespace engine

namespace game {

class CommonDialog;
class DateTime;
class SideMenuButtonController;

// The UI that all screens share: the header with the screen's name and the club's status, the footer with
// scrolling messages, and the side menu. Also handles the back key for the whole game. Each screen sets up
// the header in its OnStart. Functions that depend on club data or on specific screens are implemented in
// game/home/CommonHeader.cpp.
class CommonHeaderController : public Singleton<CommonHeaderController> {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    static constexpr float HeaderH = 64, FooterH = 68;

    CommonHeaderController();
    ~CommonHeaderController() override;

    static const std::vector<GameSceneName> SideMenuItems;  // screens in the side menu, from top to bottom
    static bool CheckTopLevel(GameSceneName sceneName);  // returns true if the side menu contains the screen

    struct IconImage {
        engine::SpriteRef Select;  // side menu icon while the screen is open; if null, NonSelect is used
        engine::SpriteRef NonSelect;

        // `enable` is false for the open screen, because its row in the side menu is disabled.
        const engine::SpriteRef& GetSprite(bool enable) const {
            return enable || !Select ? NonSelect : Select;
        }
        BOOST_DESCRIBE_CLASS(IconImage, (), (Select, NonSelect), (), ())
    };

    // The appearance of the header, footer and background, which each screen sets up.
    void SetupHeaderVisibleAndBackground(bool backgroundVisible = true,
                                         const engine::SpriteRef& backgroundImage = nullptr,
                                         bool footerVisible = false, bool backEnable = true,
                                         bool menuEnable = true, bool isShowParameter = true);
    void SetupHeaderInvisibleAndBackground(bool backgroundVisible, const engine::SpriteRef& backgroundImage,
                                           bool footerVisible);
    void SetupHeaderVisible(bool backEnable, bool menuEnable);
    void SetupHeaderInvisible() { SetupHeader(false); }
    void SetupHeader(bool headerVisible);
    void SetupButtons(bool backEnable, bool menuEnable);
    void SetupFooter(bool footerVisible);
    void SetActiveHeader(bool active) { Object()->SetActive(active); }
    void UpdateSceneName();                          // displays the name of the active screen
    void SetSceneName(const std::string& label);     // displays a screen name, with an animation
    void ChangeSceneName(const std::string& label);  // displays a screen name, without an animation
    void UpdateFontSetting();                        // must be called after the language has changed
    // Inserts the name of a screen into a text key. For example, "SCENE_TITLE_{0}" becomes
    // "SCENE_TITLE_SHOP".
    static std::string TextKey(std::string_view format, GameSceneName sceneName);

    bool HeaderVisible() const { return PrivateHeaderVisible; }
    bool BackEnable() const { return PrivateBackEnable; }
    bool MenuEnable() const { return PrivateMenuEnable; }
    bool FooterVisible() const { return PrivateFooterVisible; }
    bool InAnimation() const { return AnimeCheck; }

    // A check that is called before the player leaves the screen, for example to ask for confirmation. It
    // runs as a routine of the screen, and must call setResult(true) to let the player leave.
    enum class TransitionReason { Back, Menu };
    using SetTransitionResultDelegate = std::function<void(bool result)>;
    class CheckTransitionDelegate {
    public:
        using Check = std::function<engine::Routine(TransitionReason, SetTransitionResultDelegate)>;

        CheckTransitionDelegate() = default;
        CheckTransitionDelegate(std::nullptr_t) {}
        CheckTransitionDelegate(engine::Ptr<engine::Component> screen, Check check)
            : screen(std::move(screen)), check(std::move(check)) {}
        explicit operator bool() const { return screen && check; }
        engine::RoutineHandle Start(TransitionReason reason, SetTransitionResultDelegate setResult) const {
            return screen->StartRoutine(check(reason, std::move(setResult)));
        }

    private:
        engine::Ptr<engine::Component> screen;
        Check check;
    };
    CheckTransitionDelegate OnCheckTransition;

    // Callbacks of screens that can have unsaved changes. The side menu, a web page or the back button calls
    // them instead of opening the next screen. A callback asks the player whether to save the changes, and
    // then opens the next screen itself. Bind callbacks to the screen, as in {this, [this] { … }}, so that
    // they are removed with it.
    using MoveSceneDialogEvent = engine::Action<GameSceneName>;
    MoveSceneDialogEvent SideMenuSaveDialog, BackSaveDialog;
    // Custom actions of the back button: SquadReturnMyTeamAction on the squad screen, BackCallback on the
    // training and challenge screens. Each is removed when it is called.
    engine::Action<> SquadReturnMyTeamAction, BackCallback;
    // The ID of the club whose profile is displayed when the player returns to the profile screen.
    int MoveSceneUserId = 0;
    // True while the challenge screen displays the matches of one stage instead of the list of stages.
    bool InSceneTransition = false;

    void OnBackButton();
    // Open the previous screen and pass `data` to it. OnBackButtonProcess doesn't call BackSaveDialog.
    void OnBackWithDeliveryData(std::shared_ptr<SceneDeliveryData> data);
    engine::Routine OnBackButtonProcess(std::shared_ptr<SceneDeliveryData> data);
    void OnMenuButton();  // opens the side menu, or closes it if it is open
    engine::Routine OnMenuButtonProcess();
    void OnSideMenuItemButton(int index);
    // Closes the side menu and opens the screen at index `value` in SideMenuItems. -1 opens no screen.
    engine::Routine OnSideMenuItemButtonProcess(int value);
    void CloseMenuButton();  // closes the side menu if it is open
    void OnSideMenuHelpButton();
    void OnSideMenuInformationButton();
    void OnBuyButton();
    void InputControl();  // handles the back key
    void ShowExitDialog();

    void CreateSideMenuButtons();  // called once by the title screen
    IconImage GetSideMenuIcons(GameSceneName sceneName) const;
    void UpdateSideMenuTexts();
    // Enable or disable all input in the header and the side menu, or only the buttons in the header.
    void SetOverallOperation(bool operation);
    void SetAllButtonsInteractable(bool interactable);

    // The status in the header: vitality and the time until it is full, cash, coins, battery and clock.
    static constexpr float VitalityUpdateDealy = 1;
    static constexpr const char* MaxOver = "MaxOver";
    engine::Routine FetchPoints();  // fetches vitality, cash and coins from the server
    void UpdateHeaderDate();        // gets the latest vitality from UserDataManager
    void UpdateStatus();
    void UpdateVitality();
    // Displays the vitality. `difference` is the time in seconds until it is full; if it is negative, no time
    // is displayed.
    void SetVitality(int now, int max, float difference);
    // Display the cash (despite the name), the coins, the charge of the battery from 0 to 1, and the time.
    void SetCache(int value);
    void SetCoin(int value);
    void SetBattery(float value);
    void SetTime(const DateTime& value);
    std::string RemainTime;                  // the displayed time until vitality is full
    int NowLocalVitality = 0;                // current vitality, calculated from VitalityMaxTime
    int LoaclCoinNum = 0, LoaclCashNum = 0;  // displayed coins and cash; an increase plays a sound
    int NowVitality = 0, MaxVitality = 0;    // vitality as received from the server
    // The time when vitality will be full, in the device's time zone. MaxOver if this time is unknown.
    std::string VitalityMaxTime;

    // Messages scroll through the footer until they are cleared or the footer is hidden. The speeds are in
    // canvas units per second.
    static constexpr float FooterMessageSpeed = 130, FooterGachaMessageSpeed = 160;
    // The gap after a message is FooterMessageSpaceByScreen screen widths plus the distance that messages
    // scroll in FooterMessageSpaceBySecond seconds.
    static constexpr float FooterMessageSpaceByScreen = 0, FooterMessageSpaceBySecond = 3;
    struct FooterMessage {
        ObjectPtr messageTemplate;           // copied to display the message; null for the default template
        std::optional<std::string> message;  // absent if this is only a gap between two messages
        int sizeDeltaX = 0;                  // width of the gap after the message, in canvas units
    };
    void SetupFooterMessage(const std::vector<std::string>& messages);
    void SetupGachaFooterMessage(const std::vector<FooterMessage>& footerMessages);
    void ClearFooterMessage();
    void UpdateFooterMessage();

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    // The layers of the header's animation. Clips on different layers run in parallel.
    enum Layer { Header = 1, HeaderLeftButtons, HeaderSceneName, Footer, SideMenu };

    void PlayClip(Layer layer, const std::string& clip);
    void CheckAnime();
    // Returns true if the player may leave the screen.
    engine::Task<bool> CheckTransition(TransitionReason reason);
    engine::Routine CloseMenuAfterOpening();
    void AddSideMenuButton(int index);
    void HighlightCurrentRow();
    void ChangeSceneTo(GameSceneName target);
    void AddFooterMessage(const ObjectPtr& original, const std::string& message);
    void AddFooterSpace(float width);
    float ScreenWidth() const;  // width of the screen in canvas units

    // The elements of the header and the side menu. The prefab sets these references.
    engine::Ptr<engine::ClipPlayer> Animation;
    engine::Ptr<engine::CanvasGroup> HeaderCanvasGroup, SideMenuCanvasGroup;
    engine::Ptr<engine::Text> SceneName, SceneNameOld;
    ObjectPtr SideMenuMask, SideMenuButtonTemplate, ParameterBlock;
    engine::Ptr<engine::ScrollView> SideMenuScrollRect;
    IconImage HomeIcon, ChampionshipIcon, ChallengeIcon, SquadIcon, RosterIcon, TrainingIcon, MuseumIcon,
        ScoutIcon, ShopIcon, ItemsIcon, FriendsIcon, ExchangeIcon, AchievementsIcon, ProfileIcon, OptionIcon,
        HelpIcon, PresentList, Information;
    engine::Ptr<engine::Text> VitalityValue, VitalityRemain, CacheValue, CoinValue, TimeValue;
    engine::Ptr<engine::Image> VitalityGage, BatteryGage;
    ObjectPtr VitalityRemainArea, FooterMessageArea, FooterMessageTextTemplate, FooterMessageSpaceTemplate;
    engine::Ptr<engine::Button> BackButton, MenuButton, BuyButton;

    bool PrivateHeaderVisible = false, PrivateBackEnable = true, PrivateMenuEnable = true,
         PrivateFooterVisible = false;
    bool AnimeCheck = false;  // true while the header animation is playing; updated by CheckAnime
    bool IsCreatedSideMenuButtons = false;
    std::vector<engine::Ptr<SideMenuButtonController>> SideMenuButtonControllerList;
    engine::Ptr<CommonDialog> exitDialog;
    engine::RoutineHandle transitionCheck;  // runs OnCheckTransition

    int VitalityRecovery = 0;  // time to recover one point of vitality, in minutes
    float timeCnt = 1;         // time since the last update of the vitality, in seconds
    // The displayed values.
    std::optional<int> LastChacheValue, LastCoinValue;
    float LastBatteryValue = std::numeric_limits<float>::lowest();
    std::string LastTimeValue;
    bool FooterMessageAnime = false;

    BOOST_DESCRIBE_CLASS(CommonHeaderController, (Singleton<CommonHeaderController>),
                         (OnBackButton, OnMenuButton, OnBuyButton), (),
                         (Animation, HeaderCanvasGroup, SideMenuCanvasGroup, SceneName, SceneNameOld,
                          SideMenuMask, SideMenuButtonTemplate, ParameterBlock, SideMenuScrollRect, HomeIcon,
                          ChampionshipIcon, ChallengeIcon, SquadIcon, RosterIcon, TrainingIcon, MuseumIcon,
                          ScoutIcon, ShopIcon, ItemsIcon, FriendsIcon, ExchangeIcon, AchievementsIcon,
                          ProfileIcon, OptionIcon, HelpIcon, PresentList, Information, VitalityValue,
                          VitalityRemain, CacheValue, CoinValue, TimeValue, VitalityGage, BatteryGage,
                          VitalityRemainArea, FooterMessageArea, FooterMessageTextTemplate,
                          FooterMessageSpaceTemplate, BackButton, MenuButton, BuyButton))
};

}  // namespace game
