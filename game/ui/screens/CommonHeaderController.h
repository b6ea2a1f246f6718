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

// What stands above every screen: the header with the screen's name and the club's state, the footer with its
// running messages, and the side menu. Here also stands the game's one rule for the back key. Every screen
// tells at its start how it wants the header. What a screen gives it (checks, questions, callbacks) is given
// with the screen itself, as in {this, [this] { … }}, and ends with it. What the header knows of club and
// screens stands in game/home/.
class CommonHeaderController : public Singleton<CommonHeaderController> {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    static constexpr float HeaderH = 64, FooterH = 68;

    CommonHeaderController();
    ~CommonHeaderController() override;

    static const std::vector<GameSceneName> SideMenuItems;  // in the order of the rows
    static bool CheckTopLevel(GameSceneName sceneName);     // it has a row

    struct IconImage {
        engine::SpriteRef Select;  // of the current screen's row; the other one when there is none
        engine::SpriteRef NonSelect;

        const engine::SpriteRef& GetSprite(bool enable) const {
            return enable || !Select ? NonSelect : Select;
        }
        BOOST_DESCRIBE_CLASS(IconImage, (), (Select, NonSelect), (), ())
    };

    // The look of a screen.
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
    void UpdateSceneName();                          // to that of the active scene
    void SetSceneName(const std::string& label);     // with a clip
    void ChangeSceneName(const std::string& label);  // at once
    void UpdateFontSetting();                        // after a change of the language
    static std::string TextKey(std::string_view format, GameSceneName sceneName);  // "SCENE_TITLE_{0}"

    bool HeaderVisible() const { return PrivateHeaderVisible; }
    bool BackEnable() const { return PrivateBackEnable; }
    bool MenuEnable() const { return PrivateMenuEnable; }
    bool FooterVisible() const { return PrivateFooterVisible; }
    bool IsMenuOpen() const { return SideMenuMask->ActiveSelf(); }
    bool InAnimation() const { return AnimeCheck; }

    // A screen's say before the player leaves: a routine that asks whatever it must, and allows it by calling
    // back with true. It runs on the screen.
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

    // Hooks of single screens.
    using MoveSceneDialogEvent = engine::Action<GameSceneName>;  // asks to save, then leaves for that scene
    MoveSceneDialogEvent SideMenuSaveDialog, BackSaveDialog;
    engine::Action<> SquadReturnMyTeamAction, BackCallback;  // instead of the next way back, once
    int MoveSceneUserId = 0;                                 // whose club profile "back" leads to
    bool InSceneTransition = false;                          // the challenge screen shows its stages

    // Ways to other screens.
    void OnBackButton();
    void OnBackWithDeliveryData(std::shared_ptr<SceneDeliveryData> data);
    engine::Routine OnBackButtonProcess(std::shared_ptr<SceneDeliveryData> data);
    void OnMenuButton();
    engine::Routine OnMenuButtonProcess();
    void OnSideMenuItemButton(int index);
    engine::Routine OnSideMenuItemButtonProcess(int value);  // -1 only closes the menu
    void CloseMenuButton();
    void OnSideMenuHelpButton();
    void OnSideMenuInformationButton();
    void OnBuyButton();
    void InputControl();  // the back key
    void ShowExitDialog();

    void CreateSideMenuButtons();  // once, by the title
    IconImage GetSideMenuIcons(GameSceneName sceneName) const;
    void UpdateSideMenuTexts();
    void SetOverallOperation(bool operation);
    void SetAllButtonsInteractable(bool interactable);

    // The club's state: vitality with the time until it is full, cash, coins; battery and clock.
    static constexpr float VitalityUpdateDealy = 1;
    static constexpr const char* MaxOver = "MaxOver";
    engine::Routine FetchPoints();  // anew from the server
    void UpdateHeaderDate();        // takes the vitality over from the player's data
    void UpdateStatus();
    void UpdateVitality();
    void SetVitality(int now, int max, float difference);  // seconds until it is full; below 0: it is
    void SetCache(int value);
    void SetCoin(int value);
    void SetBattery(float value);
    void SetTime(const DateTime& value);
    std::string RemainTime;
    int NowLocalVitality = 0;                // as computed last
    int LoaclCoinNum = 0, LoaclCashNum = 0;  // heard last: more than that makes a sound
    int NowVitality = 0, MaxVitality = 0;    // as the server sent them
    std::string VitalityMaxTime;             // when they are full, or MaxOver

    // The footer's running messages. They stay until they are cleared or the footer goes.
    static constexpr float FooterMessageSpeed = 130, FooterGachaMessageSpeed = 160;  // a second
    static constexpr float FooterMessageSpaceByScreen = 0, FooterMessageSpaceBySecond = 3;
    struct FooterMessage {
        ObjectPtr template_;                 // the common text without one
        std::optional<std::string> message;  // no text without one
        int sizeDeltaX = 0;                  // width of the gap behind it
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
    enum Layer { Header = 1, HeaderLeftButtons, HeaderSceneName, Footer, SideMenu };  // of clips

    void PlayClip(Layer layer, const std::string& clip);
    void CheckAnime();
    engine::Answer<bool> AskScreen(TransitionReason reason);  // whether the player may leave it
    engine::Routine CloseWhenOpen();
    void AddSideMenuButton(int index);
    void ShowCurrentRow();
    void LeaveFor(GameSceneName target);
    void AddFooterMessage(const ObjectPtr& original, const std::string& message);
    void AddFooterSpace(float width);
    float ScreenWidth() const;  // in reference pixels

    // Parts of the prefab.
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
    bool AnimeCheck = false;  // a clip was started and not yet seen ended
    bool IsCreatedSideMenuButtons = false;
    std::vector<engine::Ptr<SideMenuButtonController>> SideMenuButtonControllerList;
    engine::Ptr<CommonDialog> exitDialog;
    engine::RoutineHandle question;  // the screen's check, while it runs

    int VitalityRecovery = 0;  // minutes a point
    float timeCnt = 1;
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
