/*
 * Opens sample dialogs of several sizes from button handlers, shows chosen buttons in their
 * pressed state and switches the language of the texts on display. OnCreated makes sure that texts
 * and master data exist before a handler looks up a text by its key. Each dialog handler generates
 * a dialog, configures it and calls RequestBegin last.
 */
#include "tests/tour/screens/GalleryScreen.h"

#include "engine/core/Register.h"
#include "engine/core/World.h"
#include "engine/ui/Pointer.h"
#include "game/core/TextManager.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/dialog/CommonListDialog.h"
#include "sample/tables/MasterTables.h"

using game::ButtonCaller, game::ButtonDialog, game::CommonDialog, game::Dialog, game::UISoundType;
using Area = ButtonDialog::ButtonAreaType;

namespace {

std::string TextOf(const char* key) { return game::TextManager::Instance().GetString(key); }

// Called when a button of the first dialog is pressed. The OK button opens a second dialog on top, and
// returning false keeps the first one open.
bool AskAgain(ButtonDialog& dialog) {
    // Every result except OK returns true here, so only OK opens the second dialog.
    if (dialog.Result != Area::OK) return true;
    CommonDialog::GenerateSelection(TextOf("CACHECLEAR_CONFIRMATION"))->RequestBegin();
    return false;
}

}  // namespace

void GalleryScreen::OnCreated() {
    auto& texts = game::TextManager::Instance();
    // If the key exists, the texts are already loaded, and the current data and language stay as
    // they are.
    if (texts.IsKeyCheck("COMMON_BUTTON_OK")) return;
    texts.LocalLoad();
    game::DatabaseManager::Instance()->LoadMasterDataFromBinary(sample::MasterTables::Archive(), "");
    // The language must be set before LoadMasterText, which in turn needs the master data from the
    // line above.
    texts.NowLangauage = 3;
    texts.LoadMasterText();
}

void GalleryScreen::OnFirstFrame() {
    for (const std::string& name : PressedButtons) {
        engine::PointerEvent finger;
        auto button = engine::World::Find(name);
        // The finger enters and presses but is never lifted, so the buttons stay in their pressed
        // state, for example for a screenshot.
        engine::CallHandlers(button, &engine::PointerEnterHandler::OnPointerEnter, finger);
        engine::CallHandlers(button, &engine::PointerDownHandler::OnPointerDown, finger);
    }
}

void GalleryScreen::OnLanguage(int languageID) {
    auto& texts = game::TextManager::Instance();
    texts.NowLangauage = languageID;
    texts.LoadMasterText();
    // Loading the texts doesn't change labels that are already on display, so each TextSetter has
    // to run its setup again.
    for (const auto& text : engine::World::FindAll<game::TextSetter>()) text->Setup();
}

void GalleryScreen::OnSmall() { CommonDialog::GenerateOK(TextOf("FACEBOOK_LOGIN_SUCCESS"))->RequestBegin(); }

void GalleryScreen::OnSelection() {
    CommonDialog::GenerateSelection(TextOf("DIALOG_EXIT_GAME"))->RequestBegin();
}

void GalleryScreen::OnMedium() {
    auto dialog = CommonDialog::Generate(Dialog::SizeType::CommonMidium);
    dialog->SetTitle(TextOf("TITLE_BUTTON_CACHECLEAR"));
    dialog->SetText(TextOf("CACHECLEAR_CONFIRMATION"));
    // This method takes the text key itself, unlike SetTitle and SetText, which get the finished
    // string from TextOf.
    dialog->SetButtonWithTextID(Area::Area2, ButtonCaller::ButtonType::Label_Negative_M, UISoundType::Tap,
                                "COMMON_BUTTON_BACK");
    dialog->RequestBegin();
}

void GalleryScreen::OnLarge() {
    // The callback AskAgain decides whether a press closes this dialog, so OK leaves it open
    // beneath the confirmation.
    auto dialog = CommonDialog::Generate(Dialog::SizeType::CommonLarge, nullptr, &AskAgain);
    dialog->SetupButtonSelection();
    dialog->SetTitle(TextOf("CACHECLEAR_TITLE"));
    dialog->SetText(TextOf("CACHECLEAR_WARNING"));
    dialog->DialogAnime = Dialog::DialogAnimeType::Anime2;
    dialog->RequestBegin();
}

void GalleryScreen::OnSystem() {
    auto dialog = CommonDialog::SystemGenerateSelection(TextOf("NETWORK_ERROR_RETRY"));
    // Only areas 1 and 3 get a new label and sound here: retry in the first, close in the other.
    dialog->SetButtonWithTextID(Area::Area1, ButtonCaller::ButtonType::Label_Normal_M, UISoundType::OK,
                                "COMMON_BUTTON_RETRY");
    dialog->SetButtonWithTextID(Area::Area3, ButtonCaller::ButtonType::Label_Normal_M, UISoundType::Cancel,
                                "COMMON_BUTTON_CLOSE");
    dialog->RequestBegin();
}

void GalleryScreen::OnList(int count) {
    std::vector<Dialog::ObjectPtr> rows;
    // The rows are numbered from 1 to `count`; a count of 0 or less gives the dialog an empty
    // list. The prefab needs a Text among its children, because the result is used without a
    // check.
    for (int i = 1; i <= count; ++i) {
        rows.push_back(engine::Instantiate("GalleryRow"));
        rows.back()->GetInChildren<engine::Text>()->SetText(std::to_string(i));
    }
    game::CommonListDialog::GenerateForHistroyList(TextOf("TITLE_BUTTON_NEWS"), rows)->RequestBegin();
}

REGISTER_COMPONENT(GalleryScreen)
