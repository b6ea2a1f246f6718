#pragma once
#include "engine/ui/Text.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Lets the player choose how to log in: as a guest, with a social account, or with an account from another
// device. Calls exactly one of two callbacks: "close" after a successful choice, "cancel" if the player
// cancels or the account can't be transferred.
class HowToLoginDialog : public ButtonDialog {
public:
    enum class LoginType { AlreadyFacebookLogin = -1, Guest = 0, Facebook = 1, Migration = 2 };

    static engine::Ptr<HowToLoginDialog> Generate();

    static inline bool IsGuest = false;  // stays true until the program ends
    LoginType CurrentLoginType = LoginType::AlreadyFacebookLogin;

    void SetCloseCallback(engine::Action<> action) { CloseCallbackAction = std::move(action); }
    void SetCancelCallback(engine::Action<> action) { CancelCallbackAction = std::move(action); }

    void OnClickLoginButton(int loginTypeID);
    void CloseTheDialog() override;  // ignored during an account transfer, which can't be cancelled

private:
    engine::Routine RunLogin(LoginType type);
    engine::Routine TransferAccount();
    static engine::Task<bool> AskToGiveUpClub();  // also explains how to keep the club
    void Answer(bool isDone);

    engine::Ptr<engine::Text> GuestText;
    engine::Action<> CloseCallbackAction, CancelCallbackAction;
    bool IsLoginProcess = false;
    bool isAnswered = false;

    BOOST_DESCRIBE_CLASS(HowToLoginDialog, (ButtonDialog), (OnClickLoginButton), (), (GuestText))
};

}  // namespace game
