#include "game/net/Message.h"

#include <algorithm>
#include <boost/json.hpp>

#include "engine/device/Device.h"
#include "game/core/DebugLogWriter.h"
#include "game/core/DeploymentSettings.h"
#include "game/core/EncryptUtility.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/ErrorDialog.h"
#include "game/net/JsonUtility.h"
#include "game/net/NetworkDefinition.h"
#include "game/net/NetworkManager.h"
#include "game/net/RecordType.h"
#include "game/net/RequestCatalogue.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/screens/FatalError.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

using Code = MessageResultCode;

MessageErrorType ErrorTypeOf(MessageResultCode code) {
    switch (code) {
        case Code::SESSION_ERROR:
            return MessageErrorType::Session;
        case Code::MASTER_VERSION_ERROR:
            return MessageErrorType::Master;
        case Code::MAINTENANCE_ALL:
            return MessageErrorType::Maintenance;
        case Code::USER_BANNED:
        case Code::USER_BAN_ACCOUNT_PAUSE:
        case Code::USER_BAN_ACCOUNT_SUSPENSION:
            return MessageErrorType::Ban;
        default:
            return MessageErrorType::Etc;
    }
}

// Returns true if the error message of a request indicates an internal server error (HTTP status 500).
bool IsServerFailure(std::string error) {
    std::transform(error.begin(), error.end(), error.begin(),
                   [](unsigned char c) { return std::tolower(c); });
    return error.find("500") != error.npos || error.find("internal") != error.npos;
}

// `dialog` is the open error dialog that leads back to the title screen. While it is open, other failed
// requests don't open another one. `screen` is the screen that was most recently closed by such a dialog.
struct {
    engine::Ptr<engine::RefCounted> dialog, screen;
} returnToTitle;

// The open dialog that offers a retry, and all requests that it retries. They share one dialog, because a
// lost connection usually makes several requests fail at once.
using Requests = std::vector<std::shared_ptr<Message>>;
struct {
    engine::Ptr<engine::RefCounted> dialog;
    std::shared_ptr<Requests> requests;
} lostConnection;

engine::Ptr<engine::RefCounted> CurrentScreen() {
    return GameSceneManager::Instance()->GetMainScene<SceneBase>();
}

// Returns the error message for a lost connection. If the game server runs on this device and has reported a
// full disk (HTTP status 507), returns a separate message.
std::string ConnectionErrorText() {
    if (NetworkManager::LastError().starts_with("507"))
        return TextManager::Instance().GetString("ERROR_STORAGE_FULL");
    std::string language = engine::TheDevice().language->Code();
    const char* key = language.starts_with("zh")   ? "NETWORK_ERROR_RETRY_CN"
                      : language.starts_with("ja") ? "NETWORK_ERROR_RETRY_JP"
                                                   : "NETWORK_ERROR_RETRY";
    return TextManager::Instance().GetString(key);
}

}  // namespace

Message::Message() = default;
Message::~Message() = default;

std::string Message::GetServerName() {
    return PackageAttributeExtensions::GetHostName(NetworkDefinition::CurrentServer(), GameRegion::ja);
}

void Message::SetMode(RequestMode mode) {
    IsInBackground = mode != RequestMode::Foreground;
    if (mode != RequestMode::Silent) return;
    OnMessageFinished = [](Message& finished) {
        finished.IsSuccess = finished.IsSuccessConvertJsonToObject;
        return true;
    };
}

// Sends the request in a coroutine owned by GameManager, so it completes even if the screen that awaits it is
// closed.
engine::Routine Message::Send() { return WaitFor(shared_from_this()); }

engine::Routine Message::WaitFor(std::shared_ptr<Message> message) {
    auto waiter = std::make_shared<bool>();
    message->waiter = waiter;
    message->IsRetry = false;
    engine::RoutineHandle sending = GameManager::Instance()->StartRoutine(SendProcess(message));
    co_await sending;
}

