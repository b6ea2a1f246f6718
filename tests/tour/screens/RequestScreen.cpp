#include "tests/tour/screens/RequestScreen.h"

#include "engine/core/Register.h"
#include "game/net/AccountMessages.h"
#include "game/ui/screens/GameManager.h"

using namespace game;

void RequestScreen::OnCreated() { StartRoutine(GameManager::Instance()->Initialize(nullptr)); }

void RequestScreen::OnSend() { StartRoutine(Send()); }

engine::Routine RequestScreen::Send() {
    Outcome->SetText("sent");
    auto message = MessageGetServerInfo::New({});
    // This test has no title screen. Return true, so the game doesn't try to open it after an error.
    message->OnErrorDialog = [](Message&, MessageErrorType type, MessageResultCode) {
        return type != MessageErrorType::Connect;
    };
    co_await message->Send();
    Outcome->SetText((message->IsSuccess ? "success " : "failure ") + EnumName(message->ResultCode));
}

REGISTER_COMPONENT(RequestScreen)
