/*
 * Collects a player's name and e-mail address, then opens the support page with them.
 * OpenContactRequest initializes the current desk and shows the dialog, whose selection callback
 * later passes the texts to the desk and opens the page. Both steps fetch the desk through
 * TheSupportDesk, so it must not be swapped while the dialog is open.
 */
#include "game/settings/pages/SupportDesk.h"

#include "engine/device/Device.h"
#include "engine/web/WebAddress.h"
#include "game/core/DeploymentSettings.h"
#include "game/core/TextManager.h"
#include "game/settings/pages/ContactUsInputDialog.h"

namespace game {
namespace {

class BrowserSupportDesk : public SupportDesk {
public:
    void Initialize(const std::string& deskAddress, const std::string&, const std::string&) override {
        address = deskAddress;
    }
    void SetAnonymousIdentity(const std::string& name, const std::string& mail) override {
        // Overwrites the stored address with the extended one, so each new request has to start
        // with Initialize.
        address = engine::WithQuery(engine::WithQuery(address, "name", name), "email", mail);
    }
    void ShowRequestCreation() override { engine::TheDevice().browser->Open(address); }

private:
    std::string address;
};

// Opens the contact form if the player has pressed OK and filled in both fields.
bool OnContactSelected(ButtonDialog& dialog) {
    // The cast is valid because OpenContactRequest passes this callback only to a
    // ContactUsInputDialog.
    const auto& input = static_cast<ContactUsInputDialog&>(dialog);
    const std::string& name = input.ChangeName();
    const std::string& mail = input.ChangeEmail();
    const bool isConfirmed = input.Result == ButtonDialog::ButtonAreaType::OK;
    if (isConfirmed && !name.empty() && !mail.empty()) {
        TheSupportDesk()->SetAnonymousIdentity(name, mail);
        TheSupportDesk()->ShowRequestCreation();
    }
    return true;  // closes the dialog
}

}  // namespace

// Returns a reference to the pointer itself, so an assignment replaces the desk for later calls.
// The pointer doesn't own its target, so a replacement must outlive its use.
SupportDesk*& TheSupportDesk() {
    static BrowserSupportDesk browser;
    static SupportDesk* desk = &browser;
    return desk;
}

void OpenContactRequest() {
    std::string address = DeploymentSettings::GetString("supportAddress");
    if (address.empty()) address = TextOf("URL_CONTACT");
    TheSupportDesk()->Initialize(address, DeploymentSettings::GetString("supportApplication"),
                                 DeploymentSettings::GetString("supportClient"));

    auto dialog = ContactUsInputDialog::Generate(nullptr, OnContactSelected);
    dialog->SetupButtonOK();
    dialog->SetButtonWithTextID(ButtonDialog::ButtonAreaType::Area2, ButtonCaller::ButtonType::Label_Normal_M,
                                UISoundType::OK, "COMMON_BUTTON_CANCEL");
    dialog->RequestBegin();
}

}  // namespace game