engine::Routine Message::SendProcess(std::shared_ptr<Message> message) {
    co_await engine::WhenEnded(message->StartSend());  // resumes in the frame in which the reply arrives
    co_await engine::Until([message = message.get()] {
        return (message->IsDone || message->IsErrorDialogUnanswered()) && !message->IsScreenBeingReplaced();
    });
    message->IsDone = true;
}

// Returns true if a scene change has closed the error dialog before the player answered. In that case, the
// request must end, or its caller would wait forever.
bool Message::IsErrorDialogUnanswered() const { return errorDialog.Raw() && !errorDialog; }

// Returns true if the title screen is replacing the screen that sent this request. In that case, the caller
// must not resume, or its dialogs would appear on top of the title screen.
bool Message::IsScreenBeingReplaced() const { return screen && screen.Raw() == returnToTitle.screen.Raw(); }

bool Message::IsRefused() const {
    return ErrorType == MessageErrorType::Etc && ResultCode < Code::StartDefine;
}

void Message::ClearState() {
    IsSuccess = true;
    IsSuccessConvertJsonToObject = IsDone = false;
    ErrorType = MessageErrorType::Non;
    ResultCode = Code::Non;
    ServerTime = DateTime();
    ReceiveDataValue = nullptr;
    errorDialog = nullptr;
    try {
        OnClearState();
    } catch (const std::exception& error) {
        FatalError::Report(GameErrorCode::Message_Callback_Clear, "type=" + Name(), &error);
    }
}

std::string Message::Name() const { return info ? std::string(info->name) : typeid(*this).name(); }

engine::RoutineHandle Message::StartSend() {
    if (!info) info = FindRequest(*this);
    ClearState();
    screen = CurrentScreen();
    if (!info) {
        FatalError::Report(GameErrorCode::Message_Unknown, "not found URL type=" + Name());
        EndAsFailure();
        return {};
    }
    if (!IsInBackground) loadingMask = std::make_shared<LoadingScope>();
    SetUrl();
    boost::json::object data;
    if (SendDataValue) data = info->send->Write(SendDataValue.get());
    try {
        if (!OnSendContent(Url, data)) {
            Debug::LogWarning("Message#Send not prepared");
            EndAsFailure();
            return {};
        }
    } catch (const std::exception& error) {
        FatalError::Report(GameErrorCode::Message_Callback_Send, "type=" + Name(), &error);
    }

    NetworkManager::ReqWork request;
    request.idnt = Name();
    request.url = Url;
    request.postData = boost::json::serialize(data);
    request.contentType = "application/json";
    request.isBinaryReceive = IsBinaryReceive;
    request.isIdempotent = IsReadOnly(info->path);
    request.isInBackground = IsInBackground;
    if (const auto& session = GameManager::Instance()->SessionID)
        request.headers.emplace_back("X-Oxu-SessionId", *session);
    request.headers.emplace_back("X-Oxu-RequestHash", RequestHash(*request.postData));
    request.headers.emplace_back("X-Oxu-MASTERDATAVERSIONHASH",
                                 SaveDataUtility::GetString(SaveDataUtility::KeyMasterHash));
    request.onFinish = [message = shared_from_this()](const std::string&, bool success,
                                                      const std::optional<std::string>& body) {
        message->OnNetworkFinished(success, body.value_or(""));
        return true;
    };
    return NetworkManager::StartSend(std::move(request));
}

// Uses the host from the reply to MessageGetServerInfo. Until that reply arrives, uses the configured host.
void Message::SetUrl() {
    const std::string& hostName = GameManager::Instance()->HostName;
    std::string host = NetworkDefinition::WithScheme(hostName.empty() ? GetServerName() : hostName);
    hostLength = host.size();
    std::string path(info->url);
    Url = Format(path.substr(path.find("{0}")), host, NetworkDefinition::ApiVersionUrl) +
          Format("?client_type={0}&client_version={1}", static_cast<int>(NetworkDefinition::ClientType),
                 NetworkDefinition::ClientVersion) +
          "&time_stamp=" + std::to_string(DateTime::Now().Ticks());
    if (const auto& user = UserDataManager::Instance()->UserData)
        Url += "&user_id=" + std::to_string(user->id);
}

