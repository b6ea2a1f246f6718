/*
 * Turns the number in a server reply into a result code and builds the text of an error message.
 * The longer message extends the shorter one, so both contain the same error number and session
 * digest.
 */
#include "game/net/MessageResultCode.h"

#include "game/core/EncryptUtility.h"
#include "game/core/Utility.h"
#include "game/ui/screens/GameManager.h"

namespace game {
namespace {

std::string SessionDigest() {
    const auto& session = GameManager::Instance()->SessionID;
    // Without a session, the message can still be built.
    if (!session) return "nothing";
    auto digest = EncryptUtility::CalcSha256(AsBytes(*session));
    // 8 hex digits show only the first 4 of the 32 hash bytes.
    return Utility::BytesToHexString(digest).substr(0, 8);
}

}  // namespace

MessageResultCode MessageResultCodeUtility::Change(std::int64_t data) {
    // Checked before the cast, which would cut off high bits. A reply also can't pass for a client
    // code such as 10001.
    if (data < 0 || data >= static_cast<int>(MessageResultCode::StartDefine)) {
        Debug::LogWarning("MessageResultCode#Change over data=[", data, "]");
        return MessageResultCode::Non;
    }
    // 500, for example, is logged but kept.
    if (!Utility::IsEnumDefined<MessageResultCode>(data))
        Debug::LogWarning("MessageResultCode#Change not found data=[", data, "] num=", data);
    return static_cast<MessageResultCode>(data);
}

std::string MessageResultCodeUtility::MakeEtcErrorMessage(MessageResultCode resultCode) {
    return Format("Error={0} UserID=- SessionID={1}", static_cast<int>(resultCode), SessionDigest());
}

std::string MessageResultCodeUtility::MakeEtcErrorMessage(MessageResultCode resultCode,
                                                          const std::string& request,
                                                          const std::string& info) {
    std::string text = MakeEtcErrorMessage(resultCode);
    if (!Debug::isDebugBuild) return text;

    if (!request.empty()) text += "\nrequest=" + request;
    text += "\nerror=" + EnumName(resultCode);
    if (!info.empty()) text += "\ninfo=" + info;
    return text;
}

}  // namespace game
