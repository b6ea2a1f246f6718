#pragma once
#include <boost/describe/enum.hpp>

namespace game {

// The causes of fatal errors. The error dialog displays the name of the enumerator, which players can report
// to the support team.
enum class GameErrorCode {
    None = 0,
    Message_Unknown = 18000,
    Message_Callback_Finish = 18010,
    Message_Callback_Send = 18011,
    Message_Callback_Clear = 18012,
    Message_Callback_Dialog = 18013,
    NetworkManager_Callback = 17020,
    Scene_Start = 19000,
    LoginMessageFailed = 100000,
    GetUserDataMessageFailed = 100090,
    RegisterMessageFailed = 100100,
};
BOOST_DESCRIBE_ENUM(GameErrorCode, None, Message_Unknown, Message_Callback_Finish, Message_Callback_Send,
                    Message_Callback_Clear, Message_Callback_Dialog, NetworkManager_Callback, Scene_Start,
                    LoginMessageFailed, GetUserDataMessageFailed, RegisterMessageFailed)

}  // namespace game