// Returns a hash that proves to the server that the request was sent by this client and hasn't been modified.
std::string Message::RequestHash(const std::string& body) const {
    std::string text = Url.substr(hostLength) + " " + body;
    if (const auto& session = GameManager::Instance()->SessionID) text += " " + *session;
    text += " " + DeploymentSettings::GetString("requestKey");
    if (IsServerErrorForced()) {
        Debug::Log("DEBUG FORCE ERROR - SERVER");
        text = "";
    }
    return Utility::BytesToHexString(EncryptUtility::CalcSha256(AsBytes(text)));
}

bool Message::IsServerErrorForced() const {
    const auto& network = NetworkManager::Instance();
    return network->DebugForceErrorServer != Code::Non && network->IsErrorForced(Name());
}

void Message::OnNetworkFinished(bool isReceived, const std::string& body) {
    bool success = isReceived;
    std::string errorMessage;
    Code code = isReceived ? EvaluateReply(body, success, errorMessage) : Code::Non;
    if (success && !IsUsableReply()) {
        isReceived = success = false;
        code = Code::Non;
    }

    bool isAccepted = false;
    ResultCode = code;
    try {
        isAccepted = OnNetworkFinishedContent(success, ResultCode);
    } catch (const std::exception& error) {
        Debug::LogWarning("Message#OnNetworkFinished call fail OnNetworkFinishedContent e=", error.what());
    }
    success = success && isAccepted;
    IsSuccessConvertJsonToObject = success;
    IsDone = true;
    if (!success) {
        if (isReceived) {
            Debug::LogWarning("Message#OnNetworkFinished error idnt=[", Name(),
                              "] resultCode=", EnumName(ResultCode));
            ErrorType = ErrorTypeOf(ResultCode);
        } else if (IsServerFailure(NetworkManager::LastError())) {
            ResultCode = Code::InternalServerError;
            ErrorType = MessageErrorType::Etc;
        } else {
            ErrorType = MessageErrorType::Connect;
        }
    }
    loadingMask = nullptr;
    if (OnMessageFinished) {
        if (CallFinishedCallback()) return;
        if (success) ErrorType = MessageErrorType::Etc;
        success = false;
    }
    if (!success) ShowError(errorMessage);
}

bool Message::CallFinishedCallback() {
    try {
        return OnMessageFinished(*this);
    } catch (const std::exception& error) {
        FatalError::Report(GameErrorCode::Message_Callback_Finish, "type=" + Name(), &error);
        return false;
    }
}

// Parses a reply and returns the code of its first error, or Success.
MessageResultCode Message::EvaluateReply(const std::string& body, bool& success, std::string& errorMessage) {
    success = false;
    if (IsDebugLogTextOutput) DebugLogWriter::LogWrite(body, "json_" + Name(), false);
    if (body.empty()) {
        Debug::LogWarning("Message#OnNetworkFinished nothing html idnt=[", Name(), "]");
        return Code::NothingHtml;
    }
    boost::json::error_code error;
    boost::json::value reply = boost::json::parse(body, error);
    if (error || !reply.is_object()) {
        Debug::LogWarning("Message#OnNetworkFinished JSON Fail idnt=[", Name(), "]");
        return Code::WrongJson;
    }
    Code code = ReadResultCode(reply);
    if (code == Code::Success) code = FillReceiveData(reply);
    success = code == Code::Success;
    if (success && IsDebugLogTextOutput && info->receive)
        DebugLogWriter::LogWrite(body, "api_" + Name() + "+MessageReceiveData", false);
    if (success) return code;
    if (Debug::isOutputLog)
        Debug::LogWarning("Message#OnNetworkFinished req fail resultCode idnt=[", Name(),
                          "] resultCode=", EnumName(code), " html=[",
                          JsonUtility::ToLogText(reply).substr(0, 1000), "]");
    if (auto* text = reply.get_object().if_contains("error_message"); text && text->is_string())
        errorMessage = text->get_string();
    return code;
}

