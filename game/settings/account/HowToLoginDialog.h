#pragma once
#include "engine/ui/Text.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// The ways into the game: as a guest, by a social account, or with the account of another device. Whatever
// happens, exactly one of its two callbacks runs: a way was gone to its end, or the player gave up.
class HowToLoginDialog : public ButtonDialog {
public:
    enum class LoginType { AlreadyFacebookLogin = -1, Guest = 0, Facebook = 1, Migration = 2 };

    static engine::Ptr<HowToLoginDialog> Generate();

    static inline bool IsGuest = false;  // once chosen, until the program ends
    LoginType CurrentLoginType = LoginType::AlreadyFacebookLogin;

    void SetCloseCallback(engine::Action<> action) { CloseCallbackAction = std::move(action); }
    void SetCancelCallback(engine::Action<> action) { CancelCallbackAction = std::move(action); }

    void OnClickLoginButton(int loginTypeID);
    void CloseTheDialog() override;  // not while the server changes the account: it would be changed anyhow

private:
    engine::Routine GoTheWay(LoginType type);
    engine::Routine TakeAccountOver();
    static engine::Answer<bool> AskToGiveUpClub();  // and tells how to keep it
    void Answer(bool isDone);

    engine::Ptr<engine::Text> GuestText;
    engine::Action<> CloseCallbackAction, CancelCallbackAction;
    bool IsLoginProcess = false;
    bool isAnswered = false;

    BOOST_DESCRIBE_CLASS(HowToLoginDialog, (ButtonDialog), (OnClickLoginButton), (), (GuestText))
};

}  // namespace game
