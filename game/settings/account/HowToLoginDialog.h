#pragma once
#include "engine/ui/Text.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Lets the player choose how to log in: as a guest, with a social account, or by transferring an account from
// another device. Calls exactly one of two callbacks: the close callback if the login can continue, or the
// cancel callback if the player cancels or the transfer fails.
class HowToLoginDialog : public ButtonDialog {
public:
    enum class LoginType { AlreadyFacebookLogin = -1, Guest = 0, Facebook = 1, Migration = 2 };

    static engine::Ptr<HowToLoginDialog> Generate();

    // True if the player has logged in as a guest since the program started.
    static inline bool IsGuest = false;
    LoginType CurrentLoginType = LoginType::AlreadyFacebookLogin;

    void SetCloseCallback(engine::Action<> action) { CloseCallbackAction = std::move(action); }
    void SetCancelCallback(engine::Action<> action) { CancelCallbackAction = std::move(action); }

    void OnClickLoginButton(int loginTypeID);
    void CloseTheDialog() override;  // does nothing during an account transfer, which can't be cancelled

private:
    engine::Routine RunLogin(LoginType type);
    engine::Routine TransferAccount();
    // Warns that the transfer replaces the current club on this device, and explains how to keep that club.
    static engine::Task<bool> AskToGiveUpClub();
    void EndWith(const engine::Action<>& callback);

    engine::Ptr<engine::Text> GuestText;
    engine::Action<> CloseCallbackAction, CancelCallbackAction;
    bool IsLoginProcess = false;  // true while a login is running; other login buttons are then ignored
    bool isCallbackCalled = false;

    BOOST_DESCRIBE_CLASS(HowToLoginDialog, (ButtonDialog), (OnClickLoginButton), (), (GuestText))
};

}  // namespace game