MessageResultCode Message::ReadResultCode(const boost::json::value& reply) {
    Text time;
    if (!JsonUtility::JsonToObject(reply, "time", time) || !time.HasValue()) return Code::NothingServerTime;
    ServerTime = DateTime::Parse(time).value_or(DateTime());
    // The clock can't be synchronized before the master tables are loaded, because they contain the server's
    // time zone.
    if (GameManager::Instance()->IsGetMasterDataEnd && !ConfigDatabase::GetAll().empty())
        MenuUtility::SyncServerTime(time, NetworkManager::LastDurationSeconds(),
                                    NetworkManager::LastServerDate());
    int value = 0;
    if (!reply.get_object().contains("result_code") ||
        !JsonUtility::JsonToObject(reply, "result_code", value))
        return Code::NothingResultCode;
    Code code = MessageResultCodeUtility::Change(value);
    if (code == Code::Non) code = Code::UndefinedResultCode;
    if (!IsServerErrorForced()) return code;
    code = NetworkManager::Instance()->DebugForceErrorServer;
    Debug::Log("DEBUG FORCE ERROR - CHANGE CODE=", EnumName(code));
    return code;
}

MessageResultCode Message::FillReceiveData(const boost::json::value& reply) {
    if (!info->receive) return Code::Success;
    std::shared_ptr<void> record = info->receive->New();
    if (!info->receive->Read(record.get(), reply, JsonReadContext{IsLenientReceive, info->name}))
        return Code::JsonDecodeError;
    ReceiveDataValue = record;
    if (Debug::isOutputLog)
        Debug::Log(info->name,
                   ":receiveValue=", Utility::ToDefaultString(*info->receive, record.get()).substr(0, 10240));
    return Code::Success;
}

bool Message::AcceptExpectedCodes(bool& success, MessageResultCode resultCode,
                                  std::initializer_list<std::pair<MessageResultCode, bool*>> expected) {
    if (success) return true;
    for (auto [code, flag] : expected) {
        if (code != resultCode) continue;
        if (flag) *flag = true;
        success = true;
    }
    return true;
}

void Message::EndAsFailure() {
    loadingMask = nullptr;
    IsSuccess = false;
    IsDone = true;
}

