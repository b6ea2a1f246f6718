/*
 * Shows and hides the header, back button and footer, and displays the scene name. The setup
 * functions compare the wanted state with a stored flag, and a difference starts a clip on that
 * part's own layer. PlayClip then sets AnimeCheck, which OnFrame polls through CheckAnime to
 * unlock input and clear hidden texts. The flags also let OnEnabled rebuild the header without
 * replaying anything.
 */
#include "game/ui/screens/CommonHeaderController.h"

#include <boost/algorithm/string/case_conv.hpp>

#include "engine/anim/ClipPlayer.h"
#include "engine/core/Register.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "game/core/EnumNames.h"
#include "game/core/TextManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonBackgroundController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/SideMenuButtonController.h"

namespace game {
namespace {

const std::string headerIn = "CommonHeader_Header_In", headerOut = "CommonHeader_Header_Out",
                  backIn = "CommonHeader_HeaderLeftButtons_1to2",
                  backOut = "CommonHeader_HeaderLeftButtons_2to1", footerIn = "CommonHeader_Footer_In",
                  footerOut = "CommonHeader_Footer_Out", nameChange = "CommonHeader_HeaderSceneName_Change";

void SetupBackground(bool isEffectVisible, const engine::SpriteRef& image) {
    auto background = CommonBackgroundController::Instance();
    background->SetEffectVisible(isEffectVisible);
    background->SetBackgroundImage(image);
}

}  // namespace

// Defaulted here rather than in the header, where classes such as Text and Button are only
// declared and therefore incomplete.
CommonHeaderController::CommonHeaderController() = default;
CommonHeaderController::~CommonHeaderController() = default;

void CommonHeaderController::OnCreated() {
    SceneName->SetText("");
    SceneNameOld->SetText("");
    SideMenuMask->SetActive(false);
}

// Restores the final state of all animations, because deactivating the header has stopped them.
void CommonHeaderController::OnEnabled() {
    Animation->Show(PrivateHeaderVisible ? headerIn : headerOut, 1);
    Animation->Show(PrivateBackEnable ? backIn : backOut, 1);
    Animation->Show(PrivateFooterVisible ? footerIn : footerOut, 1);
    Animation->Show(nameChange, 1);
}

void CommonHeaderController::OnDestroyed() {
    OnCheckTransition = nullptr;
    SideMenuSaveDialog = BackSaveDialog = nullptr;
    SquadReturnMyTeamAction = BackCallback = nullptr;
    SideMenuButtonControllerList.clear();
}

void CommonHeaderController::OnFrame() {
    CheckAnime();
    UpdateStatus();
    UpdateFooterMessage();
    InputControl();
}

void CommonHeaderController::SetupHeaderVisibleAndBackground(bool backgroundVisible,
                                                             const engine::SpriteRef& backgroundImage,
                                                             bool footerVisible, bool backEnable,
                                                             bool menuEnable, bool isShowParameter) {
    SetupBackground(backgroundVisible, backgroundImage);
    SetupHeaderVisible(backEnable, menuEnable);
    SetupFooter(footerVisible);
    ParameterBlock->SetActive(isShowParameter);
}

// Leaves the back and menu buttons and ParameterBlock as they were. The next SetupButtons call
// compares its arguments with those older states.
void CommonHeaderController::SetupHeaderInvisibleAndBackground(bool backgroundVisible,
                                                               const engine::SpriteRef& backgroundImage,
                                                               bool footerVisible) {
    SetupBackground(backgroundVisible, backgroundImage);
    SetupHeader(false);
    SetupFooter(footerVisible);
}

void CommonHeaderController::SetupHeaderVisible(bool backEnable, bool menuEnable) {
    // Must come before SetupHeader, because SetupButtons has to see the header as still hidden to
    // speed up the back button's clip.
    SetupButtons(backEnable, menuEnable);
    SetupHeader(true);
    // Must come after SetupHeader, because SetSceneName ignores calls while PrivateHeaderVisible
    // is false.
    UpdateSceneName();
}

// A clip whose end needs handling must be started here, because CheckAnime does nothing while
// AnimeCheck is false.
void CommonHeaderController::PlayClip(Layer layer, const std::string& clip) {
    Animation->PlayOnLayer(layer, clip);
    AnimeCheck = true;
}

void CommonHeaderController::SetupHeader(bool headerVisible) {
    if (headerVisible == PrivateHeaderVisible) return;
    PrivateHeaderVisible = headerVisible;
    PlayClip(Header, headerVisible ? headerIn : headerOut);
    SetOverallOperation(false);  // until the animation has ended (see CheckAnime)
    VitalityRecovery = ConfigDatabase::GetConfig<int>("VITALITY_RECOVER_MIN");
}

// The back button changes with a clip, the menu button at once. With a hidden header and no
// pending animation, the clip runs at speed 100. While the header is still sliding out, AnimeCheck
// is true, so the speed is 1.
void CommonHeaderController::SetupButtons(bool backEnable, bool menuEnable) {
    if (backEnable != PrivateBackEnable) {
        PrivateBackEnable = backEnable;
        BackButton->SetEnabled(backEnable);
        const std::string& clip = backEnable ? backIn : backOut;
        // If the header is hidden, the player can't see the animation, so play it at 100 times the speed.
        Animation->SetSpeed(clip, AnimeCheck || PrivateHeaderVisible ? 1.0f : 100.0f);
        PlayClip(HeaderLeftButtons, clip);
        SetOverallOperation(false);
    }

    if (menuEnable != PrivateMenuEnable) {
        PrivateMenuEnable = menuEnable;
        MenuButton->Object()->SetActive(menuEnable);
    }
}

void CommonHeaderController::SetupFooter(bool footerVisible) {
    if (footerVisible == PrivateFooterVisible) return;
    PrivateFooterVisible = footerVisible;
    // Unlike the header and the back button, the footer doesn't lock input. CheckAnime still has
    // to run afterwards to clear the messages of a hidden footer.
    PlayClip(Footer, footerVisible ? footerIn : footerOut);
}

// When all animations have ended, enables input again, and clears the texts that are now hidden.
void CommonHeaderController::CheckAnime() {
    if (!AnimeCheck || Animation->IsPlaying()) return;
    AnimeCheck = false;
    SetOverallOperation(true);
    // Tests the current flag, not the clip that has ended, so a header that was hidden and shown
    // again in the meantime keeps its texts.
    if (!PrivateHeaderVisible) {
        SceneName->SetText("");
        SceneNameOld->SetText("");
    }
    if (!PrivateFooterVisible) ClearFooterMessage();
}

// Capitals don't separate words: SquadSelection in "SIDEMENU_TITLE_{0}" gives
// "SIDEMENU_TITLE_SQUADSELECTION".
std::string CommonHeaderController::TextKey(std::string_view format, GameSceneName sceneName) {
    return Format(format, boost::to_upper_copy(EnumName(sceneName)));
}

void CommonHeaderController::UpdateSceneName() {
    std::string key = TextKey("SCENE_TITLE_{0}", GameSceneManager::Instance()->GetActiveScene());
    const auto& texts = TextManager::Instance();
    // If there is no text for the key, the key itself is displayed.
    SetSceneName(texts.IsKeyCheck(key) ? texts.GetString(key) : key);
}

void CommonHeaderController::SetSceneName(const std::string& label) {
    // A name that is already displayed doesn't restart the animation.
    if (!PrivateHeaderVisible || label == SceneName->GetText()) return;
    // The old name must be copied before the next line overwrites it, because the clip uses both
    // texts.
    SceneNameOld->SetText(SceneName->GetText());
    SceneName->SetText(label);
    // Bypasses PlayClip, so a name change alone neither locks input nor sets AnimeCheck.
    Animation->PlayOnLayer(HeaderSceneName, nameChange);
}

void CommonHeaderController::ChangeSceneName(const std::string& label) { SceneName->SetText(label); }

void CommonHeaderController::UpdateFontSetting() {
    for (const auto& setter : Object()->GetAllInChildren<TextSetter>(true)) setter->Setup();
}

// Calls aren't counted: a single call with true undoes all earlier calls with false. On the
// buttons it changes only whether their images can be touched, not the state that
// SetAllButtonsInteractable sets. OnMenuButtonProcess relies on this when it unlocks input and
// then disables single buttons.
void CommonHeaderController::SetOverallOperation(bool operation) {
    HeaderCanvasGroup->SetInteractable(operation);
    SideMenuCanvasGroup->SetInteractable(operation);
    for (const auto& button : {BackButton, MenuButton, BuyButton})
        button->Get<engine::Image>()->SetTouchable(operation);
}

// Leaves the side menu alone, so its rows keep working while the header buttons are disabled.
void CommonHeaderController::SetAllButtonsInteractable(bool interactable) {
    for (const auto& button : {BackButton, MenuButton, BuyButton}) button->SetInteractable(interactable);
}

REGISTER_COMPONENT(CommonHeaderController)

}  // namespace game