// Opens an error dialog, unless the error can be ignored, for example because the caller expects it. Send
// doesn't return while the dialog is open.
void Message::ShowError(const std::string& errorMessage) {
    IsSuccess = false;
    const bool isReturningToTitle = screen.Raw() && screen.Raw() == returnToTitle.screen.Raw();
    if (IsAbandoned() || isReturningToTitle) return;
    if (IsRefused() && (IsRefusalExpected || IsInBackground)) return;
    IsDone = false;
    // Hides the loading mask, which would block the dialog.
    Loading::Instance()->ForcedTermination(LoadType::Normal);
    if (returnToTitle.dialog) {
        errorDialog = returnToTitle.dialog;
        return;
    }
    const bool canRetry = ErrorType == MessageErrorType::Connect && IsRetryWithConnectionError;
    if (canRetry && lostConnection.dialog) {
        errorDialog = lostConnection.dialog;
        lostConnection.requests->push_back(shared_from_this());
        return;
    }
    auto requests = std::make_shared<Requests>(1, shared_from_this());
    auto callForAll = [&requests](void (Message::*action)()) {
        return [requests, action] {
            // Copy both variables first, because a callback can destroy the dialog and thus this lambda.
            const auto [all, callback] = std::pair(*requests, action);
            if (lostConnection.requests == requests) lostConnection = {};
            for (const auto& each : all) (each.get()->*callback)();
        };
    };
    const TextManager& texts = TextManager::Instance();
    ErrorDialog dialog;
    dialog.first = {"COMMON_BUTTON_CLOSE", callForAll(&Message::ErrorDialogCallbackReturnLogin)};
    switch (ErrorType) {
        case MessageErrorType::Connect:
            dialog.text =
                IsRetryWithConnectionError ? ConnectionErrorText() : TextOf("NETWORK_ERROR_MAY_HAVE_COUNTED");
            if (Debug::isDebugBuild)
                dialog.text += "\n\nrequest=" + Name() + "\nerror=" + NetworkManager::LastError();
            if (canRetry)
                dialog.cancel = std::exchange(
                    dialog.first, {"COMMON_BUTTON_RETRY", callForAll(&Message::ErrorDialogCallbackRetry)});
            break;
        case MessageErrorType::Maintenance:
            dialog.text = texts.GetString("NETWORK_ERROR_MAINTENANCE");
            break;
        case MessageErrorType::Session:
            dialog.text = texts.GetString("NETWORK_ERROR_CONNECT");
            break;
        case MessageErrorType::Master:
            dialog.text = texts.GetString("NETWORK_ERROR_MASTER_VERSION_OLD");
            dialog.first.textID = "COMMON_BUTTON_OK";
            GameManager::Instance()->IsDifferenceMasterHash = true;
            break;
        case MessageErrorType::Ban: {
            std::string key = Format("NETWORK_ERROR_USER_BANNED_LV{0}_",
                                     ResultCode == Code::USER_BAN_ACCOUNT_SUSPENSION ? 4 : 3);
            dialog.size = ErrorDialog::Size::Medium;
            dialog.title = texts.GetString(key + "CAPTION");
            dialog.text = texts.GetString(key + "MESSAGE0") + texts.GetString(key + "MESSAGE1");
            dialog.cancel = std::exchange(dialog.first, {});
            break;
        }
        default: {
            dialog.text = MessageResultCodeUtility::MakeEtcErrorMessage(ResultCode, Name(), errorMessage);
            // If the server refuses a request, the dialog also explains the probable reason: an earlier
            // attempt has succeeded or, after the login, the player's data on this device is outdated.
            const bool mayHaveSucceeded = IsRetry && !IsReadOnly(info->path);
            if (IsRefused() && (mayHaveSucceeded || GameManager::Instance()->SessionID))
                dialog.text =
                    TextOf(mayHaveSucceeded ? "NETWORK_ERROR_MAY_HAVE_COUNTED" : "NETWORK_ERROR_REFUSED") +
                    "\n\n" + dialog.text;
        }
    }
    Debug::LogError(dialog.text);
    errorDialog = dialog.Show();
    if (canRetry)
        lostConnection = {errorDialog, requests};
    else if (!OnErrorDialog)
        returnToTitle.dialog = errorDialog;
}

bool Message::CallErrorDialogCallback() {
    IsDone = true;
    try {
        return OnErrorDialog && OnErrorDialog(*this, ErrorType, ResultCode);
    } catch (const std::exception& error) {
        FatalError::Report(GameErrorCode::Message_Callback_Dialog, "type=" + Name(), &error);
        return false;
    }
}

void Message::ErrorDialogCallbackRetry() {
    if (CallErrorDialogCallback()) return;
    Debug::Log("retry send message=", Name());
    IsRetry = true;
    Loading::Instance()->Resume();  // restores the loading indicators that ShowError has hidden
    StartSend();
}

void Message::ErrorDialogCallbackReturnLogin() {
    if (CallErrorDialogCallback()) return;
    const auto& scenes = GameSceneManager::Instance();
    if (scenes->IsLoading()) return;
    returnToTitle.screen = CurrentScreen();
    scenes->ChangeScene(GameSceneName::Title, nullptr, true, false, false);
}

}  // namespace game
